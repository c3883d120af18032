import { computed, reactive, ref } from 'vue'
import type { FilterEntry } from '@/types/catalogue'
import type { SugType } from './picks'
import { chooseFilter, filterValue } from './selectTypeList'

interface Choice {
  /** Whose picks; absent for the records of the catalogue. */
  sugType?: SugType
  /** The language of official picks; all other records carry theirs in the filter list. */
  recommendLanguage: string
  selectTypeList: FilterEntry[]
}

/**
 * What narrows the records of a list, or the picks. A page may go on with the very filter list of the page below: what it
 * changes there has changed for both.
 */
export function useNarrowing(start: Partial<Choice> = {}) {
  const sugType = ref(start.sugType)
  const recommendLanguage = ref(start.recommendLanguage ?? '')
  const selectTypeList = ref<FilterEntry[]>(start.selectTypeList ?? [])

  const language = computed({
    get: () =>
      sugType.value === 2
        ? Number(recommendLanguage.value)
        : Number(filterValue(selectTypeList.value, 'languages') ?? 0),
    set(id) {
      if (sugType.value === 2) recommendLanguage.value = id ? String(id) : ''
      else chooseFilter(selectTypeList.value, { type: 'languages', value: id })
    },
  })

  /** Personal or official picks; the official ones start without a filter. */
  function switchKind(kind: SugType) {
    sugType.value = kind
    recommendLanguage.value = ''
    if (kind === 2) selectTypeList.value = [{ type: 'Issue_date' }]
  }
  /** Becomes the same as another choice; the filter list stays the one it was. */
  function take(choice: Choice) {
    sugType.value = choice.sugType
    recommendLanguage.value = choice.recommendLanguage
    selectTypeList.value.splice(0, Infinity, ...choice.selectTypeList)
  }

  /** The choice as it is now, whatever is changed later. */
  const now = () => ({
    sugType: sugType.value,
    recommendLanguage: recommendLanguage.value,
    selectTypeList: [...selectTypeList.value],
    list: selectTypeList.value,
  })
  function putBack(before: ReturnType<typeof now>) {
    selectTypeList.value = before.list
    take(before)
  }

  return reactive({
    sugType,
    recommendLanguage,
    selectTypeList,
    /** The id of the chosen one; 0 for all. */
    language,
    isNarrowed: computed(() => recommendLanguage.value !== '' || selectTypeList.value.some((it) => it.value)),
    switchKind,
    take,
    now,
    putBack,
  })
}
export type Narrowing = ReturnType<typeof useNarrowing>
