import { computed, reactive, ref } from 'vue'
import { loadPicks, type SugType } from '@/catalogue/picks'
import { pushSelectTypeList } from '@/catalogue/selectTypeList'
import { usePager } from '@/kit/pager'
import type { DictEntry, FilterEntry } from '@/types/catalogue'
import { getDictList } from '@/utils/request'

/** Languages with a tab of their own on personal picks. */
const LANGUAGES = ['普通话', '闽南话', '粤语', '英语', '日语', '韩语']

/** The picks of the home tab with their kind and language. */
export function usePicks() {
  const sugType = ref<SugType>(1)
  const selectTypeList = ref<FilterEntry[]>([{ type: 'Issue_date' }])
  const recommendLanguage = ref('')
  const languagesList = ref<DictEntry[]>([])
  /** -1 is "全部/All". */
  const languageIndex = ref(-1)

  const pager = usePager(
    30,
    (form) =>
      loadPicks(form, {
        sugType: sugType.value,
        isEssence: 3,
        recommendLanguage: recommendLanguage.value,
        selectTypeList: selectTypeList.value,
      }),
    { grows: false },
  )

  /** On coming back to the tab: a short list is complete and stays, as does one that is on its way. */
  async function refresh() {
    if (pager.state.value !== 'end' && pager.state.value !== 'loading') await pager.reload()
  }

  function loadLanguages() {
    const asked = sugType.value
    getDictList(asked === 1 ? 'recording_languages' : 'language_other', (items = []) => {
      if (asked !== sugType.value) return
      languagesList.value =
        asked === 2 ? items : items.filter((it) => LANGUAGES.some((name) => it.dictName.includes(name)))
    })
  }

  function switchKind(kind: SugType) {
    if (kind === sugType.value) return
    sugType.value = kind
    languageIndex.value = -1
    recommendLanguage.value = ''
    if (kind === 2) selectTypeList.value = [{ type: 'Issue_date' }]
    loadLanguages()
    void pager.reload()
  }

  function chooseLanguage(index: number) {
    const id = languagesList.value[index]?.id
    if (sugType.value === 1) pushSelectTypeList(selectTypeList.value, { type: 'languages', ...(id && { value: id }) })
    else recommendLanguage.value = id ? String(id) : ''
    languageIndex.value = index
    void pager.reload()
  }

  return reactive({
    sugType,
    selectTypeList,
    recommendLanguage,
    languagesList,
    languageIndex,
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
