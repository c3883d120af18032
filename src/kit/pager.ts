import { computed, isRef, ref, shallowRef, toValue, watch, type Ref } from 'vue'
import { runRequest, type Outcome } from './http'
import { BOTTOM_DISTANCE_PX, onReachBottom, onShow } from './lifecycle'
import { NETWORK_ERROR, msg } from './toasts'
import { usePage } from './pages'
import { reloadOnUserChange } from './userData'

/** State of a list. `idle`: nothing requested yet. `more`: the server has more pages. `end`: all rows are loaded. */
export type PagerState = 'idle' | 'loading' | 'more' | 'end' | 'failed' | 'signed-out'
/** Request fields for one page of a list; `page` starts at 1. */
export interface PageForm {
  page: number
  limit: number
}

/** Some endpoints return the rows as an array, others inside an object. */
export type Rows<Row> = Row[] | { list?: Row[] }
export const rowsIn = <Row>(data: Rows<Row> | undefined): Row[] => (Array.isArray(data) ? data : (data?.list ?? []))

const rowId = (row: unknown) => (typeof row === 'object' && row !== null && 'id' in row && row.id) || undefined
/** Identifies a row by its id or, without one, by its content. */
const keyOf = (row: unknown) => String(rowId(row) ?? JSON.stringify(row))

/**
 * Returns the rows of a response that aren't in the list yet. When the server adds rows at the top, others move to the
 * next page and would otherwise appear twice.
 */
function removeKnownRows<Row>(rows: Row[], responseRows: Row[]): Row[] {
  const knownKeys = new Set(rows.map(keyOf))
  return responseRows.filter((row) => {
    const isKnown = knownKeys.has(keyOf(row))
    // Also drops rows with the same id within a response, as Vue requires unique keys. Rows without an id may have equal
    // content and are kept.
    if (rowId(row)) knownKeys.add(keyOf(row))
    return !isKnown
  })
}

export interface PagerOptions<Row, Query = undefined> {
  /**
   * Everything that determines the rows: search text, filters, tab. Read only when the list reloads. If the reload
   * fails, a ref is reset to the query of the visible rows, so that the user can tap the failed tab or filter again.
   */
  query?: Ref<Query> | (() => Query)
  /**
   * Selects the tab or filter of the visible rows again after a failed reload. Needed only if `query` is a function.
   */
  restoreQuery?: (shownQuery: Query) => void
  /**
   * Removes the visible rows as soon as another query is requested. By default they stay until the response arrives.
   */
  clearsOldRows?: boolean
  /** Shows the first row after a new query or a tap on the selected tab. By default the page scrolls to its top. */
  scrollToStart?: () => void
  /** False if only the first page is needed. Defaults to true. */
  isPaginated?: boolean
  /** A response with fewer rows is the last page. Defaults to `limit`. */
  minRows?: number
  /** Rows shown until the first response arrives. */
  initialRows?: Row[]
  /** Whether the user has removed a row on another page. The list then hides it. */
  isRemovedElsewhere?: (row: Row) => boolean
  /** Pages opened from the list can remove one of its rows, e.g. with 取消关注. */
  canSubpagesRemoveRows?: boolean
}

/**
 * Paginated list with infinite scroll. Reloads when the user has signed in or out. A reload discards responses still in
 * flight, so that rows of the previous filter can't appear late.
 *
 * Prevents skipped rows: when the user removes a row, the following ones move up on the server, and the next page would
 * start one row too late. `removedCount` therefore counts removed rows, and earlier pages are requested again.
 */
export function usePager<Row, Query = undefined>(
  limit: number,
  loadPageRows: (form: PageForm, query: Query) => Promise<Outcome<Rows<Row>>>,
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
  /** Number of rows that the user may have removed from the server's list since the last response. */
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
  let lastRequestNumber = 0
  let query = undefined as Query
  let lastRequestedPage = 1
  /** Whether the last request was for further rows. Otherwise its rows replace the visible ones. */
  let isAppendingRows = false
  /** The user has tapped a tab or filter, perhaps the selected one again, and expects to see the first row. */
  let hasTappedFilter = false
  /**
   * Set if the last response contained only rows that are already in the list: the key of its last row. The next page
   * is then requested at once. If it ends with the same row, the server returns the same page for ever, and the list
   * ends.
   */
  let lastRepeatedRowKey: string | undefined
  /** State and page number after the last successful response; `idle` before the first one. */
  let lastSuccess = { state: state.value, page: lastRequestedPage }

  /** Loads the pages from `firstPage` to `lastPage` in parallel, as the user may be returning to a long list. */
  async function loadPages(
    firstPage: number,
    lastPage: number,
  ): Promise<Outcome<{ responseRows: Row[]; isLastPageFull: boolean }>> {
    const pageNumbers = Array.from({ length: lastPage - firstPage + 1 }, (_, index) => firstPage + index)
    const responseRows: Row[] = []
    /** Loads one page. If several are requested, repeats a dropped request once, as it would make all of them fail. */
    async function loadPage(pageNumber: number) {
      const outcome = await loadPageRows({ page: pageNumber, limit }, query)
      const hasNoResponse = !outcome.ok && outcome.reason === 'no-response'
      return hasNoResponse && pageNumbers.length > 1 ? loadPageRows({ page: pageNumber, limit }, query) : outcome
    }
    for (const outcome of await Promise.all(pageNumbers.map(loadPage))) {
      if (!outcome.ok) return outcome
      const pageRows = rowsIn(outcome.data)
      responseRows.push(...removeKnownRows(responseRows, pageRows))
      if (pageRows.length < minRows) return { ok: true, data: { responseRows, isLastPageFull: false } }
    }
    return { ok: true, data: { responseRows, isLastPageFull: true } }
  }

  function handleFailure(reason: 'refused' | 'signed-out' | 'no-response') {
    hasTappedFilter = false
    state.value = reason === 'signed-out' ? 'signed-out' : 'failed'
    if (reason === 'signed-out') {
      forgetUser() // The next sign-in reloads the list, even if it is the same user's.
      // The new tab or filter stays selected until the user has signed in, so the rows of the previous one are removed.
      if (query !== shownQuery.value) rows.value = []
    }
    if (isAppendingRows || pageList.value.length === 0) return
    // The previous rows are still visible, and the error message below them may be out of view.
    if (reason === 'no-response') msg(NETWORK_ERROR)
    if (!queryOption || reason === 'signed-out') return
    query = shownQuery.value as Query
    // The visible rows continue where they did before the failed reload.
    if (lastSuccess.state !== 'idle') ({ state: state.value, page: lastRequestedPage } = lastSuccess)
    if (isRef(queryOption)) queryOption.value = query
    restoreQuery?.(query)
  }

  /** Requests pages and shows their rows. Resolves to false if that fails or a later request has replaced this one. */
  async function requestPages(firstPage: number, lastPage: number, shouldAppend = false): Promise<boolean> {
    const requestNumber = ++lastRequestNumber
    rememberUser()
    lastRequestedPage = lastPage
    isAppendingRows = shouldAppend
    state.value = 'loading'
    const rowsBefore = pageList.value
    const removedCountBefore = removedCount
    const outcome = await runRequest(() => loadPages(firstPage, lastPage))
    if (requestNumber !== lastRequestNumber) return false
    if (!outcome.ok || !outcome.data) {
      handleFailure(outcome.ok ? 'no-response' : outcome.reason)
      return false
    }
    // The user has removed or changed rows while the request was in flight, so the response may be outdated.
    if (pageList.value !== rowsBefore) return shouldAppend ? fetchNextPage() : requestPages(firstPage, lastPage)
    const { responseRows, isLastPageFull } = outcome.data
    const newRows = shouldAppend ? removeKnownRows(rowsBefore, responseRows) : responseRows
    const repeatedRowKey = newRows.length > 0 ? undefined : keyOf(responseRows.at(-1))
    const hasMore = isLastPageFull && (!repeatedRowKey || repeatedRowKey !== lastRepeatedRowKey)
    lastRepeatedRowKey = repeatedRowKey
    removedCount -= removedCountBefore
    showRows(shouldAppend ? [...rowsBefore, ...newRows] : responseRows, hasMore)
    return repeatedRowKey && hasMore ? fetchNextPage() : true
  }
  function showRows(allRows: Row[], hasMore: boolean) {
    const shouldScrollToStart = lastSuccess.state !== 'idle' && (hasTappedFilter || shownQuery.value !== query)
    hasTappedFilter = false
    rows.value = allRows
    state.value = hasMore ? 'more' : 'end'
    lastSuccess = { state: state.value, page: lastRequestedPage }
    if (isPaginated && shouldScrollToStart) {
      if (scrollToStart) scrollToStart()
      else if (hostPage.scrollContainer) hostPage.scrollContainer.scrollTop = 0
    }
    shownQuery.value = query
  }
  /**
   * Requests the next page, and with it the earlier pages to which rows may have moved because others were removed. One
   * page more than necessary, as another row may have been removed while the last request was in flight.
   */
  function fetchNextPage() {
    const nextPage = lastSuccess.page + 1
    const hiddenCount = rows.value.length - pageList.value.length
    const movedCount = removedCount + hiddenCount
    const repeatedPageCount = movedCount > 0 ? Math.ceil(movedCount / limit) + 1 : 0
    const shouldAppend = true
    return requestPages(Math.max(1, nextPage - repeatedPageCount), nextPage, shouldAppend)
  }

  /** Requests the next page, or repeats the request that failed. */
  function loadMore() {
    if (state.value === 'failed' && !isAppendingRows) void requestPages(1, lastRequestedPage)
    else if (state.value === 'more' || state.value === 'failed') void fetchNextPage()
  }
  /** Whether the user has scrolled to the end of the page during the last request. */
  let hasScrolledToEnd = false
  /**
   * Requests the next page if no further scroll event would do so: because the rows don't fill the screen, or the user
   * is already at the end.
   */
  function loadMoreIfAtEnd(currentRows: Row[], previousRows: Row[]) {
    const { scrollHeight = 0, scrollTop = 0, clientHeight = 0 } = hostPage.scrollContainer ?? {}
    if (state.value !== 'more' || clientHeight === 0) return
    // After rows have been removed, the user may be at the end without having scrolled.
    const shouldLoadAtEnd = hasScrolledToEnd || currentRows.length < previousRows.length
    hasScrolledToEnd = false
    if (
      scrollHeight <= clientHeight ||
      (shouldLoadAtEnd && scrollHeight - scrollTop - clientHeight < BOTTOM_DISTANCE_PX)
    )
      loadMore()
  }
  if (isPaginated) {
    onReachBottom(() => {
      hasScrolledToEnd = state.value === 'loading'
      if (state.value === 'more') loadMore()
    })
    watch(pageList, loadMoreIfAtEnd, { flush: 'post' })
    // A row may have been removed on the page from which the user returns.
    if (canSubpagesRemoveRows) onShow(() => lastSuccess.state !== 'idle' && removedCount++)
  }

  function reload(): Promise<boolean> {
    if (queryOption) query = toValue(queryOption)
    if (clearsOldRows && query !== shownQuery.value) rows.value = []
    return requestPages(1, 1)
  }
  /**
   * Reloads the list after a tap on a tab or filter, and scrolls to the first row. Sets `query` to `newQuery` if it is
   * a ref. If it is a function, it must already return `newQuery`.
   */
  function reloadWith(newQuery: Query): Promise<boolean> {
    if (isRef(queryOption)) queryOption.value = newQuery
    hasTappedFilter = true
    return reload()
  }
  /** Reloads all pages loaded so far, so that the user keeps their scroll position when returning to the list. */
  const refresh = () => (state.value === 'idle' ? reload() : requestPages(1, lastRequestedPage))
  const { rememberUser, forgetUser } = reloadOnUserChange(refresh)

  /** Removes rows from the list that are already deleted on the server. */
  function removeRows(isDeleted: (row: Row) => boolean) {
    const remainingRows = pageList.value.filter((row) => !isDeleted(row))
    if (remainingRows.length < pageList.value.length) pageList.value = remainingRows
  }

  return {
    pageList,
    state,
    shownQuery,
    isEmpty: computed(() => pageList.value.length === 0),
    /** Loads the first page with the current query. */
    reload,
    reloadWith,
    refresh,
    loadMore,
    removeRows,
  }
}

export type Pager<Row> = ReturnType<typeof usePager<Row>>
