import { computed, isRef, ref, shallowRef, toValue, watch, type Ref } from 'vue'
import { settle, type Outcome } from './http'
import { END, onReachBottom, onShow } from './lifecycle'
import { NETWORK_ERROR, msg } from './notices'
import { usePage } from './pages'
import { forEachViewer } from './viewer'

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

const numberOf = (row: unknown) => (typeof row === 'object' && row !== null && 'id' in row && row.id) || undefined
/** Identifies a row by its id or, if it has none, by its content. */
const idOf = (row: unknown) => String(numberOf(row) ?? JSON.stringify(row))

/**
 * Returns the rows of `found` that aren't in `rows` yet. When rows are added at the top of the server's list, others
 * move on to the next page and would appear twice.
 */
function unknownOf<Row>(rows: Row[], found: Row[]): Row[] {
  const known = new Set(rows.map(idOf))
  return found.filter((row) => {
    const isKnown = known.has(idOf(row))
    // Two rows with the same id would give two elements with the same key, one of which stays on the screen when the
    // list changes. Rows without an id may have equal content.
    if (numberOf(row)) known.add(idOf(row))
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
  restore?: (shown: Query) => void
  /**
   * Removes the visible rows when a reload starts with another query. By default they stay until the response arrives.
   */
  empties?: boolean
  /** Scrolls to the first row of a new query. Defaults to the top of the page. */
  toStart?: () => void
  grows?: boolean
  /** Minimum number of rows in a response for the next page to be requested. Defaults to `limit`. */
  enough?: number
  /** Rows shown until the first response arrives. */
  held?: Row[]
  /** Whether the user has removed or hidden a row elsewhere; the list then leaves it out. */
  isGone?: (row: Row) => boolean
  /** Set if pages opened from the list can remove one of its rows, e.g. with 取消关注. */
  losesAbove?: boolean
}

/**
 * Paginated list with infinite scroll. Requests the next page when the user gets near the end, and only if the last one
 * was full. With `grows: false` it loads the first page only. Each reload discards the responses still in flight, so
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
    query: asked,
    restore,
    empties = false,
    toStart,
    grows = true,
    enough = limit,
    held = [],
    isGone = () => false,
    losesAbove = false,
  }: PagerOptions<Row, Query> = {},
) {
  const rows = shallowRef<Row[]>(held)
  /** Number of rows that may have left the server's list since its last response. */
  let left = 0
  const pageList = computed({
    get: () => rows.value.filter((row) => !isGone(row)),
    set(next) {
      const same = new Set(next)
      left += rows.value.filter((row) => !same.has(row)).length
      rows.value = next
    },
  })
  const state = ref<PagerState>('idle')
  /** The query of the visible rows. */
  const shown = shallowRef(held.length > 0 ? toValue(asked) : undefined)
  const { page: shell } = usePage()
  let run = 0
  let query = undefined as Query
  /**
   * The last page requested, and whether its rows are appended to the visible ones. A retry after a failure depends on
   * both.
   */
  let page = 1
  let isNext = false
  /** The user has tapped a tab or filter, possibly the selected one again, and expects to see the first row. */
  let isAnew = false
  /**
   * Last row of a page that contained only known rows. They were moved there by new rows at the top, so the next page
   * is requested at once. If that page ends with the same row, the server returns the same rows for every page, and the
   * list is complete.
   */
  let lastStale: string | undefined
  /** State and page number after the last successful response. */
  let settled = { state: state.value, page }

  /**
   * Loads all pages in parallel, so that the user doesn't wait for one after the other when returning to a long list.
   */
  async function loadPages(first: number, last: number): Promise<Outcome<{ found: Row[]; isFull: boolean }>> {
    const wanted = Array.from({ length: last - first + 1 }, (_, index) => first + index)
    const found: Row[] = []
    /**
     * With many parallel requests one of them fails easily: it is repeated once before the whole list counts as failed.
     */
    async function loadPage(next: number) {
      const answer = await load({ page: next, limit }, query)
      const isLost = !answer.ok && answer.why === 'no-answer'
      return isLost && wanted.length > 1 ? load({ page: next, limit }, query) : answer
    }
    for (const answer of await Promise.all(wanted.map(loadPage))) {
      if (!answer.ok) return answer
      const part = rowsIn(answer.data)
      found.push(...unknownOf(found, part))
      // The server's list may have become shorter.
      if (part.length < enough) return { ok: true, data: { found, isFull: false } }
    }
    return { ok: true, data: { found, isFull: true } }
  }

  function fail(why: 'refused' | 'signed-out' | 'no-answer') {
    isAnew = false
    state.value = why === 'signed-out' ? 'signed-out' : 'failed'
    if (why === 'signed-out') {
      isAsking(false)
      // The new query stays selected for the user who signs in next; the visible rows belong to the old one.
      if (query !== shown.value) rows.value = []
    }
    if (isNext || pageList.value.length === 0) return
    // The visible rows are still the previous ones, and the error at the end of the list may be out of view.
    if (why === 'no-answer') msg(NETWORK_ERROR)
    if (!asked || why === 'signed-out') return
    query = shown.value as Query
    if (settled.state !== 'idle') ({ state: state.value, page } = settled)
    if (isRef(asked)) asked.value = query
    restore?.(query)
  }

  /** Resolves to true if the rows have arrived and are what the list now shows. */
  async function ask(first: number, last: number, follows = false): Promise<boolean> {
    const mine = ++run
    isAsking()
    page = last
    isNext = follows
    state.value = 'loading'
    const before = pageList.value
    const leftBefore = left
    const answer = await settle(() => loadPages(first, last))
    if (mine !== run) return false
    if (!answer.ok || !answer.data) {
      fail(answer.ok ? 'no-answer' : answer.why)
      return false
    }
    // The user has changed the list while the request was in flight, so the response may be outdated.
    if (pageList.value !== before) return follows ? fetchNext() : ask(first, last)
    const { found, isFull } = answer.data
    const news = follows ? unknownOf(before, found) : found
    const stale = news.length > 0 ? undefined : idOf(found.at(-1))
    const hasMore = isFull && (!stale || stale !== lastStale)
    lastStale = stale
    left -= leftBefore
    show(follows ? [...before, ...news] : found, hasMore)
    return stale && hasMore ? fetchNext() : true
  }
  function show(all: Row[], hasMore: boolean) {
    const isOther = settled.state !== 'idle' && (isAnew || shown.value !== query)
    isAnew = false
    rows.value = all
    state.value = hasMore ? 'more' : 'end'
    settled = { state: state.value, page }
    if (grows && isOther) {
      if (toStart) toStart()
      else if (shell.box) shell.box.scrollTop = 0
    }
    shown.value = query
  }
  /**
   * Requests the next page. If rows have left the server's list, the following ones have moved to earlier pages, which
   * are requested again. This includes one more page than the number of rows requires: a row may have left while the
   * last request was in flight.
   */
  function fetchNext() {
    const next = settled.page + 1
    const gone = left + rows.value.length - pageList.value.length
    const slid = gone && Math.ceil(gone / limit) + 1
    return ask(Math.max(1, next - slid), next, true)
  }

  /** Requests the next page, or repeats the request that failed. */
  function more() {
    if (state.value === 'failed' && !isNext) void ask(1, page)
    else if (state.value === 'more' || state.value === 'failed') void fetchNext()
  }
  /** The user has reached the end of the page while a request was in flight. */
  let isAwaited = false
  /**
   * Requests more rows when those on the screen don't fill it, because the screen is large or rows were removed:
   * without anything to scroll, no scroll event would trigger the request.
   */
  function fill(shownNow: Row[], before: Row[]) {
    const { scrollHeight = 0, scrollTop = 0, clientHeight = 0 } = shell.box ?? {}
    if (state.value !== 'more' || clientHeight === 0) return
    const mayEndHere = isAwaited || shownNow.length < before.length
    isAwaited = false
    if (scrollHeight <= clientHeight || (mayEndHere && scrollHeight - scrollTop - clientHeight < END)) more()
  }
  if (grows) {
    onReachBottom(() => {
      isAwaited = state.value === 'loading'
      if (state.value === 'more') more()
    })
    watch(pageList, fill, { flush: 'post' })
    // A page opened from the list may have removed a row, e.g. with 取消关注.
    if (losesAbove) onShow(() => settled.state !== 'idle' && left++)
  }

  function reload(): Promise<boolean> {
    if (asked) query = toValue(asked)
    if (empties && query !== shown.value) rows.value = []
    return ask(1, 1)
  }
  /**
   * Selects a tab or filter and reloads, even if it is already selected. Updates `query` if it is a ref; a function has
   * to return the new value by then.
   */
  function choose(next: Query): Promise<boolean> {
    if (isRef(asked)) asked.value = next
    isAnew = true
    return reload()
  }
  /** Reloads all pages loaded so far, so that the user keeps their scroll position when returning to the list. */
  const refresh = () => (state.value === 'idle' ? reload() : ask(1, page))
  const isAsking = forEachViewer(refresh)

  /** Removes rows that the server no longer has. */
  function remove(isUnwanted: (row: Row) => boolean) {
    const others = pageList.value.filter((row) => !isUnwanted(row))
    if (others.length < pageList.value.length) pageList.value = others
  }

  return {
    pageList,
    state,
    shown,
    isEmpty: computed(() => pageList.value.length === 0),
    /**
     * Loads the first page. The visible rows stay until the response arrives, unless the query has changed and
     * `empties` is set.
     */
    reload,
    choose,
    refresh,
    more,
    remove,
  }
}

export type Pager<Row> = ReturnType<typeof usePager<Row>>
