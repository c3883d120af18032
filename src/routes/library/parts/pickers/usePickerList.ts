import { computed, reactive, ref } from 'vue'
import { useResource } from '@/kit/resource'
import type { Outcome } from '@/kit/http'
import { usePager, type PageForm } from '@/kit/pager'
import type { DictEntry, DictType } from '@/types/catalogue'
import { loadDictionary } from '@/utils/dictionaries'

/** Paginated list with a tab for each item of a dictionary. Contains only the rows of the current tab. */
export function usePickerList<Row>(
  dictType: DictType,
  loadRows: (pageFields: PageForm, tab?: DictEntry) => Promise<Outcome<Row[]>>,
  isAvailable: (item: DictEntry) => boolean = () => true,
) {
  const dictionary = useResource(() => loadDictionary(dictType, 0), [])
  const tabs = computed(() => dictionary.data?.filter(isAvailable) ?? [])
  const tabIndex = ref(0)
  const { pageList, state, isEmpty, reloadWith, reload, loadMore } = usePager(
    10,
    (pageFields, index) => loadRows(pageFields, tabs.value[index]),
    {
      query: tabIndex,
    },
  )

  async function loadTabs() {
    if (await dictionary.load()) void reload()
  }
  return reactive({
    dictionary,
    tabs,
    tabIndex,
    chooseTab: reloadWith,
    loadTabs,
    pageList,
    state,
    isEmpty,
    loadMore: loadMore,
  })
}

export type PickerList<Row> = ReturnType<typeof usePickerList<Row>>
