import { computed, ref } from 'vue'
import { useResource, type Resource } from '@/kit/resource'
import type { Outcome } from '@/kit/http'
import { onShow } from '@/kit/lifecycle'
import { usePager, type PageForm, type Rows } from '@/kit/pager'
import { loadUserData } from '@/kit/userData'
import type { Id } from '@/types/account'

/** Configuration of a list of the user's own contributions, with a tab for each review state. */
export interface ReviewListOptions<Row, Filter, CountName extends string = string> {
  tabs: { name: string; filter: Filter; countName?: CountName }[]
  load: (form: PageForm, user: Id, filter: Filter) => Promise<Outcome<Rows<Row>>>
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
  return loadState === 'failed' && failureReason !== 'none' ? '--' : 0
}

/**
 * The user's own contributions of one kind, with a tab for each review state. Reloads whenever the page becomes active.
 * `requestedTab` can return the index of a tab to select then.
 */
export function useReviewList<Row, Filter, CountName extends string>(
  {
    tabs,
    load,
    limit = 10,
    loadCounts = async () => ({ ok: true, data: {} }),
  }: ReviewListOptions<Row, Filter, CountName>,
  requestedTab: () => number | undefined = () => undefined,
) {
  const tab = ref(0)
  const pager = usePager<Row, number>(
    limit,
    (form, tabIndex) => loadUserData((user) => load(form, user, tabs[tabIndex]!.filter)),
    {
      query: tab,
      clearsOldRows: true,
    },
  )
  const counts = useResource<Partial<Record<string, number>>>(loadCounts)

  const countText = (name: string) => displayedCount(counts, (it) => it[name])
  const tabLabels = computed(() =>
    tabs.map(({ name, countName: counted }) => (counted ? `${name}(${countText(counted)})` : name)),
  )

  function selectTab(tabIndex: number) {
    void pager.reloadWith(tabIndex)
    void counts.load()
  }
  function refresh() {
    void counts.load()
    return pager.refresh()
  }
  /** Loads the next page. Also loads the counts again if that has failed before. */
  function loadMore() {
    if (counts.failureReason) void counts.load()
    pager.loadMore()
  }
  function removeRows(isUnwanted: (row: Row) => boolean) {
    pager.removeRows(isUnwanted)
    void counts.load()
  }
  onShow(() => {
    const newTab = requestedTab()
    if (newTab === undefined) void refresh()
    else selectTab(newTab)
  })

  return { ...pager, tab, tabLabels, selectTab, refresh, loadMore, removeRows }
}
