/** Filters that several lists of the catalogue have. What is chosen stands in the filter list alone. */
import { computed, reactive, ref, type Ref } from 'vue'
import type { Dictionary } from '@/utils/dictionaries'
import { chooseFilter, filterText, filterValue, pushSelectTypeList } from './selectTypeList'
import type { DictEntry, FilterEntry } from '@/types/catalogue'
import { listFromJson } from '@/utils/json'

/** What the search box and the filters of a list say, and how its pager takes it. */
export function useListQuery(start: FilterEntry[] = []) {
  const search = ref('')
  const selectTypeList = ref(start)
  return {
    search,
    selectTypeList,
    asked: {
      query: () => ({ search: search.value, selectTypeList: filterText(selectTypeList.value) }),
      restore: (shown: { selectTypeList?: string }) => (selectTypeList.value = listFromJson(shown.selectTypeList)),
    },
  }
}

/** Stands before the items of a dictionary; choosing it takes the filter away. */
export const ALL: DictEntry = { id: 0, dictName: '全部/Alls', isRecommend: 1 }

/** What is said of a filter in its head and in sheets. */
interface Texts {
  title: string
  english?: string
  /** How an item is written. */
  name?: (item: DictEntry) => string
  /** In the sheet of all filters a long one shows so many items, so many once it is folded again, and this beside its arrow. */
  first?: number
  folded?: number
  all?: string
}

export interface ListFilter extends Texts {
  name: (item: DictEntry) => string
  items: DictEntry[]
  /** The id of the chosen item; 0 stands for all. Of some filters several can be chosen. */
  chosen: number | number[]
  choose: (id: number) => void
  /** Where the items come from. */
  dictionary?: Dictionary
  /** Its head can take the choice away. */
  clears?: boolean
}

/** The id of what is chosen of a type; 0 for all. */
export const chosenIn = (list: FilterEntry[], type: string) => Number(filterValue(list, type) ?? 0)

export const nameOf = ({ dictName }: DictEntry) => dictName

/** What a filter offers. What is in force belongs to it in any case, as it must be seen and named. */
export const offered = (items: DictEntry[], chosen: number, offers: (item: DictEntry) => boolean) => [
  ALL,
  ...items.filter((item) => offers(item) || item.id === chosen),
]

interface Options extends Texts {
  /** Leaves items out. */
  offers?: (item: DictEntry) => boolean
  isLike?: 1
}

/** An item of a dictionary. */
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
    items: computed(() => offered(dictionary.items, chosenIn(list.value, type), offers)),
    chosen: computed(() => chosenIn(list.value, type)),
    choose: (id: number) => chooseFilter(list.value, { type, value: id, isLike }),
  })

const EARLIEST = 1900

/** The years of release, the latest first. */
export const yearsUpTo = (latest: number): DictEntry[] =>
  Array.from({ length: latest - EARLIEST + 1 }, (_, at) => ({ id: latest - at, dictName: `${latest - at}年` }))

/** The year of release; coming releases are in the catalogue too. Without a year its entry stays in the list, and filters nothing. */
export const yearFilter = (list: Ref<FilterEntry[]>): ListFilter =>
  reactive({
    title: '发行时间',
    items: [ALL, ...yearsUpTo(new Date().getFullYear() + 2)],
    name: nameOf,
    chosen: computed(() => chosenIn(list.value, 'Issue_date')),
    choose: (year: number) =>
      pushSelectTypeList(list.value, { type: 'Issue_date', ...(year > 0 && { value: String(year), isLike: 1 }) }),
    clears: true,
  })
