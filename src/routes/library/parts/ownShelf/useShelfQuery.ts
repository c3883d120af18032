import { reactive, ref } from 'vue'
import type { CatalogueFilter } from '@/types/catalogue'
import type { ShelfQuery } from '@/types/userHome'
import { useDictionary } from '@/utils/dictionaries'
import { formatBothNames } from '@/catalogue/entryTexts'
import { selectedFilterId, dictFilter, yearFilter } from '@/catalogue/listFilters'

export const searchTypes = [
  { id: 0, name: '全部' },
  { id: 1, name: '艺人名' },
  { id: 2, name: '唱片名' },
] as const

/**
 * Search text, filters and sort order for the list of the user's owned or wanted records, and the request parameters
 * built from them.
 */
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
    /** Sorts by score: ascending at first, then alternating. */
    toggleScoreSort: () => void (query.scoreSort = query.scoreSort === 'asc' ? 'desc' : 'asc'),
    requestFields(): Omit<ShelfQuery, 'page' | 'limit' | 'type'> {
      const selectedId = (type: string) => selectedFilterId(selectTypeList.value, type) || undefined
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
