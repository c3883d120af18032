import { computed, ref } from 'vue'
import { useResource, type Resource } from '@/kit/resource'
import type { Outcome } from '@/kit/http'
import { onShow } from '@/kit/lifecycle'
import { usePager, type PageForm, type Rows } from '@/kit/pager'
import { loadUserData } from '@/kit/userData'
import type { Id } from '@/types/account'

export interface ReviewListOptions<Row, Filter, CountName extends string = string> {
  tabs: {
    name: string
    /** Selects the rows of the tab: a review state, or an object with several request fields. */
    filter: Filter
    /** Field of the `loadCounts` response that the tab shows next to its name. */
    countName?: CountName
  }[]
  load: (pageFields: PageForm, userId: Id, filter: Filter) => Promise<Outcome<Rows<Row>>>
  /** Rows per page. */
  limit?: number
  loadCounts?: () => Promise<Outcome<Partial<Record<CountName, number>>>>
}

/**
 * Returns a count for display: 0 while it is loading or if the response doesn't contain it, "--" if the request failed.
 */
export function displayedCount<Data>(
  { data, loadState, failureReason }: Resource<Data>,
  getCount: (data: NonNullable<Data>) => number | undefined,
) {
  if (data) return getCount(data) ?? 0
  const isResponseEmpty = failureReason === 'none'
  return loadState === 'failed' && !isResponseEmpty ? '--' : 0
}

/**
 * List of what the user has submitted for review, such as articles or listings, with a tab for each state. Reloads
 * whenever the page becomes active, and then selects the tab whose index `getRequestedTab` returns, if any.
 */
export function useReviewList<Row, Filter, CountName extends string>(
  {
    tabs,
    load,
    limit = 10,
    loadCounts = async () => ({ ok: true, data: {} }),
  }: ReviewListOptions<Row, Filter, CountName>,
  getRequestedTab: () => number | undefined = () => undefined,
) {
  const tab = ref(0)
  const pager = usePager<Row, number>(
    limit,
    (pageFields, tabIndex) => loadUserData((userId) => load(pageFields, userId, tabs[tabIndex]!.filter)),
    {
      query: tab,
      clearsOldRows: true,
    },
  )
  const counts = useResource<Partial<Record<string, number>>>(loadCounts)

  const countText = (countName: string) => displayedCount(counts, (it) => it[countName])
  const tabLabels = computed(() =>
    tabs.map(({ name, countName }) => (countName ? `${name}(${countText(countName)})` : name)),
  )

  function selectTab(tabIndex: number) {
    void pager.reloadWith(tabIndex)
    void counts.load()
  }
  function refresh() {
    void counts.load()
    return pager.refresh()
  }
  function loadMore() {
    if (counts.failureReason) void counts.load()
    pager.loadMore()
  }
  function removeRows(isUnwanted: (row: Row) => boolean) {
    pager.removeRows(isUnwanted)
    void counts.load()
  }
  onShow(() => {
    const requestedTab = getRequestedTab()
    if (requestedTab === undefined) void refresh()
    else selectTab(requestedTab)
  })

  return { ...pager, tab, tabLabels, selectTab, refresh, loadMore, removeRows }
}
