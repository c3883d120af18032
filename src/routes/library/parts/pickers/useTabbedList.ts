import { computed, reactive, ref } from 'vue'
import { useResource } from '@/kit/resource'
import type { Outcome } from '@/kit/http'
import { usePager, type PageForm } from '@/kit/pager'
import type { DictEntry, DictType } from '@/types/catalogue'
import { loadDictionary } from '@/utils/dictionaries'

/** Paginated list with the items of a dictionary as tabs, of which one is loaded at a time. */
export function useTabbedList<Row>(
  dictType: DictType,
  load: (form: PageForm, tab?: DictEntry) => Promise<Outcome<Row[]>>,
  offers: (item: DictEntry) => boolean = () => true,
) {
  const dictionary = useResource(() => loadDictionary(dictType, 0), [])
  const tabs = computed(() => dictionary.data?.filter(offers) ?? [])
  const chosen = ref(0)
  const { pageList, state, isEmpty, reloadWith, reload, loadMore } = usePager(
    10,
    (form, tab) => load(form, tabs.value[tab]),
    {
      query: chosen,
    },
  )

  async function open() {
    if (await dictionary.load()) void reload()
  }
  return reactive({ dictionary, tabs, chosen, choose: reloadWith, open, pageList, state, isEmpty, more: loadMore })
}

export type TabbedList<Row> = ReturnType<typeof useTabbedList<Row>>
