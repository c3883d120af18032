import { computed, reactive, ref, watch } from 'vue'
import { useFilterState } from '@/catalogue/filterState'
import { loadPicks, type PickSource } from '@/catalogue/picks'
import { usePager } from '@/kit/pager'
import type { DictEntry, CatalogueFilter } from '@/types/catalogue'
import { loadDictionary } from '@/utils/dictionaries'

/** Languages that have their own tab for records picked by users. */
const LANGUAGES = ['普通话', '闽南话', '粤语', '英语', '日语', '韩语']

/** Without a value, these filters have no effect. */
const ANY_DATE: CatalogueFilter = { type: 'Issue_date' }
const ANY_LANGUAGE: CatalogueFilter = { type: 'languages' }
/** Index when filters are set, but no language with a tab is selected. */
const NO_LANGUAGE_TAB = -2

/** Recommended records on the home tab. The filters are shared with the list behind "更多", which can change them. */
export function usePicks() {
  const filterState = useFilterState({ sugType: 1, selectTypeList: [ANY_DATE] })
  const languagesList = ref<DictEntry[]>([])

  const pager = usePager(30, (pageFields, query) => loadPicks(pageFields, { ...query, isEssence: 3 }), {
    isPaginated: false,
    query: filterState.snapshot,
    restoreQuery: filterState.restore,
  })

  const isQueryUnchanged = () => JSON.stringify(pager.shownQuery.value) === JSON.stringify(filterState.snapshot())
  /** Reloads when the tab becomes active, unless the list is loading or already complete for the current filters. */
  async function refresh() {
    const isUpToDate = pager.state.value === 'loading' || (pager.state.value === 'end' && isQueryUnchanged())
    if (!isUpToDate) await pager.reload()
  }

  async function loadLanguages() {
    const requestedSource = filterState.sugType
    const response = await loadDictionary(requestedSource === 1 ? 'recording_languages' : 'language_other')
    if (!response.ok || requestedSource !== filterState.sugType) return
    const items = response.data ?? []
    languagesList.value =
      requestedSource === 2 ? items : items.filter((it) => LANGUAGES.some((name) => it.dictName.includes(name)))
  }

  // Also runs when the list of the new source has failed to load and the previous source is restored.
  watch(() => filterState.sugType, loadLanguages)

  function switchSource(source: PickSource) {
    if (source === filterState.sugType) return
    filterState.switchPickSource(source)
    void pager.reload()
  }

  /** Filters by language. "全部/All" (-1) clears all filters, including those set in the list. */
  function chooseLanguage(index: number) {
    const { sugType } = filterState
    const language = languagesList.value[index]
    if (language) filterState.languageId = language.id
    else
      filterState.copyFrom({
        sugType,
        recommendLanguage: '',
        selectTypeList: sugType === 2 ? [ANY_DATE] : [ANY_DATE, ANY_LANGUAGE],
      })
    void pager.reload()
  }

  const languageIndex = computed(() => {
    if (!filterState.hasFilters) return -1
    const position = languagesList.value.findIndex(({ id }) => id === filterState.languageId)
    return position < 0 ? NO_LANGUAGE_TAB : position
  })

  return reactive({
    filterState,
    languagesList,
    /** Index of the selected language; -1 for "全部/All", when no filter is set. */
    languageIndex,
    /** Whether there are active filters other than the selected language tab. */
    hasOtherFilters: computed(() =>
      filterState.selectTypeList.some(({ type, value }) => value && (type !== 'languages' || languageIndex.value < 0)),
    ),
    firstPicks: computed(() => pager.pageList.value.slice(0, 4)),
    state: pager.state,
    isEmpty: pager.isEmpty,
    refresh,
    reload: pager.reload,
    loadLanguages,
    switchSource,
    chooseLanguage,
  })
}

export type Picks = ReturnType<typeof usePicks>
