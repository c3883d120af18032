import { computed, nextTick, ref, shallowRef } from 'vue'
import type { Outcome } from './http'
import { onReachBottom } from './lifecycle'
import { msg } from './notices'
import { usePage } from './pages'

/** Where a list stands: nothing asked yet, an answer under way, more to come, all there, the last request failed. */
export type PagerState = 'idle' | 'loading' | 'more' | 'end' | 'failed'
export interface PageForm {
  page: number
  limit: number
}

const idOf = (row: unknown) => (typeof row === 'object' && row !== null && 'id' in row ? row.id : row)

/** The rows of a further page, without those that have slid there since the page before was answered. */
function unknownOf<Row>(rows: Row[], found: Row[]): Row[] {
  const known = new Set(rows.map(idOf))
  return found.filter((row) => !known.has(idOf(row)))
}

interface Options<Row> {
  grows?: boolean
  /** What is shown until the first answer. */
  held?: Row[]
}

/**
 * A list that grows page by page. It asks for the next page near the end of the screen, and only after a full one.
 * With `grows: false` it stays at its first page. Each reload outdates the answers that are still on their way, so rows of an old filter never come late.
 */
export function usePager<Row>(
  limit: number,
  load: (form: PageForm) => Promise<Outcome<Row[]>>,
  { grows = true, held = [] }: Options<Row> = {},
) {
  const pageList = shallowRef<Row[]>(held)
  const state = ref<PagerState>('idle')
  const { page: shell } = usePage()
  /** The pages asked for last, from `first` to `page`; after a failure they are asked for again. */
  let first = 1
  let page = 1
  let run = 0

  async function loadPages(mine: number): Promise<Outcome<{ rows: Row[]; isFull: boolean }>> {
    const rows: Row[] = []
    let isFull = true
    for (let next = first; next <= page && isFull; next++) {
      const answer = await load({ page: next, limit })
      if (!answer.ok) return answer
      if (mine !== run) break
      rows.push(...unknownOf(rows, answer.data))
      isFull = answer.data.length >= limit
    }
    return { ok: true, data: { rows, isFull } }
  }

  async function ask(from: number, to = from) {
    const mine = ++run
    first = from
    page = to
    state.value = 'loading'
    const answer = await loadPages(mine)
    if (mine !== run) return
    if (!answer.ok) {
      state.value = 'failed'
      // The rows on the screen are still those of before, and the foot of the list may be far away.
      if (from === 1 && pageList.value.length > 0 && answer.why === 'no-answer') msg('网络异常，请稍后重试')
      return
    }
    const { rows, isFull } = answer.data
    pageList.value = from === 1 ? rows : [...pageList.value, ...unknownOf(pageList.value, rows)]
    state.value = isFull ? 'more' : 'end'
    if (!grows) return
    await nextTick()
    // A full page of rows may not fill a large screen, and then nothing could be scrolled.
    const { scrollHeight = 0, clientHeight = 0 } = shell.box ?? {}
    if (clientHeight > 0 && scrollHeight <= clientHeight) more()
  }
  /** Asks for the next page, or once more for what has failed. */
  function more() {
    if (state.value === 'more') void ask(page + 1)
    else if (state.value === 'failed') void ask(first, page)
  }
  if (grows) onReachBottom(() => state.value === 'more' && more())

  return {
    pageList,
    state,
    isEmpty: computed(() => pageList.value.length === 0),
    /** From page 1; the rows stay until the answer replaces them. */
    reload: () => ask(1),
    /** All rows anew, as many as there are, so that who comes back to the list finds their place. */
    refresh: () => ask(1, page),
    more,
  }
}

export type Pager<Row> = ReturnType<typeof usePager<Row>>
