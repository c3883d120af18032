import { computed, reactive, ref, watch } from 'vue'
import { useFilterState } from '@/catalogue/filterState'
import { loadPicks, PickSource } from '@/catalogue/picks'
import { ANY_RELEASE_DATE } from '@/catalogue/selectTypeList'
import { usePager } from '@/kit/pager'
import type { DictEntry, CatalogueFilter } from '@/types/catalogue'
import { loadDictionary } from '@/utils/dictionaries'

/** Value of `isEssence` that selects the recommended records of the home tab. */
export const HOME_PICKS = 3

/** For the users' recommendations, only these languages have a tab. */
const TAB_LANGUAGES = ['普通话', '闽南话', '粤语', '英语', '日语', '韩语']

/** Filter for "全部/All" among the users' recommendations. Without a value, it has no effect. */
const ANY_LANGUAGE: CatalogueFilter = { type: 'languages' }

/** `languageIndex` of the tab "全部/All". */
const ALL_LANGUAGES = -1
/** `languageIndex` if no tab is selected: there are filters, but none for a language with a tab. */
const NO_LANGUAGE_TAB = -2

/** Recommended records on the home tab. The filters are shared with the list behind "更多", which can change them. */
export function usePicks() {
  const filterState = useFilterState({ sugType: PickSource.users, selectTypeList: [ANY_RELEASE_DATE] })
  /** Undefined until loaded. */
  const languagesList = ref<DictEntry[]>()

  const pager = usePager(30, (pageFields, query) => loadPicks(pageFields, { ...query, isEssence: HOME_PICKS }), {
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
    const dictionary = requestedSource === PickSource.users ? 'recording_languages' : 'language_other'
    const response = await loadDictionary(dictionary)
    if (!response.ok || requestedSource !== filterState.sugType) return
    const items = response.data ?? []
    languagesList.value =
      requestedSource === PickSource.operator
        ? items
        : items.filter((it) => TAB_LANGUAGES.some((name) => it.dictName.includes(name)))
  }

  // Also runs when the list of the new source has failed to load and the previous source is restored.
  watch(() => filterState.sugType, loadLanguages)

  function switchSource(source: PickSource) {
    if (source === filterState.sugType) return
    filterState.switchPickSource(source)
    void pager.reload()
  }

  /** Filters by language. `ALL_LANGUAGES` clears all filters, including those set in the list behind "更多". */
  function chooseLanguage(index: number) {
    const { sugType } = filterState
    const language = languagesList.value?.[index]
    if (language) filterState.languageId = language.id
    else
      filterState.copyFrom({
        sugType,
        recommendLanguage: '',
        selectTypeList: sugType === PickSource.operator ? [ANY_RELEASE_DATE] : [ANY_RELEASE_DATE, ANY_LANGUAGE],
      })
    void pager.reload()
  }

  const languageIndex = computed(() => {
    if (!filterState.hasFilters) return ALL_LANGUAGES
    const position = languagesList.value?.findIndex(({ id }) => id === filterState.languageId) ?? -1
    return position < 0 ? NO_LANGUAGE_TAB : position
  })

  return reactive({
    filterState,
    languagesList,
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
