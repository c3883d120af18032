import { computed, isRef, ref, shallowRef, toValue, watch, type Ref } from 'vue'
import { runRequest, type Outcome } from './http'
import { BOTTOM_DISTANCE_PX, onReachBottom, onShow } from './lifecycle'
import { NETWORK_ERROR, msg } from './toasts'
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
export interface PagingFields {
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
 * Returns those of `foundRows` that aren't in `rows` yet. When rows are added at the top of the server's list, others
 * move on to the next page and would appear twice.
 */
function findNewRows<Row>(rows: Row[], foundRows: Row[]): Row[] {
  const knownIds = new Set(rows.map(idOf))
  return foundRows.filter((row) => {
    const isKnown = knownIds.has(idOf(row))
    // Also drops a repeated id within `foundRows`: of two elements with the same key, one would stay on the screen when
    // the list changes. Rows without an id may have equal content and are kept.
    if (rowId(row)) knownIds.add(idOf(row))
    return !isKnown
  })
}

export interface PagerOptions<Row, Query = undefined> {
  /**
   * Everything that determines the rows: search text, filters, tab. Read at each `reload` and used for all further
   * pages, even if the user changes a filter meanwhile. If a reload fails, the list continues with the query of the
   * visible rows, and a ref is reset to it, so that the user can tap the failed tab or filter again.
   */
  query?: Ref<Query> | (() => Query)
  /** Resets the selected tab or filter after a failed reload, where `query` isn't a single ref. */
  restoreQuery?: (shownQuery: Query) => void
  /**
   * Removes the visible rows when a reload starts with another query. By default they stay until the response arrives.
   */
  clearsOldRows?: boolean
  /** Scrolls to the first row when the rows of a new query have arrived. By default the page scrolls to its top. */
  scrollToStart?: () => void
  /** False if only the first page is needed. Defaults to true. */
  isPaginated?: boolean
  /** Minimum number of rows in a response for the next page to be requested. Defaults to `limit`. */
  minRows?: number
  /** Rows shown until the first response arrives. */
  initialRows?: Row[]
  /** Whether the user has removed or hidden a row on another page. The list then hides it. */
  isRemovedElsewhere?: (row: Row) => boolean
  /** Set if pages opened from the list can remove one of its rows, e.g. with 取消关注. */
  canSubpagesRemoveRows?: boolean
}

/**
 * Paginated list with infinite scroll. Requests the next page when the user gets near the end, if the last page was
 * full. Each reload discards the responses still in flight, so that rows of an old filter never appear late. Reloads
 * after another user has signed in.
 *
 * Prevents skipped rows: the server counts pages from the top of its list, so when a row leaves the list, the following
 * ones move up, and the next page starts one row too late. `removedCount` therefore counts the rows that may have left
 * the server's list because the user has changed or removed them, and earlier pages are requested again where
 * necessary.
 */
export function usePager<Row, Query = undefined>(
  limit: number,
  loadPageRows: (form: PagingFields, query: Query) => Promise<Outcome<Rows<Row>>>,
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
  /** Number of rows that may have left the server's list since the last response. */
  let removedCount = 0
  const pageList = computed({
    get: () => rows.value.filter((row) => !isRemovedElsewhere(row)),
    set(newRows) {
      const keptRows = new Set(newRows)
      removedCount += rows.value.filter((row) => !keptRows.has(row)).length
      rows.value = newRows
    },
  })
  const state = ref<PagerState>('idle')
  /** The query of the visible rows. */
  const shownQuery = shallowRef(initialRows.length > 0 ? toValue(queryOption) : undefined)
  const { page: hostPage } = usePage()
  let lastRequest = 0
  let query = undefined as Query
  let lastRequestedPage = 1
  /** Whether the rows of the last request are appended to the visible ones. If not, they replace them. */
  let isAppendingRows = false
  /** The user has tapped a tab or filter, possibly the selected one again, and expects to see the first row. */
  let isNewChoice = false
  /**
   * Id of the last row if the last response contained only known rows. New rows at the top have moved them there, so
   * the next page is requested at once. If that page ends with the same row, the server returns the same rows for every
   * page, and the list is complete.
   */
  let lastStaleId: string | undefined
  /** State and page number after the last successful response. */
  let lastSuccess = { state: state.value, page: lastRequestedPage }

  /**
   * Loads several pages in parallel, so that the user doesn't have to wait for one after the other when returning to a
   * long list.
   */
  async function loadPages(
    firstPage: number,
    lastPage: number,
  ): Promise<Outcome<{ foundRows: Row[]; isLastPageFull: boolean }>> {
    const pageNumbers = Array.from({ length: lastPage - firstPage + 1 }, (_, index) => firstPage + index)
    const foundRows: Row[] = []
    /** With many parallel requests, one of them fails easily. It is repeated once before the list counts as failed. */
    async function loadPage(pageNumber: number) {
      const outcome = await loadPageRows({ page: pageNumber, limit }, query)
      const hasNoResponse = !outcome.ok && outcome.reason === 'no-response'
      return hasNoResponse && pageNumbers.length > 1 ? loadPageRows({ page: pageNumber, limit }, query) : outcome
    }
    for (const outcome of await Promise.all(pageNumbers.map(loadPage))) {
      if (!outcome.ok) return outcome
      const pageRows = rowsIn(outcome.data)
      foundRows.push(...findNewRows(foundRows, pageRows))
      // The server's list may have become shorter.
      if (pageRows.length < minRows) return { ok: true, data: { foundRows, isLastPageFull: false } }
    }
    return { ok: true, data: { foundRows, isLastPageFull: true } }
  }

  function handleFailure(reason: 'refused' | 'signed-out' | 'no-response') {
    isNewChoice = false
    state.value = reason === 'signed-out' ? 'signed-out' : 'failed'
    if (reason === 'signed-out') {
      forgetUser()
      // The new query stays selected for the user who signs in next; the visible rows belong to the old one.
      if (query !== shownQuery.value) rows.value = []
    }
    if (isAppendingRows || pageList.value.length === 0) return
    // The visible rows are still the previous ones, and the error at the end of the list may be out of view.
    if (reason === 'no-response') msg(NETWORK_ERROR)
    if (!queryOption || reason === 'signed-out') return
    query = shownQuery.value as Query
    if (lastSuccess.state !== 'idle') ({ state: state.value, page: lastRequestedPage } = lastSuccess)
    if (isRef(queryOption)) queryOption.value = query
    restoreQuery?.(query)
  }

  /** Resolves to true if the rows have arrived and the list shows them. */
  async function requestPages(firstPage: number, lastPage: number, shouldAppend = false): Promise<boolean> {
    const requestNumber = ++lastRequest
    rememberUser()
    lastRequestedPage = lastPage
    isAppendingRows = shouldAppend
    state.value = 'loading'
    const rowsBefore = pageList.value
    const removedBefore = removedCount
    const outcome = await runRequest(() => loadPages(firstPage, lastPage))
    if (requestNumber !== lastRequest) return false
    if (!outcome.ok || !outcome.data) {
      handleFailure(outcome.ok ? 'no-response' : outcome.reason)
      return false
    }
    // The user has changed the list while the request was in flight, so the response may be outdated.
    if (pageList.value !== rowsBefore) return shouldAppend ? fetchNext() : requestPages(firstPage, lastPage)
    const { foundRows, isLastPageFull } = outcome.data
    const newRows = shouldAppend ? findNewRows(rowsBefore, foundRows) : foundRows
    const staleId = newRows.length > 0 ? undefined : idOf(foundRows.at(-1))
    const hasMore = isLastPageFull && (!staleId || staleId !== lastStaleId)
    lastStaleId = staleId
    removedCount -= removedBefore
    showRows(shouldAppend ? [...rowsBefore, ...newRows] : foundRows, hasMore)
    return staleId && hasMore ? fetchNext() : true
  }
  function showRows(allRows: Row[], hasMore: boolean) {
    const isNewQuery = lastSuccess.state !== 'idle' && (isNewChoice || shownQuery.value !== query)
    isNewChoice = false
    rows.value = allRows
    state.value = hasMore ? 'more' : 'end'
    lastSuccess = { state: state.value, page: lastRequestedPage }
    if (isPaginated && isNewQuery) {
      if (scrollToStart) scrollToStart()
      else if (hostPage.scrollContainer) hostPage.scrollContainer.scrollTop = 0
    }
    shownQuery.value = query
  }
  /**
   * Requests the next page. If rows have left the server's list, the following ones have moved to earlier pages, which
   * are requested again. Repeats one page more than the number of removed rows requires: another row may have left the
   * list while the last request was in flight.
   */
  function fetchNext() {
    const nextPage = lastSuccess.page + 1
    const removedRows = removedCount + rows.value.length - pageList.value.length
    const pagesToRepeat = removedRows && Math.ceil(removedRows / limit) + 1
    return requestPages(Math.max(1, nextPage - pagesToRepeat), nextPage, true)
  }

  /** Requests the next page, or repeats the request that failed. */
  function loadMore() {
    if (state.value === 'failed' && !isAppendingRows) void requestPages(1, lastRequestedPage)
    else if (state.value === 'more' || state.value === 'failed') void fetchNext()
  }
  /** Whether the user has scrolled to the end of the page while a request was in flight. */
  let hasReachedEnd = false
  /**
   * Requests the next page if the rows don't fill the screen, because it is large or rows were removed: without
   * anything to scroll, no scroll event would trigger the request.
   */
  function fillScreen(currentRows: Row[], previousRows: Row[]) {
    const { scrollHeight = 0, scrollTop = 0, clientHeight = 0 } = hostPage.scrollContainer ?? {}
    if (state.value !== 'more' || clientHeight === 0) return
    const shouldLoadAtEnd = hasReachedEnd || currentRows.length < previousRows.length
    hasReachedEnd = false
    if (
      scrollHeight <= clientHeight ||
      (shouldLoadAtEnd && scrollHeight - scrollTop - clientHeight < BOTTOM_DISTANCE_PX)
    )
      loadMore()
  }
  if (isPaginated) {
    onReachBottom(() => {
      hasReachedEnd = state.value === 'loading'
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
   * Reloads the list when the user taps a tab or filter, even if it is already selected. Sets `query` to `newQuery` if
   * it is a ref; if it is a function, the function must already return `newQuery`.
   */
  function reloadWith(newQuery: Query): Promise<boolean> {
    if (isRef(queryOption)) queryOption.value = newQuery
    isNewChoice = true
    return reload()
  }
  /** Reloads all pages loaded so far, so that the user keeps their scroll position when returning to the list. */
  const refresh = () => (state.value === 'idle' ? reload() : requestPages(1, lastRequestedPage))
  const { rememberUser, forgetUser } = reloadOnUserChange(refresh)

  /** Removes rows that the server has deleted. */
  function removeRows(isUnwanted: (row: Row) => boolean) {
    const remainingRows = pageList.value.filter((row) => !isUnwanted(row))
    if (remainingRows.length < pageList.value.length) pageList.value = remainingRows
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
