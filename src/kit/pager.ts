import { computed, isRef, ref, shallowRef, toValue, watch, type Ref } from 'vue'
import { runRequest, type Outcome } from './http'
import { BOTTOM_DISTANCE_PX, onReachBottom, onShow } from './lifecycle'
import { NETWORK_ERROR, msg } from './notices'
import { usePage } from './pages'
import { reloadOnUserChange } from './userData'

/**
 * State of a list:
 * - `idle`: nothing requested yet
 * - `loading`: a request is in flight
 * - `more`: the server has more pages
 * - `end`: all rows are loaded
 * - `failed`: the last request failed
 * - `signed-out`: the list requires a signed-in user
 */
export type PagerState = 'idle' | 'loading' | 'more' | 'end' | 'failed' | 'signed-out'
export interface PageForm {
  page: number
  limit: number
}

/** Some endpoints return the rows as an array, others inside an object. */
export type Rows<Row> = Row[] | { list?: Row[] }
export const rowsIn = <Row>(data: Rows<Row> | undefined): Row[] => (Array.isArray(data) ? data : (data?.list ?? []))

const rowId = (row: unknown) => (typeof row === 'object' && row !== null && 'id' in row && row.id) || undefined
/** Identifies a row by its id or, if it has none, by its content. */
const idOf = (row: unknown) => String(rowId(row) ?? JSON.stringify(row))

/**
 * Returns the rows of `found` that aren't in `rows` yet. When rows are added at the top of the server's list, others
 * move on to the next page and would appear twice.
 */
function findNewRows<Row>(rows: Row[], found: Row[]): Row[] {
  const knownIds = new Set(rows.map(idOf))
  return found.filter((row) => {
    const isKnown = knownIds.has(idOf(row))
    // Two rows with the same id would give two elements with the same key, one of which stays on the screen when the
    // list changes. Rows without an id may have equal content.
    if (rowId(row)) knownIds.add(idOf(row))
    return !isKnown
  })
}

export interface PagerOptions<Row, Query = undefined> {
  /**
   * What the list is requested with: search text, filters, tab. Read at each `reload` and used for all further pages,
   * whatever the user changes meanwhile. If a reload fails, the list continues with the query of the visible rows. A
   * ref is then reset to it, so that the user can tap the failed choice again.
   */
  query?: Ref<Query> | (() => Query)
  /** Resets the selected tab or filter after a failed reload, where `query` isn't a single ref. */
  restoreQuery?: (shownQuery: Query) => void
  /**
   * Removes the visible rows when a reload starts with another query. By default they stay until the response arrives.
   */
  clearsOldRows?: boolean
  /** Scrolls to the first row of a new query. Defaults to the top of the page. */
  scrollToStart?: () => void
  isPaginated?: boolean
  /** Minimum number of rows in a response for the next page to be requested. Defaults to `limit`. */
  minRows?: number
  /** Rows shown until the first response arrives. */
  initialRows?: Row[]
  /** Whether the user has removed or hidden a row elsewhere; the list then leaves it out. */
  isRemovedElsewhere?: (row: Row) => boolean
  /** Set if pages opened from the list can remove one of its rows, e.g. with 取消关注. */
  canSubpagesRemoveRows?: boolean
}

/**
 * Paginated list with infinite scroll. Requests the next page when the user gets near the end, and only if the last one
 * was full. With `isPaginated: false` it loads the first page only. Each reload discards the responses still in flight, so
 * that rows of an old filter never appear late. Loads again after another user has signed in.
 *
 * Prevents skipped rows: the server counts pages from the top of its list, so when a row leaves the list, the following
 * ones move up, and the next page starts one row too late. The list therefore counts the rows that its page changes
 * through `pageList` or removes, whether they stay on the screen or not, and requests earlier pages again where
 * necessary.
 */
export function usePager<Row, Query = undefined>(
  limit: number,
  load: (form: PageForm, query: Query) => Promise<Outcome<Rows<Row>>>,
  {
    query: queryOption,
    restoreQuery,
    clearsOldRows = false,
    scrollToStart,
    isPaginated = true,
    minRows = limit,
    initialRows = [],
    isRemovedElsewhere = () => false,
    canSubpagesRemoveRows = false,
  }: PagerOptions<Row, Query> = {},
) {
  const rows = shallowRef<Row[]>(initialRows)
  /** Number of rows that may have left the server's list since its last response. */
  let removedCount = 0
  const pageList = computed({
    get: () => rows.value.filter((row) => !isRemovedElsewhere(row)),
    set(next) {
      const keptRows = new Set(next)
      removedCount += rows.value.filter((row) => !keptRows.has(row)).length
      rows.value = next
    },
  })
  const state = ref<PagerState>('idle')
  /** The query of the visible rows. */
  const shownQuery = shallowRef(initialRows.length > 0 ? toValue(queryOption) : undefined)
  const { page: hostPage } = usePage()
  let lastRequest = 0
  let query = undefined as Query
  /**
   * The last page requested, and whether its rows are appended to the visible ones. A retry after a failure depends on
   * both.
   */
  let page = 1
  let isAppending = false
  /** The user has tapped a tab or filter, possibly the selected one again, and expects to see the first row. */
  let isNewChoice = false
  /**
   * Last row of a page that contained only known rows. They were moved there by new rows at the top, so the next page
   * is requested at once. If that page ends with the same row, the server returns the same rows for every page, and the
   * list is complete.
   */
  let lastStaleId: string | undefined
  /** State and page number after the last successful response. */
  let lastSuccess = { state: state.value, page }

  /**
   * Loads all pages in parallel, so that the user doesn't wait for one after the other when returning to a long list.
   */
  async function loadPages(first: number, last: number): Promise<Outcome<{ found: Row[]; isFull: boolean }>> {
    const pageNumbers = Array.from({ length: last - first + 1 }, (_, index) => first + index)
    const found: Row[] = []
    /**
     * With many parallel requests one of them fails easily: it is repeated once before the whole list counts as failed.
     */
    async function loadPage(next: number) {
      const answer = await load({ page: next, limit }, query)
      const isLost = !answer.ok && answer.reason === 'no-response'
      return isLost && pageNumbers.length > 1 ? load({ page: next, limit }, query) : answer
    }
    for (const answer of await Promise.all(pageNumbers.map(loadPage))) {
      if (!answer.ok) return answer
      const pageRows = rowsIn(answer.data)
      found.push(...findNewRows(found, pageRows))
      // The server's list may have become shorter.
      if (pageRows.length < minRows) return { ok: true, data: { found, isFull: false } }
    }
    return { ok: true, data: { found, isFull: true } }
  }

  function fail(reason: 'refused' | 'signed-out' | 'no-response') {
    isNewChoice = false
    state.value = reason === 'signed-out' ? 'signed-out' : 'failed'
    if (reason === 'signed-out') {
      rememberViewer(false)
      // The new query stays selected for the user who signs in next; the visible rows belong to the old one.
      if (query !== shownQuery.value) rows.value = []
    }
    if (isAppending || pageList.value.length === 0) return
    // The visible rows are still the previous ones, and the error at the end of the list may be out of view.
    if (reason === 'no-response') msg(NETWORK_ERROR)
    if (!queryOption || reason === 'signed-out') return
    query = shownQuery.value as Query
    if (lastSuccess.state !== 'idle') ({ state: state.value, page } = lastSuccess)
    if (isRef(queryOption)) queryOption.value = query
    restoreQuery?.(query)
  }

  /** Resolves to true if the rows have arrived and are what the list now shows. */
  async function requestPages(first: number, last: number, appends = false): Promise<boolean> {
    const requestNumber = ++lastRequest
    rememberViewer()
    page = last
    isAppending = appends
    state.value = 'loading'
    const before = pageList.value
    const removedBefore = removedCount
    const answer = await runRequest(() => loadPages(first, last))
    if (requestNumber !== lastRequest) return false
    if (!answer.ok || !answer.data) {
      fail(answer.ok ? 'no-response' : answer.reason)
      return false
    }
    // The user has changed the list while the request was in flight, so the response may be outdated.
    if (pageList.value !== before) return appends ? fetchNext() : requestPages(first, last)
    const { found, isFull } = answer.data
    const newRows = appends ? findNewRows(before, found) : found
    const staleId = newRows.length > 0 ? undefined : idOf(found.at(-1))
    const hasMore = isFull && (!staleId || staleId !== lastStaleId)
    lastStaleId = staleId
    removedCount -= removedBefore
    showRows(appends ? [...before, ...newRows] : found, hasMore)
    return staleId && hasMore ? fetchNext() : true
  }
  function showRows(all: Row[], hasMore: boolean) {
    const isNewQuery = lastSuccess.state !== 'idle' && (isNewChoice || shownQuery.value !== query)
    isNewChoice = false
    rows.value = all
    state.value = hasMore ? 'more' : 'end'
    lastSuccess = { state: state.value, page }
    if (isPaginated && isNewQuery) {
      if (scrollToStart) scrollToStart()
      else if (hostPage.scrollContainer) hostPage.scrollContainer.scrollTop = 0
    }
    shownQuery.value = query
  }
  /**
   * Requests the next page. If rows have left the server's list, the following ones have moved to earlier pages, which
   * are requested again. This includes one more page than the number of rows requires: a row may have left while the
   * last request was in flight.
   */
  function fetchNext() {
    const next = lastSuccess.page + 1
    const removedRows = removedCount + rows.value.length - pageList.value.length
    const pagesToRepeat = removedRows && Math.ceil(removedRows / limit) + 1
    return requestPages(Math.max(1, next - pagesToRepeat), next, true)
  }

  /** Requests the next page, or repeats the request that failed. */
  function loadMore() {
    if (state.value === 'failed' && !isAppending) void requestPages(1, page)
    else if (state.value === 'more' || state.value === 'failed') void fetchNext()
  }
  /** The user has reached the end of the page while a request was in flight. */
  let isUserWaiting = false
  /**
   * Requests more rows when those on the screen don't fill it, because the screen is large or rows were removed:
   * without anything to scroll, no scroll event would trigger the request.
   */
  function fillScreen(currentRows: Row[], before: Row[]) {
    const { scrollHeight = 0, scrollTop = 0, clientHeight = 0 } = hostPage.scrollContainer ?? {}
    if (state.value !== 'more' || clientHeight === 0) return
    const mayEndHere = isUserWaiting || currentRows.length < before.length
    isUserWaiting = false
    if (scrollHeight <= clientHeight || (mayEndHere && scrollHeight - scrollTop - clientHeight < BOTTOM_DISTANCE_PX))
      loadMore()
  }
  if (isPaginated) {
    onReachBottom(() => {
      isUserWaiting = state.value === 'loading'
      if (state.value === 'more') loadMore()
    })
    watch(pageList, fillScreen, { flush: 'post' })
    // A page opened from the list may have removed a row, e.g. with 取消关注.
    if (canSubpagesRemoveRows) onShow(() => lastSuccess.state !== 'idle' && removedCount++)
  }

  function reload(): Promise<boolean> {
    if (queryOption) query = toValue(queryOption)
    if (clearsOldRows && query !== shownQuery.value) rows.value = []
    return requestPages(1, 1)
  }
  /**
   * Selects a tab or filter and reloads, even if it is already selected. Updates `query` if it is a ref; a function has
   * to return the new value by then.
   */
  function reloadWith(next: Query): Promise<boolean> {
    if (isRef(queryOption)) queryOption.value = next
    isNewChoice = true
    return reload()
  }
  /** Reloads all pages loaded so far, so that the user keeps their scroll position when returning to the list. */
  const refresh = () => (state.value === 'idle' ? reload() : requestPages(1, page))
  const rememberViewer = reloadOnUserChange(refresh)

  /** Removes rows that the server no longer has. */
  function removeRows(isUnwanted: (row: Row) => boolean) {
    const others = pageList.value.filter((row) => !isUnwanted(row))
    if (others.length < pageList.value.length) pageList.value = others
  }

  return {
    pageList,
    state,
    shownQuery,
    isEmpty: computed(() => pageList.value.length === 0),
    /**
     * Loads the first page. The visible rows stay until the response arrives, unless the query has changed and
     * `clearsOldRows` is set.
     */
    reload,
    reloadWith,
    refresh,
    loadMore,
    removeRows,
  }
}

export type Pager<Row> = ReturnType<typeof usePager<Row>>
