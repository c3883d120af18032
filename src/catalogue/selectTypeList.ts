/** The filter list that the catalogue's pages share and send along: at most one entry of a type, the latest last. */
import type { FilterEntry } from '@/types/catalogue'

export function dropFilter(list: FilterEntry[], type: string) {
  const at = list.findIndex((it) => it.type === type)
  if (at >= 0) list.splice(at, 1)
}

/** An era and a year of release. Of most pairs nothing would be left, and each is chosen on a page that doesn't show the other. */
const rivals: Record<string, string> = { year: 'Issue_date', Issue_date: 'year' }

/** Sets the entry of a type, also one without a value. */
export function pushSelectTypeList(list: FilterEntry[], entry: FilterEntry) {
  dropFilter(list, entry.type)
  const rival = rivals[entry.type]
  if (rival && entry.value) dropFilter(list, rival)
  list.push(entry)
}

/** Sets the entry of a type; "全部/Alls", whose id is 0, and an empty choice of several only take the old one away. */
export function chooseFilter(list: FilterEntry[], entry: FilterEntry) {
  const none = Array.isArray(entry.value) ? entry.value.length === 0 : Number(entry.value) === 0
  if (none) dropFilter(list, entry.type)
  else pushSelectTypeList(list, entry)
}

export const filterValue = (list: FilterEntry[], type: string) => list.find((it) => it.type === type)?.value

/** "全部/Alls", whose id is 0, may be chosen by name, and an item of several may have been dropped again. */
const isAll = ({ value }: FilterEntry) => [value].flat().every((it) => Number(it) === 0)

/** The text that goes out: only what narrows. An empty list is left out of the request. */
export function filterText(list: FilterEntry[]): string | undefined {
  const narrowing = list.filter((it) => !isAll(it))
  return narrowing.length > 0 ? JSON.stringify(narrowing) : undefined
}
