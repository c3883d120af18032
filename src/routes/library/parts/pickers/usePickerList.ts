import { computed, reactive, ref } from 'vue'
import { useResource } from '@/kit/resource'
import type { Outcome } from '@/kit/http'
import { usePager, type PageForm } from '@/kit/pager'
import type { DictEntry, DictType } from '@/types/catalogue'
import { ALL_LEVELS, loadDictionary } from '@/utils/dictionaries'

/** Paginated list for a picker, with a tab for each item of a dictionary, such as genres. */
export function usePickerList<Row>(
  dictType: DictType,
  loadRows: (pageFields: PageForm, tab?: DictEntry) => Promise<Outcome<Row[]>>,
  hasTab: (item: DictEntry) => boolean = () => true,
) {
  const dictionary = useResource(() => loadDictionary(dictType, ALL_LEVELS), [])
  const tabs = computed(() => dictionary.data?.filter(hasTab) ?? [])
  const tabIndex = ref(0)
  const { pageList, state, isEmpty, reloadWith, reload, loadMore } = usePager(
    10,
    (pageFields, index) => loadRows(pageFields, tabs.value[index]),
    { query: tabIndex },
  )

  /** Loads the tabs, and then the rows of the selected tab. */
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
    loadMore,
  })
}

export type PickerList<Row> = ReturnType<typeof usePickerList<Row>>
