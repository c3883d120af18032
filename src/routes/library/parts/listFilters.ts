/** Filters that several lists of the catalogue have. What is chosen stands in the filter list alone. */
import { computed, reactive, ref, type Ref } from 'vue'
import { chooseFilter, filterValue, pushSelectTypeList } from '@/catalogue/selectTypeList'
import type { DictEntry, DictType, FilterEntry } from '@/types/catalogue'
import { getDictList } from '@/utils/request'

/** Stands before the items of a dictionary; choosing it takes the filter away. */
export const ALL: DictEntry = { id: 0, dictName: '全部/Alls', isRecommend: 1 }

/** The year of release. Without one its entry stays in the list, and filters nothing. */
export const useYearFilter = (list: Ref<FilterEntry[]>) =>
  computed({
    get: () => String(filterValue(list.value, 'Issue_date') ?? ''),
    set: (year) => pushSelectTypeList(list.value, { type: 'Issue_date', ...(year && { value: year, isLike: 1 }) }),
  })

interface DictFilterOptions {
  /** How an item is written in the list and in the filter's head. */
  name?: (item: DictEntry) => string
  /** Leaves items out. */
  offers?: (item: DictEntry) => boolean
  isLike?: 1
}

/** An item of a dictionary; `resting` is the text of the filter's head while nothing is chosen. */
export function useDictFilter(
  list: Ref<FilterEntry[]>,
  type: string,
  dictType: DictType,
  resting: string,
  { name = (it) => it.dictName, offers = () => true, isLike }: DictFilterOptions = {},
) {
  const items = ref([ALL])
  const chosen = computed({
    get: () => Number(filterValue(list.value, type) ?? 0),
    set: (id) => chooseFilter(list.value, { type, value: id, isLike }),
  })
  const label = computed(() => {
    const item = chosen.value ? items.value.find((it) => it.id === chosen.value) : undefined
    return item ? name(item) : resting
  })
  getDictList(dictType, (found = []) => (items.value = [ALL, ...found.filter(offers)]))
  return reactive({ type, items, chosen, label, name })
}
export type DictFilter = ReturnType<typeof useDictFilter>
