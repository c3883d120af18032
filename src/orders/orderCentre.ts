/** The two centres of a page of orders, orders and after-sales, with their tabs and the rows of the current one. */
import { computed, ref } from 'vue'
import type { Outcome } from '@/kit/http'
import { rowsIn, usePager, type PageForm, type Rows } from '@/kit/pager'
import type { OrderCard } from './orderCards'

interface Filter {
  orderType?: string
  search?: string
}

export interface Tab {
  name: string
  /** By which links choose it. */
  state?: number
  load: (form: PageForm, filter: Filter, showLoading: boolean) => Promise<Outcome<OrderCard[]>>
}
export interface Centre {
  name: string
  tabs: Tab[]
}

export const cardsOf = <Row>(answer: Outcome<Rows<Row>>, card: (row: Row) => OrderCard): Outcome<OrderCard[]> =>
  answer.ok ? { ok: true, data: rowsIn(answer.data).map(card) } : answer

interface Opened {
  /** The tab with which it begins. */
  state?: string
  orderType?: string
}

/** Each centre keeps its tab while the other one is shown. */
export function useOrderCentre(centres: Centre[], { state, orderType }: Opened) {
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
  const words = ref('')
  const asked = computed(() => ({ shown: centres[centre.value]!.tabs[tab.value]!, words: words.value }))

  function load(form: PageForm, { shown, words: sought }: typeof asked.value): Promise<Outcome<OrderCard[]>> {
    const isReload = form.page === 1 && !pager.isEmpty.value
    return shown.load(form, { orderType, search: sought }, isReload)
  }
  const pager = usePager(10, load, { query: () => asked.value, empties: true })

  /** As in the pager. After a search everything is listed again. */
  const refresh = () => (pager.shown.value === asked.value ? pager.refresh() : pager.reload())

  function confirmSearch() {
    words.value = search.value
    void pager.reload()
  }
  /** The next refresh lists everything again, also what a search had left out. */
  function endSearch() {
    if (words.value) words.value = search.value = ''
  }
  function switchTabs(to: number) {
    centre.value = to
    void pager.reload()
  }
  function switchTab(to: number) {
    words.value = search.value = ''
    chosen.value[centre.value] = to
    void pager.choose(asked.value)
  }

  return { ...pager, refresh, centre, tab, search, confirmSearch, endSearch, switchTabs, switchTab }
}

export type OrderList = ReturnType<typeof useOrderCentre>
