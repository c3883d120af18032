/**
 * The filter list that catalogue pages share and send to the server. It has at most one entry per type, latest last.
 */
import type { FilterEntry } from '@/types/catalogue'

export function removeFilter(list: FilterEntry[], type: string) {
  const index = list.findIndex((it) => it.type === type)
  if (index >= 0) list.splice(index, 1)
}

/**
 * Era (`year`) and release year (`Issue_date`) exclude each other: most combinations would match nothing, and neither
 * filter is visible on the page where the other is chosen.
 */
const conflictingTypes: Record<string, string> = { year: 'Issue_date', Issue_date: 'year' }

/** Replaces the entry of a type. The new entry may have no value. */
export function replaceFilter(list: FilterEntry[], entry: FilterEntry) {
  removeFilter(list, entry.type)
  const conflictingType = conflictingTypes[entry.type]
  if (conflictingType && entry.value) removeFilter(list, conflictingType)
  list.push(entry)
}

/** Replaces the entry of a type, or removes it if the new value is 0 ("全部/Alls") or an empty list. */
export function updateFilter(list: FilterEntry[], entry: FilterEntry) {
  const isCleared = Array.isArray(entry.value) ? entry.value.length === 0 : Number(entry.value) === 0
  if (isCleared) removeFilter(list, entry.type)
  else replaceFilter(list, entry)
}

export const filterValue = (list: FilterEntry[], type: string) => list.find((it) => it.type === type)?.value

/** Whether an entry stands for "全部/Alls": its value is 0, [0] or an empty list. */
const isAll = ({ value }: FilterEntry) => [value].flat().every((it) => Number(it) === 0)

/** The filter list as sent to the server, without entries that stand for all; `undefined` if none remain. */
export function filtersToJson(list: FilterEntry[]): string | undefined {
  const activeFilters = list.filter((it) => !isAll(it))
  return activeFilters.length > 0 ? JSON.stringify(activeFilters) : undefined
}
