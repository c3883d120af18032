import { computed, reactive, type Ref } from 'vue'
import { isSpecificEntry, useDictionary } from '@/utils/dictionaries'
import { filterValue, pushSelectTypeList } from '@/catalogue/selectTypeList'
import type { DictEntry, CatalogueFilter } from '@/types/catalogue'
import { ALL_ITEM, dictFilter, formatDictName, type ListFilter } from '@/catalogue/listFilters'

/** Ids of the regions in a filter list. Contains 0 if "全部/Alls" was chosen explicitly. */
export const selectedRegionIds = (list: CatalogueFilter[]) => [filterValue(list, 'region') ?? []].flat().map(Number)

const isCommon = ({ isRecommend }: DictEntry) => isRecommend === 1

/**
 * Filters of the artist list. `quickFilters` are next to the search box and change `appliedList`. The other filters are
 * in sheets and change `pendingList`, which the page applies when the user confirms the sheet.
 */
export function useArtistFilters(appliedList: Ref<CatalogueFilter[]>, pendingList: Ref<CatalogueFilter[]>) {
  const languages = useDictionary('recording_languages', { includes: isSpecificEntry })
  const sexes = useDictionary('sex')
  const countries = useDictionary('nationality')

  const createSexFilter = (list: Ref<CatalogueFilter[]>) =>
    dictFilter(list, 'sex', sexes, { title: '性别', english: 'Gender', isLike: 1 })

  /** Toggles a region. "全部/Alls" and other regions exclude each other. */
  function toggleRegion(id: number) {
    const previousIds = selectedRegionIds(pendingList.value)
    const otherIds = previousIds.filter((it) => it !== id && it !== ALL_ITEM.id && id !== ALL_ITEM.id)
    const newIds = previousIds.includes(id) ? otherIds : [...otherIds, id]
    const value = [ALL_ITEM, ...countries.items].map((it) => it.id).filter((it) => newIds.includes(it))
    pushSelectTypeList(pendingList.value, { type: 'region', value, isMultiple: 1 })
  }
  const createRegionFilter = (texts: Partial<ListFilter>, isAvailable: (item: DictEntry) => boolean): ListFilter =>
    reactive({
      title: '地区',
      english: 'Country, Region',
      formatItem: formatDictName,
      ...texts,
      dictionary: countries,
      items: computed(() => [ALL_ITEM, ...countries.items.filter(isAvailable)]),
      selection: computed(() => {
        const regions = selectedRegionIds(pendingList.value)
        return regions.length > 0 ? regions : ALL_ITEM.id
      }),
      choose: toggleRegion,
    })

  return {
    quickFilters: [
      dictFilter(appliedList, 'languages', languages, { title: '常用语种', isAvailable: isCommon, isLike: 1 }),
      createSexFilter(appliedList),
    ],
    /** Region filter with the common regions, and those that are already applied. */
    commonRegionsFilter: createRegionFilter(
      {},
      (it) => isCommon(it) || selectedRegionIds(appliedList.value).includes(it.id),
    ),
    regionNames: computed(() => {
      const regions = selectedRegionIds(appliedList.value)
      const regionItems = [ALL_ITEM, ...countries.items].filter(({ id }) => regions.includes(id))
      return regionItems.map(formatDictName).join('、')
    }),
    sheetFilters: [
      dictFilter(pendingList, 'languages', languages, {
        title: '语种',
        english: 'Languages',
        initialItemCount: 15,
        showAllText: '全部语种',
        isLike: 1,
      }),
      createSexFilter(pendingList),
      createRegionFilter({ initialItemCount: 25, collapsedItemCount: 15, showAllText: '全部地区' }, () => true),
    ],
  }
}
