import { computed, ref } from 'vue'
import { useResource, type Resource } from '@/kit/resource'
import type { Outcome } from '@/kit/http'
import { onShow } from '@/kit/lifecycle'
import { usePager, type PageForm, type Rows } from '@/kit/pager'
import { loadUserData } from '@/kit/userData'
import type { Id } from '@/types/account'

/**
 * Configuration of a list of the user's own contributions: tabs with their filter and optional counter, a loader for
 * the rows, and a loader for the number of rows in each state.
 */
export interface ReviewSource<Row, Filter, Figure extends string = string> {
  tabs: { name: string; filter: Filter; count?: Figure }[]
  load: (form: PageForm, user: Id, filter: Filter) => Promise<Outcome<Rows<Row>>>
  limit?: number
  count?: () => Promise<Outcome<Partial<Record<Figure, number>>>>
}

/** Returns a count for display: 0 if the response doesn't contain it, "--" if the request failed. */
export function displayedCount<Data>(
  { data, loadState, failureReason }: Resource<Data>,
  read: (data: NonNullable<Data>) => number | undefined,
) {
  if (data) return read(data) ?? 0
  return loadState === 'failed' && failureReason !== 'none' ? '--' : 0
}

/**
 * The user's own contributions of one kind, with a tab for each review state. Reloads whenever the page becomes active;
 * `requestedTab` may then select another tab.
 */
export function useReviewList<Row, Filter, Figure extends string>(
  { tabs, load, limit = 10, count = async () => ({ ok: true, data: {} }) }: ReviewSource<Row, Filter, Figure>,
  requestedTab: () => number | undefined = () => undefined,
) {
  const tab = ref(0)
  const pager = usePager<Row, number>(limit, (form, at) => loadUserData((user) => load(form, user, tabs[at]!.filter)), {
    query: tab,
    clearsOldRows: true,
  })
  const counts = useResource<Partial<Record<string, number>>>(count)

  const figure = (name: string) => displayedCount(counts, (it) => it[name])
  const names = computed(() => tabs.map(({ name, count: counted }) => (counted ? `${name}(${figure(counted)})` : name)))

  function chooseTab(to: number) {
    void pager.reloadWith(to)
    void counts.load()
  }
  function refresh() {
    void counts.load()
    return pager.refresh()
  }
  /** Loads the next page, and retries the counts if they failed. */
  function more() {
    if (counts.failureReason) void counts.load()
    pager.loadMore()
  }
  function remove(isUnwanted: (row: Row) => boolean) {
    pager.removeRows(isUnwanted)
    void counts.load()
  }
  onShow(() => {
    const to = requestedTab()
    if (to === undefined) void refresh()
    else chooseTab(to)
  })

  return { ...pager, tab, names, chooseTab, refresh, more, remove }
}
