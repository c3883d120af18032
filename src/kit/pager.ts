import { computed, nextTick, ref, shallowRef } from 'vue'
import { settle, type Outcome } from './http'
import { onReachBottom } from './lifecycle'
import { msg } from './notices'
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

const idOf = (row: unknown) => (typeof row === 'object' && row !== null && 'id' in row ? row.id : row)

/** The rows of a further page, without those that have slid there since the page before was answered. */
function unknownOf<Row>(rows: Row[], found: Row[]): Row[] {
  const known = new Set(rows.map(idOf))
  return found.filter((row) => !known.has(idOf(row)))
}

interface Options<Row, Query> {
  /**
   * What the list is asked for: words, filters, a tab. It is read at each `reload` and holds for all further pages, whatever
   * the user types meanwhile. When a reload fails, the list goes on with the query whose rows are on the screen.
   */
  query?: () => Query
  /** Puts the marks of tabs and filters back to the rows on the screen, so that the choice that failed can be tapped again. */
  restore?: (shown: Query) => void
  /** Takes the user to the first row of a new query. Without it that is the top of the page. */
  toStart?: () => void
  grows?: boolean
  /** From how many rows on an answer lets the next page be asked for; without it only a full one does. */
  enough?: number
  /** What is shown until the first answer. */
  held?: Row[]
  /** Whether a row has gone by what the user did elsewhere. */
  isGone?: (row: Row) => boolean
}

/**
 * A list that grows page by page. It asks for the next page near the end of the screen, and only after a full one.
 * With `grows: false` it stays at its first page. Each reload outdates the answers that are still on their way, so rows of
 * an old filter never come late. After another user has signed in it asks anew by itself.
 */
export function usePager<Row, Query = undefined>(
  limit: number,
  load: (form: PageForm, query: Query) => Promise<Outcome<Rows<Row>>>,
  {
    query: readQuery,
    restore,
    toStart,
    grows = true,
    enough = limit,
    held = [],
    isGone = () => false,
  }: Options<Row, Query> = {},
) {
  const pageList = shallowRef<Row[]>(held)
  const state = ref<PagerState>('idle')
  /** The query of the rows on the screen. */
  const shown = shallowRef<Query>()
  const { page: shell } = usePage()
  /** The pages asked for last, from `first` to `page`; after a failure they are asked for again. */
  let first = 1
  let page = 1
  let run = 0
  let query = undefined as Query
  /** Where the list stood when it was last answered. */
  let settled = { state: state.value, page }
  /** So many rows have slid from the next page to one that is here already. */
  let removed = 0

  /** All at once: who comes back to a long list doesn't wait for one page after the other. */
  async function loadPages(): Promise<Outcome<{ rows: Row[]; isFull: boolean }>> {
    const wanted = Array.from({ length: page - first + 1 }, (_, index) => first + index)
    const rows: Row[] = []
    for (const answer of await Promise.all(wanted.map((next) => load({ page: next, limit }, query)))) {
      if (!answer.ok) return answer
      const found = rowsIn(answer.data)
      rows.push(...unknownOf(rows, found))
      // Meanwhile the list may have become shorter.
      if (found.length < enough) return { ok: true, data: { rows, isFull: false } }
    }
    return { ok: true, data: { rows, isFull: true } }
  }

  function fail(why: 'refused' | 'signed-out' | 'no-answer') {
    state.value = why === 'signed-out' ? 'signed-out' : 'failed'
    if (why === 'signed-out') isAsking(false)
    if (first > 1 || pageList.value.length === 0) return
    // The rows on the screen are still those of before, and the foot of the list may be far away.
    if (why === 'no-answer') msg('网络异常，请稍后重试')
    if (!readQuery || why === 'signed-out' || settled.state === 'idle') return
    query = shown.value as Query
    ;({ state: state.value, page } = settled)
    restore?.(query)
  }

  /** Whether the rows have come, and are now what the list shows. */
  async function ask(from: number, to = from): Promise<boolean> {
    const mine = ++run
    isAsking()
    first = from
    page = to
    state.value = 'loading'
    const answer = await settle(loadPages)
    if (mine !== run) return false
    if (!answer.ok || !answer.data) {
      fail(answer.ok ? 'no-answer' : answer.why)
      return false
    }
    const { rows, isFull } = answer.data
    pageList.value = from === 1 ? rows : [...pageList.value, ...unknownOf(pageList.value, rows)]
    state.value = isFull ? 'more' : 'end'
    settled = { state: state.value, page }
    if (grows && shown.value !== undefined && shown.value !== query) {
      if (toStart) toStart()
      else if (shell.box) shell.box.scrollTop = 0
    }
    shown.value = query
    removed = 0
    if (grows) void fill()
    return true
  }

  /** A full page of rows may not fill a large screen, nor do those that are left of it: then nothing could be scrolled. */
  async function fill() {
    await nextTick()
    const { scrollHeight = 0, clientHeight = 0 } = shell.box ?? {}
    if (clientHeight > 0 && scrollHeight <= clientHeight) more()
  }

  /** Takes rows out that the server doesn't have any more. */
  function remove(isUnwanted: (row: Row) => boolean) {
    const left = pageList.value.filter((row) => !isUnwanted(row))
    if (left.length === pageList.value.length) return
    removed += pageList.value.length - left.length
    pageList.value = left
    if (grows) void fill()
  }

  /** Asks for the next page, or once more for what has failed. */
  function more() {
    if (state.value === 'failed') return void ask(first, page)
    if (state.value !== 'more') return
    remove(isGone)
    void ask(Math.max(1, page + 1 - Math.ceil(removed / limit)), page + 1)
  }
  if (grows) onReachBottom(() => state.value === 'more' && more())

  function reload(): Promise<boolean> {
    if (readQuery) query = readQuery()
    return ask(1)
  }
  /** All rows anew, as many as there are, so that who comes back to the list finds their place. */
  const refresh = () => (state.value === 'idle' ? reload() : ask(1, page))
  const isAsking = forEachViewer(refresh)

  return {
    pageList,
    state,
    shown,
    isEmpty: computed(() => pageList.value.length === 0),
    /** From page 1; the rows stay until the answer replaces them. */
    reload,
    refresh,
    more,
    remove,
  }
}

export type Pager<Row> = ReturnType<typeof usePager<Row>>
