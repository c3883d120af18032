/**
 * Filters shared by several catalogue lists. The selected items are stored only in the filter list, `selectTypeList`.
 */
import { computed, reactive, ref, type Ref } from 'vue'
import type { Dictionary } from '@/utils/dictionaries'
import { updateFilter, filtersToJson, filterValue, pushSelectTypeList } from './selectTypeList'
import type { DictEntry, CatalogueFilter } from '@/types/catalogue'
import { listFromJson } from '@/utils/json'

/** Search text and filter list of a catalogue list, with the matching options for its pager. */
export function useListQuery(initialFilters: CatalogueFilter[] = []) {
  const search = ref('')
  const selectTypeList = ref(initialFilters)
  return {
    search,
    selectTypeList,
    pagerOptions: {
      query: () => ({ search: search.value, selectTypeList: filtersToJson(selectTypeList.value) }),
      /** After a failed request, resets the filters to those of the visible rows. */
      restoreQuery: (visibleRowsQuery: { selectTypeList?: string }) =>
        (selectTypeList.value = listFromJson(visibleRowsQuery.selectTypeList)),
    },
  }
}

/** First item of each filter: no restriction. */
export const ALL_ITEM: DictEntry = { id: 0, dictName: '全部/Alls', isRecommend: 1 }

interface FilterDisplay {
  title: string
  english?: string
  /** Formats an item; defaults to `dictName`. */
  formatItem?: (item: DictEntry) => string
  /** Number of items that the filter sheet shows at first; defaults to all. */
  initialItemCount?: number
  /** Number of items shown after expanding and collapsing the filter; defaults to `initialItemCount`. */
  collapsedItemCount?: number
  /** Label of the button that expands the filter; without it, there is no such button. */
  showAllText?: string
}

export interface ListFilter extends FilterDisplay {
  formatItem: (item: DictEntry) => string
  items: DictEntry[]
  /** Id of the selected item, 0 for all; an array of ids if several items are selected. */
  selection: number | number[]
  choose: (id: number) => void
  /** Dictionary of the items, loaded when the filter is opened. */
  dictionary?: Dictionary
  /** Shows a button in the filter bar that removes the filter. */
  isClearable?: boolean
}

/** Id of the selected item for a filter type; 0 for all. */
export const selectedFilterId = (list: CatalogueFilter[], type: string) => Number(filterValue(list, type) ?? 0)

export const formatDictName = ({ dictName }: DictEntry) => dictName

/** Items of a filter. Includes the selected item even if `isAvailable` excludes it, so that its name can be shown. */
export const availableItems = (items: DictEntry[], selectedId: number, isAvailable: (item: DictEntry) => boolean) => [
  ALL_ITEM,
  ...items.filter((item) => isAvailable(item) || item.id === selectedId),
]

interface DictFilterOptions extends FilterDisplay {
  /** Whether the filter offers an item; defaults to all items. */
  isAvailable?: (item: DictEntry) => boolean
  /** 1: partial match instead of equality. */
  isLike?: 1
}

export const dictFilter = (
  list: Ref<CatalogueFilter[]>,
  type: string,
  dictionary: Dictionary,
  { isAvailable = () => true, isLike, ...display }: DictFilterOptions,
): ListFilter =>
  reactive({
    formatItem: formatDictName,
    ...display,
    dictionary,
    items: computed(() => availableItems(dictionary.items, selectedFilterId(list.value, type), isAvailable)),
    selection: computed(() => selectedFilterId(list.value, type)),
    choose: (id: number) => updateFilter(list.value, { type, value: id, isLike }),
  })

const EARLIEST_YEAR = 1900

export const yearsUpTo = (latestYear: number): DictEntry[] =>
  Array.from({ length: latestYear - EARLIEST_YEAR + 1 }, (_, offset) => ({
    id: latestYear - offset,
    dictName: `${latestYear - offset}年`,
  }))

/**
 * Filter by release year, up to two years ahead because the catalogue lists upcoming releases. Needs a partial match
 * (`isLike`), as release dates can include month and day.
 */
export const yearFilter = (list: Ref<CatalogueFilter[]>): ListFilter =>
  reactive({
    title: '发行时间',
    items: [ALL_ITEM, ...yearsUpTo(new Date().getFullYear() + 2)],
    formatItem: formatDictName,
    selection: computed(() => selectedFilterId(list.value, 'Issue_date')),
    choose: (year: number) =>
      pushSelectTypeList(list.value, { type: 'Issue_date', ...(year > 0 && { value: String(year), isLike: 1 }) }),
    isClearable: true,
  })
