/** Filters shared by several catalogue lists. The filter list is the only place where the choices are stored. */
import { computed, reactive, ref, type Ref } from 'vue'
import type { Dictionary } from '@/utils/dictionaries'
import { chooseFilter, filterText, filterValue, pushSelectTypeList } from './selectTypeList'
import type { DictEntry, FilterEntry } from '@/types/catalogue'
import { listFromJson } from '@/utils/json'

/** Search text and filter list of a catalogue list, with the matching options for its pager. */
export function useListQuery(start: FilterEntry[] = []) {
  const search = ref('')
  const selectTypeList = ref(start)
  return {
    search,
    selectTypeList,
    pagerOptions: {
      query: () => ({ search: search.value, selectTypeList: filterText(selectTypeList.value) }),
      restoreQuery: (shown: { selectTypeList?: string }) => (selectTypeList.value = listFromJson(shown.selectTypeList)),
    },
  }
}

/** First item of every filter; choosing it removes the filter. */
export const ALL: DictEntry = { id: 0, dictName: '全部/Alls', isRecommend: 1 }

interface Texts {
  title: string
  english?: string
  /** Formats an item; defaults to `dictName`. */
  name?: (item: DictEntry) => string
  /**
   * For long filters in the filter sheet: number of items shown at first, number shown after collapsing, and label of
   * the button that shows all.
   */
  first?: number
  folded?: number
  all?: string
}

export interface ListFilter extends Texts {
  name: (item: DictEntry) => string
  items: DictEntry[]
  /** Id of the chosen item, 0 for all; an array if several items can be chosen. */
  chosen: number | number[]
  choose: (id: number) => void
  /** Source of the items, loaded when the filter is opened. */
  dictionary?: Dictionary
  /** Shows a button in the filter bar that removes the choice. */
  isClearable?: boolean
}

/** Id of the item chosen for a filter type; 0 for all. */
export const selectedFilterId = (list: FilterEntry[], type: string) => Number(filterValue(list, type) ?? 0)

export const nameOf = ({ dictName }: DictEntry) => dictName

/** Items offered by a filter. The active item is always included, so that its name can be shown. */
export const offeredItems = (items: DictEntry[], chosen: number, offers: (item: DictEntry) => boolean) => [
  ALL,
  ...items.filter((item) => offers(item) || item.id === chosen),
]

interface Options extends Texts {
  offers?: (item: DictEntry) => boolean
  isLike?: 1
}

export const dictFilter = (
  list: Ref<FilterEntry[]>,
  type: string,
  dictionary: Dictionary,
  { offers = () => true, isLike, ...texts }: Options,
): ListFilter =>
  reactive({
    name: nameOf,
    ...texts,
    dictionary,
    items: computed(() => offeredItems(dictionary.items, selectedFilterId(list.value, type), offers)),
    chosen: computed(() => selectedFilterId(list.value, type)),
    choose: (id: number) => chooseFilter(list.value, { type, value: id, isLike }),
  })

const EARLIEST = 1900

export const yearsUpTo = (latest: number): DictEntry[] =>
  Array.from({ length: latest - EARLIEST + 1 }, (_, offset) => ({
    id: latest - offset,
    dictName: `${latest - offset}年`,
  }))

/**
 * Filter by release year, up to two years ahead because the catalogue lists upcoming releases. Choosing all years keeps
 * an entry without a value in the filter list, which has no effect.
 */
export const yearFilter = (list: Ref<FilterEntry[]>): ListFilter =>
  reactive({
    title: '发行时间',
    items: [ALL, ...yearsUpTo(new Date().getFullYear() + 2)],
    name: nameOf,
    chosen: computed(() => selectedFilterId(list.value, 'Issue_date')),
    choose: (year: number) =>
      pushSelectTypeList(list.value, { type: 'Issue_date', ...(year > 0 && { value: String(year), isLike: 1 }) }),
    isClearable: true,
  })
