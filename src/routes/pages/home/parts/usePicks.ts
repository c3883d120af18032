import { computed, reactive, ref, watch } from 'vue'
import { useNarrowing } from '@/catalogue/narrowing'
import { loadPicks, type SugType } from '@/catalogue/picks'
import { usePager } from '@/kit/pager'
import type { DictEntry, FilterEntry } from '@/types/catalogue'
import { loadDictionary } from '@/utils/dictionaries'

/** Languages with a tab of their own on personal picks. */
const LANGUAGES = ['普通话', '闽南话', '粤语', '英语', '日语', '韩语']

/** Without a value they narrow nothing. */
const ISSUED: FilterEntry = { type: 'Issue_date' }
const ANY: FilterEntry = { type: 'languages' }
/** The place of a choice that has no tab here. */
const ELSEWHERE = -2

/** The picks of the home tab. What narrows them is shared with the list behind "更多", which may change it. */
export function usePicks() {
  const narrowing = useNarrowing({ sugType: 1, selectTypeList: [ISSUED] })
  const languagesList = ref<DictEntry[]>([])

  const pager = usePager(30, (form, choice) => loadPicks(form, { ...choice, isEssence: 3 }), {
    grows: false,
    query: narrowing.now,
    restore: narrowing.putBack,
  })

  const isShown = () => JSON.stringify(pager.shown.value) === JSON.stringify(narrowing.now())
  /** On coming back to the tab: a short list is complete and stays, as does one that is on its way. */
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

  // Also when the other kind could not be had, and the one before is back.
  watch(() => narrowing.sugType, loadLanguages)

  function switchKind(kind: SugType) {
    if (kind === narrowing.sugType) return
    narrowing.switchKind(kind)
    void pager.reload()
  }

  /** "全部/All" takes every filter away, also those that were set in the list. */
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
    /** The place of the language by which the picks are narrowed; -1 for "全部/All", while nothing narrows them. */
    languageIndex,
    /** Whether a filter is in force that no chip of a language tells of. */
    hasOthers: computed(() =>
      narrowing.selectTypeList.some(({ type, value }) => value && (type !== 'languages' || languageIndex.value < 0)),
    ),
    /** The box has room for four. */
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
