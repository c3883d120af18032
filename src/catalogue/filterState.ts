import { computed, reactive, ref } from 'vue'
import type { FilterEntry } from '@/types/catalogue'
import type { PickSource } from './picks'
import { updateFilter, filterValue } from './selectTypeList'

interface FilterSelection {
  /** Source of the picks; absent for records of the catalogue. */
  sugType?: PickSource
  /** Language of official picks. For everything else, the language is in `selectTypeList`. */
  recommendLanguage: string
  selectTypeList: FilterEntry[]
}

/**
 * Filters for a list of records or picks. A page can start with the `selectTypeList` array of the page below; its
 * changes then apply to both pages.
 */
export function useFilterState(start: Partial<FilterSelection> = {}) {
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
      else updateFilter(selectTypeList.value, { type: 'languages', value: id })
    },
  })

  /** Switches between personal and official picks. Official picks start without filters. */
  function switchPickSource(kind: PickSource) {
    sugType.value = kind
    recommendLanguage.value = ''
    if (kind === 2) selectTypeList.value = [{ type: 'Issue_date' }]
  }
  /** Copies another choice into this one. Keeps the `selectTypeList` array, as other pages may share it. */
  function copyFrom(choice: FilterSelection) {
    sugType.value = choice.sugType
    recommendLanguage.value = choice.recommendLanguage
    selectTypeList.value.splice(0, Infinity, ...choice.selectTypeList)
  }

  /** Snapshot of the current choice, unaffected by later changes. `list` is the original array, for `restore`. */
  const snapshot = () => ({
    sugType: sugType.value,
    recommendLanguage: recommendLanguage.value,
    selectTypeList: [...selectTypeList.value],
    list: selectTypeList.value,
  })
  function restore(saved: ReturnType<typeof snapshot>) {
    selectTypeList.value = saved.list
    copyFrom(saved)
  }

  return reactive({
    sugType,
    recommendLanguage,
    selectTypeList,
    /** Id of the chosen language; 0 for all. */
    language,
    hasFilters: computed(() => recommendLanguage.value !== '' || selectTypeList.value.some((it) => it.value)),
    switchPickSource,
    copyFrom,
    snapshot,
    restore,
  })
}
export type FilterState = ReturnType<typeof useFilterState>
