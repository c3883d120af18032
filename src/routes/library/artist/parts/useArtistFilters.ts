import { reactive, ref } from 'vue'
import type { FilterEntry } from '@/types/catalogue'
import { useDictFilter } from '../../parts/listFilters'
import { useRegions } from './useRegions'

/** The filters of the artist list. */
export function useArtistFilters() {
  const selectTypeList = ref<FilterEntry[]>([])
  const language = useDictFilter(selectTypeList, 'languages', 'recording_languages', '常用语种', {
    offers: (it) => !it.dictName.includes('其他'),
    isLike: 1,
  })
  const sex = useDictFilter(selectTypeList, 'sex', 'sex', '性别', { isLike: 1 })
  const regions = useRegions(selectTypeList)

  function reset() {
    selectTypeList.value = []
    regions.reset()
  }
  return reactive({ selectTypeList, language, sex, regions, reset })
}

export type ArtistFilters = ReturnType<typeof useArtistFilters>
