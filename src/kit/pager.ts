import { computed, isRef, ref, shallowRef, toValue, watch, type Ref } from 'vue'
import { settle, type Outcome } from './http'
import { END, onReachBottom, onShow } from './lifecycle'
import { BAD_LINE, msg } from './notices'
import { usePage } from './pages'
import { forEachViewer } from './viewer'

/**
 * Where a list stands: nothing asked yet, an answer under way, more to come, all there, the last request failed, or the
 * server answers signed-in users only.
 */
export type PagerState = 'idle' | 'loading' | 'more' | 'end' | 'failed' | 'signed-out'
export interface PageForm {
  page: number
  limit: number
}

/** Some lists come as they are, others inside a record. */
export type Rows<Row> = Row[] | { list?: Row[] }
export const rowsIn = <Row>(data: Rows<Row> | undefined): Row[] => (Array.isArray(data) ? data : (data?.list ?? []))

const numberOf = (row: unknown) => (typeof row === 'object' && row !== null && 'id' in row && row.id) || undefined
/** Rows without a number of their own are known by what they say. */
const idOf = (row: unknown) => String(numberOf(row) ?? JSON.stringify(row))

/** The rows of a page, without those that have slid there since the page before was answered. */
function unknownOf<Row>(rows: Row[], found: Row[]): Row[] {
  const known = new Set(rows.map(idOf))
  return found.filter((row) => {
    const isKnown = known.has(idOf(row))
    // Of two rows with one number, one would stay on the screen when the list changes. Others may say the same.
    if (numberOf(row)) known.add(idOf(row))
    return !isKnown
  })
}

export interface PagerOptions<Row, Query = undefined> {
  /**
   * What the list is asked for: words, filters, a tab. It is read at each `reload` and holds for all further pages, whatever
   * the user types meanwhile. When a reload fails, the list goes on with the query whose rows are on the screen, and a ref
   * gets it back, so that the choice that failed can be tapped again.
   */
  query?: Ref<Query> | (() => Query)
  /** The same for marks of tabs and filters that aren't one ref. */
  restore?: (shown: Query) => void
  /** The rows of another query go at once. Otherwise they stay until its answer has come. */
  empties?: boolean
  /** Takes the user to the first row of a new query. Without it that is the top of the page. */
  toStart?: () => void
  grows?: boolean
  /** From how many rows on an answer lets the next page be asked for; without it only a full one does. */
  enough?: number
  /** What is shown until the first answer. */
  held?: Row[]
  /** Whether the user has removed or hidden a row elsewhere: the list then leaves it out. */
  isGone?: (row: Row) => boolean
  /** A page that lies over the list can take a row out of it, as by 取消关注. */
  losesAbove?: boolean
}

/**
 * A list that grows page by page. It asks for the next page near the end of the screen, and only after a full one.
 * With `grows: false` it stays at its first page. Each reload outdates the answers that are still on their way, so rows of
 * an old filter never come late. After another user has signed in it asks anew by itself.
 *
 * Pages are counted from the top of the server's list: when a row leaves it, one slides from each page to the one before, and
 * the next page would begin too far down. So the list counts what its page changes in `pageList` or takes out of it, and
 * misses none, whether such rows stay on the screen or not.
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
  /** How many rows may have left the server's list since it was answered. */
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
  /** The query of the rows on the screen. */
  const shown = shallowRef(held.length > 0 ? toValue(asked) : undefined)
  const { page: shell } = usePage()
  let run = 0
  let query = undefined as Query
  /** The last page asked for, and whether its rows follow those that are here. After a failure it is asked for again. */
  let page = 1
  let isNext = false
  /** The user has tapped a tab or filter, perhaps the chosen one once more: they want to see the first row. */
  let isAnew = false
  /**
   * The last row of a page that has brought known rows only. New rows above have pushed them there, so the next page follows at
   * once. But when that one ends alike, the server answers the same for each page, and has no more.
   */
  let lastStale: string | undefined
  /** Where the list stood when it was last answered. */
  let settled = { state: state.value, page }

  /** All at once: who comes back to a long list doesn't wait for one page after the other. */
  async function loadPages(first: number, last: number): Promise<Outcome<{ found: Row[]; isFull: boolean }>> {
    const wanted = Array.from({ length: last - first + 1 }, (_, index) => first + index)
    const found: Row[] = []
    /** Of many answers one gets lost easily: it is asked for once more, before all of them count for nothing. */
    async function loadPage(next: number) {
      const answer = await load({ page: next, limit }, query)
      const isLost = !answer.ok && answer.why === 'no-answer'
      return isLost && wanted.length > 1 ? load({ page: next, limit }, query) : answer
    }
    for (const answer of await Promise.all(wanted.map(loadPage))) {
      if (!answer.ok) return answer
      const part = rowsIn(answer.data)
      found.push(...unknownOf(found, part))
      // Meanwhile the list may have become shorter.
      if (part.length < enough) return { ok: true, data: { found, isFull: false } }
    }
    return { ok: true, data: { found, isFull: true } }
  }

  function fail(why: 'refused' | 'signed-out' | 'no-answer') {
    isAnew = false
    state.value = why === 'signed-out' ? 'signed-out' : 'failed'
    if (why === 'signed-out') {
      isAsking(false)
      // The choice holds for whoever signs in now.
      if (query !== shown.value) rows.value = []
    }
    if (isNext || pageList.value.length === 0) return
    // The rows on the screen are still those of before, and the foot of the list may be far away.
    if (why === 'no-answer') msg(BAD_LINE)
    if (!asked || why === 'signed-out') return
    query = shown.value as Query
    if (settled.state !== 'idle') ({ state: state.value, page } = settled)
    if (isRef(asked)) asked.value = query
    restore?.(query)
  }

  /** Whether the rows have come, and are now what the list shows. */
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
    // An answer may be older than what the user has done meanwhile.
    if (pageList.value !== before) return follows ? askNext() : ask(first, last)
    const { found, isFull } = answer.data
    const news = follows ? unknownOf(before, found) : found
    const stale = news.length > 0 ? undefined : idOf(found.at(-1))
    const hasMore = isFull && (!stale || stale !== lastStale)
    lastStale = stale
    left -= leftBefore
    show(follows ? [...before, ...news] : found, hasMore)
    return stale && hasMore ? askNext() : true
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
   * The rows of the next page may have slid to pages before it: these are asked for once more. Whatever has left since the last
   * page was asked for may have done so before the server answered that: then a row has slid to the one before, too.
   */
  function askNext() {
    const next = settled.page + 1
    const gone = left + rows.value.length - pageList.value.length
    const slid = gone && Math.ceil(gone / limit) + 1
    return ask(Math.max(1, next - slid), next, true)
  }

  /** Asks for the next page, or once more for what has failed. */
  function more() {
    if (state.value === 'failed' && !isNext) void ask(1, page)
    else if (state.value === 'more' || state.value === 'failed') void askNext()
  }
  /** The user has come to the end of the page while rows were on their way. */
  let isAwaited = false
  /** A full page of rows may not fill a large screen, nor do those that are left of it, and no scrolling asks for more then. */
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
    // A page that lay over the list may have taken a row out of it, as by 取消关注.
    if (losesAbove) onShow(() => settled.state !== 'idle' && left++)
  }

  function reload(): Promise<boolean> {
    if (asked) query = toValue(asked)
    if (empties && query !== shown.value) rows.value = []
    return ask(1, 1)
  }
  /** Another tab or filter, or the same anew, where the `query` is a ref. */
  function choose(next: Query): Promise<boolean> {
    if (isRef(asked)) asked.value = next
    isAnew = true
    return reload()
  }
  /** All rows anew, as many as there are, so that who comes back to the list finds their place. */
  const refresh = () => (state.value === 'idle' ? reload() : ask(1, page))
  const isAsking = forEachViewer(refresh)

  /** Takes out rows that the server no longer has. */
  function remove(isUnwanted: (row: Row) => boolean) {
    const others = pageList.value.filter((row) => !isUnwanted(row))
    if (others.length < pageList.value.length) pageList.value = others
  }

  return {
    pageList,
    state,
    shown,
    isEmpty: computed(() => pageList.value.length === 0),
    /** From page 1; the rows of the same query stay until the answer replaces them. */
    reload,
    choose,
    refresh,
    more,
    remove,
  }
}

export type Pager<Row> = ReturnType<typeof usePager<Row>>
