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

/**
 * A list that grows page by page. It asks for the next page near the end of the screen, and only after a full one.
 * With `grows: false` it stays at its first page. Each reload outdates the answers that are still on their way, so rows of an old filter never come late.
 */
export function usePager<Row>(limit: number, load: (form: PageForm) => Promise<Outcome<Row[]>>, { grows = true } = {}) {
  const pageList = shallowRef<Row[]>([])
  const state = ref<PagerState>('idle')
  const { page: shell } = usePage()
  /** The page asked for last; after a failure it is asked for again. */
  let page = 1
  let run = 0

  async function ask(next: number) {
    const mine = ++run
    page = next
    state.value = 'loading'
    const answer = await load({ page, limit })
    if (mine !== run) return
    if (!answer.ok) {
      state.value = 'failed'
      // The rows on the screen are still those of before, and the foot of the list may be far away.
      if (page === 1 && pageList.value.length > 0 && answer.why === 'no-answer') msg('网络异常，请稍后重试')
      return
    }
    pageList.value = next === 1 ? answer.data : [...pageList.value, ...answer.data]
    state.value = answer.data.length >= limit ? 'more' : 'end'
    if (!grows) return
    await nextTick()
    // A full page of rows may not fill a large screen, and then nothing could be scrolled.
    const { scrollHeight = 0, clientHeight = 0 } = shell.box ?? {}
    if (clientHeight > 0 && scrollHeight <= clientHeight) more()
  }
  /** Asks for the next page, or once more for the one that failed. */
  function more() {
    if (state.value === 'more') void ask(page + 1)
    else if (state.value === 'failed') void ask(page)
  }
  if (grows) onReachBottom(() => state.value === 'more' && more())

  return {
    pageList,
    state,
    isEmpty: computed(() => pageList.value.length === 0),
    /** From page 1; the rows stay until the answer replaces them. */
    reload: () => ask(1),
    more,
  }
}

export type Pager<Row> = ReturnType<typeof usePager<Row>>
