import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { INCLUDE_OWN_PENDING } from '@/catalogue/includeOwnPending'
import { ANY_RELEASE_DATE } from '@/catalogue/selectTypeList'
import { useResource, type Resource } from '@/kit/resource'
import { call } from '@/kit/http'
import type { RecordEntry } from '@/types/catalogue'
import { library_all } from '@/types/endpoints'
import { loadDictionary } from '@/utils/dictionaries'

/**
 * Records of an artist in the selected category. `load` loads the categories, and then the records of the first one.
 */
export function useReleases(starId: string) {
  const categories = useResource(() => loadDictionary('record_category'), [])
  const categoryIndex = ref(0)
  /** Replaced when another category is selected, so that its tab never shows the previous category's records. */
  const records = shallowRef<Resource<RecordEntry[]>>()

  function chooseCategory(index: number) {
    categoryIndex.value = index
    const selectTypeList = JSON.stringify([
      ANY_RELEASE_DATE,
      { type: 'record_category', value: categories.data?.[index]?.id },
    ])
    records.value = useResource(
      () =>
        call('GET', library_all, {
          starId: JSON.stringify([starId]),
          orderField: 'Issue_date',
          ...INCLUDE_OWN_PENDING,
          selectTypeList,
        }),
      [],
    )
    void records.value.load()
  }
  watch(
    () => categories.data,
    () => chooseCategory(categoryIndex.value),
    { once: true },
  )

  return reactive({
    categoryNames: computed(() => categories.data?.map((it) => it.dictName) ?? []),
    categoryIndex,
    recordList: computed(() => records.value?.data ?? []),
    state: computed(() => categories.loadState ?? records.value?.loadState ?? 'end'),
    chooseCategory,
    retry: () => (records.value ?? categories).load(),
    load: categories.load,
  })
}
export type Releases = ReturnType<typeof useReleases>
