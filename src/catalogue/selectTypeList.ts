/**
 * Functions for the filter list `selectTypeList`, which catalogue pages share and send to the server. It has at most
 * one filter per type; the latest one is last.
 */
import type { CatalogueFilter } from '@/types/catalogue'

/** Release date filter without a date, which some lists send until a date is selected. It has no effect. */
export const ANY_RELEASE_DATE: CatalogueFilter = { type: 'Issue_date' }

export function removeFilter(list: CatalogueFilter[], type: string) {
  const index = list.findIndex((it) => it.type === type)
  if (index >= 0) list.splice(index, 1)
}

/**
 * Setting the era (`year`) removes the release year (`Issue_date`) and vice versa. Most combinations would match
 * nothing, and each page shows only one of the two filters.
 */
const conflictingTypes: Record<string, string> = { year: 'Issue_date', Issue_date: 'year' }

/** Replaces the filter of the same type. A filter without a value stays in the list, but has no effect. */
export function pushSelectTypeList(list: CatalogueFilter[], newFilter: CatalogueFilter) {
  removeFilter(list, newFilter.type)
  const conflictingType = conflictingTypes[newFilter.type]
  if (conflictingType && newFilter.value) removeFilter(list, conflictingType)
  list.push(newFilter)
}

/** Replaces the filter of the same type, or removes it if the new value is 0 ("全部/Alls") or an empty list. */
export function updateFilter(list: CatalogueFilter[], newFilter: CatalogueFilter) {
  const { type, value } = newFilter
  const isCleared = Array.isArray(value) ? value.length === 0 : Number(value) === 0
  if (isCleared) removeFilter(list, type)
  else pushSelectTypeList(list, newFilter)
}

export const filterValue = (list: CatalogueFilter[], type: string) => list.find((it) => it.type === type)?.value

/** Whether a filter selects "全部/Alls": its value is 0, [0] or an empty list. */
const isAll = ({ value }: CatalogueFilter) => [value].flat().every((it) => Number(it) === 0)

/** The filter list as sent to the server, without filters that select "全部/Alls"; `undefined` if none remain. */
export function filtersToJson(list: CatalogueFilter[]): string | undefined {
  const activeFilters = list.filter((it) => !isAll(it))
  return activeFilters.length > 0 ? JSON.stringify(activeFilters) : undefined
}
