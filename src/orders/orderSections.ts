/**
 * State of a page with two sections, orders and after-sales requests. Each section has tabs, and the page shows the
 * rows of one tab.
 */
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
  /** Links to the page select the tab by this code. */
  state?: number
  load: (pageFields: PageForm, filter: Filter, showLoading: boolean) => Promise<Outcome<OrderCard[]>>
}
export interface OrderSection {
  name: string
  tabs: Tab[]
}

export const toCards = <Row>(response: Outcome<Rows<Row>>, toCard: (row: Row) => OrderCard): Outcome<OrderCard[]> =>
  response.ok ? { ok: true, data: rowsIn(response.data).map(toCard) } : response

interface InitialSelection {
  /** `state` of the tab that is selected when the page opens. */
  state?: string
  orderType?: string
}

/** Each section keeps its selected tab while the other one is visible. */
export function useOrderSections(sections: OrderSection[], { state, orderType }: InitialSelection) {
  const sectionIndex = ref(0)
  const selectedTabIndexes = ref(
    sections.map(({ tabs }) =>
      Math.max(
        0,
        tabs.findIndex(({ state: tabState }) => String(tabState) === state),
      ),
    ),
  )
  const tabIndex = computed(() => selectedTabIndexes.value[sectionIndex.value]!)
  const search = ref('')
  const submittedSearch = ref('')
  const currentQuery = computed(() => ({
    selectedTab: sections[sectionIndex.value]!.tabs[tabIndex.value]!,
    submittedSearch: submittedSearch.value,
  }))

  function load(
    pageFields: PageForm,
    { selectedTab, submittedSearch: searchText }: typeof currentQuery.value,
  ): Promise<Outcome<OrderCard[]>> {
    const isReload = pageFields.page === 1 && !pager.isEmpty.value
    return selectedTab.load(pageFields, { orderType, search: searchText }, isReload)
  }
  const pager = usePager(10, load, { query: () => currentQuery.value, clearsOldRows: true })

  /** Reloads the visible rows, or starts at page 1 if the query has changed, as after `endSearch`. */
  const refresh = () => (pager.shownQuery.value === currentQuery.value ? pager.refresh() : pager.reload())

  function confirmSearch() {
    submittedSearch.value = search.value
    void pager.reload()
  }
  /** Clears the search, so that the next `refresh` lists all orders again. */
  function endSearch() {
    if (submittedSearch.value) submittedSearch.value = search.value = ''
  }
  /** Selects a section. */
  function switchTabs(index: number) {
    sectionIndex.value = index
    void pager.reload()
  }
  /** Selects a tab of the visible section. */
  function switchTab(index: number) {
    submittedSearch.value = search.value = ''
    selectedTabIndexes.value[sectionIndex.value] = index
    void pager.reloadWith(currentQuery.value)
  }

  return { ...pager, refresh, sectionIndex, tabIndex, search, confirmSearch, endSearch, switchTabs, switchTab }
}

export type OrderList = ReturnType<typeof useOrderSections>
