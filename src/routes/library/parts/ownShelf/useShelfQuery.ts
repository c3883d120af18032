import { reactive, ref } from 'vue'
import type { CatalogueFilter } from '@/types/catalogue'
import type { ShelfQuery } from '@/types/userHome'
import { useDictionary } from '@/utils/dictionaries'
import { formatBothNames } from '@/catalogue/entryTexts'
import { selectedFilterId, dictFilter, yearFilter } from '@/catalogue/listFilters'

/** Fields in which the user can search. The ids are also the indexes in this array. */
export const searchList = [
  { id: 0, name: '全部' },
  { id: 1, name: '艺人名' },
  { id: 2, name: '唱片名' },
] as const

/** Search, filters and sort order of the list of records that the user owns or wants. */
export function useShelfQuery() {
  const selectTypeList = ref<CatalogueFilter[]>([])
  const query = reactive({
    searchTitle: '',
    searchType: 0 as NonNullable<ShelfQuery['searchType']>,
    scoreSort: undefined as ShelfQuery['scoreSort'],
    filters: [
      yearFilter(selectTypeList),
      dictFilter(selectTypeList, 'music_type', useDictionary('music_type'), {
        title: '音乐类型',
        formatItem: formatBothNames,
      }),
      dictFilter(selectTypeList, 'album_properties', useDictionary('album_properties'), { title: '版本属性' }),
    ],
    toggleScoreSort() {
      query.scoreSort = query.scoreSort === 'asc' ? 'desc' : 'asc'
    },
    requestFields(): Omit<ShelfQuery, 'page' | 'limit' | 'type'> {
      /** Undefined for "全部/Alls" (id 0), so that the field isn't sent. */
      const selectedId = (filterType: string) => selectedFilterId(selectTypeList.value, filterType) || undefined
      return {
        ...(query.scoreSort ? { scoreSort: query.scoreSort } : { starSort: 'asc' }),
        ...(query.searchTitle && { searchName: query.searchTitle, searchType: query.searchType }),
        libraryYear: selectedId('Issue_date')?.toString(),
        musicStyle: selectedId('music_type'),
        libraryLabel: selectedId('album_properties'),
      }
    },
  })
  return query
}
