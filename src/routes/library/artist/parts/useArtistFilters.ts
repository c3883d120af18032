import { computed, reactive, type Ref } from 'vue'
import { isSpecificItem, useDictionary } from '@/utils/dictionaries'
import { filterValue, pushSelectTypeList } from '@/catalogue/selectTypeList'
import type { DictEntry, CatalogueFilter } from '@/types/catalogue'
import { ALL_ITEM, dictFilter, formatDictName, type ListFilter } from '@/catalogue/listFilters'

/** Ids of the regions in a filter list. Contains 0 if the user has chosen "全部/Alls". */
export const selectedRegionIds = (filters: CatalogueFilter[]) =>
  [filterValue(filters, 'region') ?? []].flat().map(Number)

const isCommon = ({ isRecommend }: DictEntry) => isRecommend === 1

/**
 * Filters of the artist list. `quickFilters` are below the search box and change `appliedFilters`. The other filters
 * are in sheets and change `pendingFilters`, which the page applies when the user confirms the sheet.
 */
export function useArtistFilters(appliedFilters: Ref<CatalogueFilter[]>, pendingFilters: Ref<CatalogueFilter[]>) {
  const languages = useDictionary('recording_languages', { filter: isSpecificItem })
  const sexes = useDictionary('sex')
  const countries = useDictionary('nationality')

  const createSexFilter = (filters: Ref<CatalogueFilter[]>) =>
    dictFilter(filters, 'sex', sexes, { title: '性别', english: 'Gender', isLike: 1 })

  /** Selects or deselects a region. Selecting "全部/Alls" deselects the others, and vice versa. */
  function toggleRegion(id: number) {
    const previousIds = selectedRegionIds(pendingFilters.value)
    const otherIds = previousIds.filter((it) => it !== id && it !== ALL_ITEM.id && id !== ALL_ITEM.id)
    const newIds = previousIds.includes(id) ? otherIds : [...otherIds, id]
    const value = [ALL_ITEM, ...countries.items].map((it) => it.id).filter((it) => newIds.includes(it))
    pushSelectTypeList(pendingFilters.value, { type: 'region', value, isMultiple: 1 })
  }
  const createRegionFilter = (options: Partial<ListFilter>, isAvailable: (item: DictEntry) => boolean): ListFilter =>
    reactive({
      title: '地区',
      english: 'Country, Region',
      formatItem: formatDictName,
      ...options,
      dictionary: countries,
      items: computed(() => [ALL_ITEM, ...countries.items.filter(isAvailable)]),
      selection: computed(() => {
        const regionIds = selectedRegionIds(pendingFilters.value)
        return regionIds.length > 0 ? regionIds : ALL_ITEM.id
      }),
      choose: toggleRegion,
    })

  return {
    quickFilters: [
      dictFilter(appliedFilters, 'languages', languages, { title: '常用语种', isAvailable: isCommon, isLike: 1 }),
      createSexFilter(appliedFilters),
    ],
    /** Region filter with the common regions, and others if the list is already filtered by them. */
    commonRegionsFilter: createRegionFilter(
      {},
      (it) => isCommon(it) || selectedRegionIds(appliedFilters.value).includes(it.id),
    ),
    appliedRegionNames: computed(() => {
      const regionIds = selectedRegionIds(appliedFilters.value)
      const regions = [ALL_ITEM, ...countries.items].filter(({ id }) => regionIds.includes(id))
      return regions.map(formatDictName).join('、')
    }),
    hasRegionFilter: computed(() => selectedRegionIds(appliedFilters.value).some((id) => id > 0)),
    sheetFilters: [
      dictFilter(pendingFilters, 'languages', languages, {
        title: '语种',
        english: 'Languages',
        initialItemCount: 15,
        showAllText: '全部语种',
        isLike: 1,
      }),
      createSexFilter(pendingFilters),
      createRegionFilter({ initialItemCount: 25, collapsedItemCount: 15, showAllText: '全部地区' }, () => true),
    ],
  }
}
