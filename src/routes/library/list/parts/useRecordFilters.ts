import { computed, reactive, ref, watch } from 'vue'
import type { SugType } from '@/catalogue/picks'
import { chooseFilter, dropFilter, filterValue } from '@/catalogue/selectTypeList'
import { pageBelow } from '@/kit/pages'
import type { DictEntry, FilterEntry } from '@/types/catalogue'
import { getDictList } from '@/utils/request'
import { ALL, useYearFilter } from '../../parts/listFilters'

/**
 * The filters of the record list. What is chosen stands in the filter list alone; heads and marks follow from it, so
 * filters that come from the page below show as well.
 */
export function useRecordFilters(start: { sugType?: SugType; languageId: string }) {
  const sugType = ref(start.sugType)
  /** The language of official picks, which are filtered by a field of their own. */
  const recommendLanguage = ref(start.languageId)
  // The very list of the page below: what is set here stays set when the user goes back.
  const selectTypeList = ref<FilterEntry[]>(pageBelow<{ selectTypeList: FilterEntry[] }>()?.selectTypeList ?? [])

  const musicTypeList = ref<DictEntry[]>([ALL])
  const initMusicStyleList = ref<DictEntry[]>([ALL])
  const languagesList = ref<DictEntry[]>([ALL])
  const chosen = (type: string) => Number(filterValue(selectTypeList.value, type) ?? 0)

  const yearIssue = useYearFilter(selectTypeList)
  const musicType = computed({
    get: () => chosen('music_type'),
    set(genre) {
      chooseFilter(selectTypeList.value, { type: 'music_type', value: genre })
      // A style of another genre would leave nothing to show, and no head tells of it.
      if (!stylesOf(genre).some((style) => style.id === musicStyle.value))
        dropFilter(selectTypeList.value, 'music_style')
    },
  })
  const musicStyle = computed({
    get: () => chosen('music_style'),
    set: (style) => chooseFilter(selectTypeList.value, { type: 'music_style', value: style }),
  })
  const language = computed({
    get: () => (sugType.value === 2 ? Number(recommendLanguage.value) : chosen('languages')),
    set(item) {
      if (sugType.value === 2) recommendLanguage.value = item ? String(item) : ''
      else chooseFilter(selectTypeList.value, { type: 'languages', value: item })
    },
  })

  const stylesOf = (genre: number) =>
    genre
      ? initMusicStyleList.value.filter((style) => style.id === 0 || style.parentId === genre)
      : initMusicStyleList.value

  function loadLanguages() {
    const asked = sugType.value
    getDictList(asked === 2 ? 'language_other' : 'recording_languages', (items = []) => {
      if (asked !== sugType.value) return
      const offered =
        asked === 2
          ? items.map((it) => ({ ...it, isRecommend: 1 as const }))
          : items.filter((it) => !it.dictName.includes('其他'))
      languagesList.value = [ALL, ...offered]
    })
  }

  /** Personal or official picks; the official ones start without a filter. */
  function switchKind(kind: SugType) {
    sugType.value = kind
    recommendLanguage.value = ''
    if (kind === 2) selectTypeList.value = [{ type: 'Issue_date' }]
  }
  function reset() {
    selectTypeList.value = []
    recommendLanguage.value = ''
  }

  getDictList('music_type', (items = []) => (musicTypeList.value = [ALL, ...items]))
  getDictList('music_style', (items = []) => (initMusicStyleList.value = [ALL, ...items]))
  watch(sugType, loadLanguages, { immediate: true })

  return reactive({
    sugType,
    recommendLanguage,
    selectTypeList,
    musicTypeList,
    languagesList,
    stylesOf,
    yearIssue,
    musicType,
    musicStyle,
    language,
    switchKind,
    reset,
  })
}

export type RecordFilters = ReturnType<typeof useRecordFilters>
