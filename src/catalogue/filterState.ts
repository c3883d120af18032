import { computed, reactive, ref } from 'vue'
import type { CatalogueFilter } from '@/types/catalogue'
import { PickSource } from './picks'
import { ANY_RELEASE_DATE, filterValue, updateFilter } from './selectTypeList'

interface FilterSelection {
  /** Who recommended the listed records. Not set for the catalogue's own lists. */
  sugType?: PickSource
  /**
   * Id of the language for the operator's picks; empty for all languages. For all other lists, the language is in
   * `selectTypeList`.
   */
  recommendLanguage: string
  selectTypeList: CatalogueFilter[]
}

/**
 * Filters for a list of records, or of picks: records recommended by users or by the operator. A page can pass the
 * `selectTypeList` array of the page that opened it; changes to the filters then apply to both pages until one of them
 * replaces the array.
 */
export function useFilterState(initialSelection: Partial<FilterSelection> = {}) {
  const sugType = ref(initialSelection.sugType)
  const recommendLanguage = ref(initialSelection.recommendLanguage ?? '')
  const selectTypeList = ref<CatalogueFilter[]>(initialSelection.selectTypeList ?? [])

  const languageId = computed({
    get: () =>
      sugType.value === PickSource.operator
        ? Number(recommendLanguage.value)
        : Number(filterValue(selectTypeList.value, 'languages') ?? 0),
    set(id) {
      if (sugType.value === PickSource.operator) recommendLanguage.value = id ? String(id) : ''
      else updateFilter(selectTypeList.value, { type: 'languages', value: id })
    },
  })

  /** Switches between the users' and the operator's picks. Switching to the operator's picks removes all filters. */
  function switchPickSource(source: PickSource) {
    sugType.value = source
    recommendLanguage.value = ''
    if (source === PickSource.operator) selectTypeList.value = [ANY_RELEASE_DATE]
  }
  /** Adopts the filters of another state. Changes the `selectTypeList` array in place, as another page may share it. */
  function copyFrom(selection: FilterSelection) {
    sugType.value = selection.sugType
    recommendLanguage.value = selection.recommendLanguage
    selectTypeList.value.splice(0, Infinity, ...selection.selectTypeList)
  }

  /** Returns a copy of the filters, and the original array, as another page may share it. `restore` uses both. */
  const snapshot = () => ({
    sugType: sugType.value,
    recommendLanguage: recommendLanguage.value,
    selectTypeList: [...selectTypeList.value],
    originalArray: selectTypeList.value,
  })
  function restore(savedState: ReturnType<typeof snapshot>) {
    selectTypeList.value = savedState.originalArray
    copyFrom(savedState)
  }

  return reactive({
    sugType,
    recommendLanguage,
    selectTypeList,
    /** Id of the selected language; 0 for all. */
    languageId,
    hasFilters: computed(() => recommendLanguage.value !== '' || selectTypeList.value.some((it) => it.value)),
    switchPickSource,
    copyFrom,
    snapshot,
    restore,
  })
}
export type FilterState = ReturnType<typeof useFilterState>
