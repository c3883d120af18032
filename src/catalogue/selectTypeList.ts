/**
 * The filter list that catalogue pages share and send to the server. It has at most one entry per type, latest last.
 */
import type { FilterEntry } from '@/types/catalogue'

export function dropFilter(list: FilterEntry[], type: string) {
  const at = list.findIndex((it) => it.type === type)
  if (at >= 0) list.splice(at, 1)
}

/**
 * Era (`year`) and release year (`Issue_date`) exclude each other: most combinations would match nothing, and neither
 * filter is visible on the page where the other is chosen.
 */
const rivals: Record<string, string> = { year: 'Issue_date', Issue_date: 'year' }

/** Replaces the entry of a type. The new entry may have no value. */
export function pushSelectTypeList(list: FilterEntry[], entry: FilterEntry) {
  dropFilter(list, entry.type)
  const rival = rivals[entry.type]
  if (rival && entry.value) dropFilter(list, rival)
  list.push(entry)
}

/** Replaces the entry of a type, or removes it if the new value is 0 ("全部/Alls") or an empty list. */
export function chooseFilter(list: FilterEntry[], entry: FilterEntry) {
  const none = Array.isArray(entry.value) ? entry.value.length === 0 : Number(entry.value) === 0
  if (none) dropFilter(list, entry.type)
  else pushSelectTypeList(list, entry)
}

export const filterValue = (list: FilterEntry[], type: string) => list.find((it) => it.type === type)?.value

/** Whether an entry stands for "全部/Alls": its value is 0, [0] or an empty list. */
const isAll = ({ value }: FilterEntry) => [value].flat().every((it) => Number(it) === 0)

/** The filter list as sent to the server, without entries that stand for all; `undefined` if none remain. */
export function filterText(list: FilterEntry[]): string | undefined {
  const narrowing = list.filter((it) => !isAll(it))
  return narrowing.length > 0 ? JSON.stringify(narrowing) : undefined
}
