import { computed, reactive, ref, watch } from 'vue'
import { useNarrowing } from '@/catalogue/narrowing'
import { loadPicks, type SugType } from '@/catalogue/picks'
import { usePager } from '@/kit/pager'
import type { DictEntry, FilterEntry } from '@/types/catalogue'
import { loadDictionary } from '@/utils/dictionaries'

/** Languages that have their own tab for records picked by users. */
const LANGUAGES = ['普通话', '闽南话', '粤语', '英语', '日语', '韩语']

/** Without a value, these filters have no effect. */
const ISSUED: FilterEntry = { type: 'Issue_date' }
const ANY: FilterEntry = { type: 'languages' }
/** Index when filters are set, but no language with a tab is selected. */
const ELSEWHERE = -2

/** Recommended records on the home tab. The filters are shared with the list behind "更多", which can change them. */
export function usePicks() {
  const narrowing = useNarrowing({ sugType: 1, selectTypeList: [ISSUED] })
  const languagesList = ref<DictEntry[]>([])

  const pager = usePager(30, (form, choice) => loadPicks(form, { ...choice, isEssence: 3 }), {
    grows: false,
    query: narrowing.now,
    restore: narrowing.putBack,
  })

  const isShown = () => JSON.stringify(pager.shown.value) === JSON.stringify(narrowing.now())
  /** Reloads when the tab becomes active, unless the list is loading or already complete for the current filters. */
  async function refresh() {
    const stays = pager.state.value === 'loading' || (pager.state.value === 'end' && isShown())
    if (!stays) await pager.reload()
  }

  async function loadLanguages() {
    const asked = narrowing.sugType
    const answer = await loadDictionary(asked === 1 ? 'recording_languages' : 'language_other')
    if (!answer.ok || asked !== narrowing.sugType) return
    const items = answer.data ?? []
    languagesList.value =
      asked === 2 ? items : items.filter((it) => LANGUAGES.some((name) => it.dictName.includes(name)))
  }

  // Also runs when switching the kind has failed and the previous kind is restored.
  watch(() => narrowing.sugType, loadLanguages)

  function switchKind(kind: SugType) {
    if (kind === narrowing.sugType) return
    narrowing.switchKind(kind)
    void pager.reload()
  }

  /** Filters by language. "全部/All" (-1) clears all filters, including those set in the list. */
  function chooseLanguage(index: number) {
    const { sugType } = narrowing
    const language = languagesList.value[index]
    if (language) narrowing.language = language.id
    else narrowing.take({ sugType, recommendLanguage: '', selectTypeList: sugType === 2 ? [ISSUED] : [ISSUED, ANY] })
    void pager.reload()
  }

  const languageIndex = computed(() => {
    if (!narrowing.isNarrowed) return -1
    const place = languagesList.value.findIndex(({ id }) => id === narrowing.language)
    return place < 0 ? ELSEWHERE : place
  })

  return reactive({
    narrowing,
    languagesList,
    /** Index of the selected language; -1 for "全部/All", when no filter is set. */
    languageIndex,
    /** Whether there are active filters other than the selected language tab. */
    hasOthers: computed(() =>
      narrowing.selectTypeList.some(({ type, value }) => value && (type !== 'languages' || languageIndex.value < 0)),
    ),
    shown: computed(() => pager.pageList.value.slice(0, 4)),
    state: pager.state,
    isEmpty: pager.isEmpty,
    refresh,
    reload: pager.reload,
    loadLanguages,
    switchKind,
    chooseLanguage,
  })
}

export type Picks = ReturnType<typeof usePicks>
