import { computed, ref } from 'vue'
import type { Outcome } from '@/kit/http'
import { usePager, type PageForm } from '@/kit/pager'
import { centres } from './centres'
import type { OrderCard } from '@/orders/orderCards'

/** The rows of the current tab. Each centre keeps its tab while the other one is shown. */
export function useOrderList(state?: string, orderType?: string) {
  const centre = ref(0)
  const chosen = ref(
    centres.map(({ tabs }) =>
      Math.max(
        0,
        tabs.findIndex((tab) => String(tab.state) === state),
      ),
    ),
  )
  const tab = computed(() => chosen.value[centre.value]!)
  /** What is being typed, and what was searched for. */
  const search = ref('')
  let words = ''

  function load(form: PageForm): Promise<Outcome<OrderCard[]>> {
    const isReload = form.page === 1 && !pager.isEmpty.value
    return centres[centre.value]!.tabs[tab.value]!.load(form, { orderType, search: words }, isReload)
  }
  const pager = usePager(10, load)

  /** What another tab has listed says nothing here. */
  function start() {
    words = search.value = ''
    pager.pageList.value = []
    void pager.reload()
  }
  function confirmSearch() {
    words = search.value
    void pager.reload()
  }
  function switchTabs(to: number) {
    centre.value = to
    start()
  }
  function switchTab(to: number) {
    chosen.value[centre.value] = to
    start()
  }

  return { ...pager, centre, tab, search, confirmSearch, switchTabs, switchTab }
}

export type OrderList = ReturnType<typeof useOrderList>
