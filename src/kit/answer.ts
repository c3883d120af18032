import { computed, reactive, ref, shallowRef } from 'vue'
import type { Outcome } from './http'

/**
 * One thing that the server knows, asked for as often as the page likes. An answer never replaces that of a later
 * question, and after a failure what was there stays.
 */
export function useAnswer<Answer>(ask: () => Promise<Outcome<Answer>>) {
  const data = shallowRef<Answer>()
  const failed = ref(false)
  const refused = ref(false)
  let asked = 0
  let kept = 0

  /** Whether the answer has come, and is now what the page shows. */
  async function load(): Promise<boolean> {
    const mine = ++asked
    failed.value = false
    const answer = await ask()
    if (mine < kept) return false
    // For what it doesn't know (any more) the server answers nothing.
    if (!answer.ok || answer.data === null) {
      failed.value = mine === asked
      refused.value = answer.ok || answer.why === 'refused'
      return false
    }
    kept = mine
    data.value = answer.data
    return true
  }

  return reactive({
    data,
    /** Why there is nothing to show yet; absent as soon as there is. */
    waiting: computed(() => (data.value !== undefined ? undefined : failed.value ? 'failed' : 'loading')),
    /** What failed last was no accident: the server has it no more, or not for this user. */
    isRefused: refused,
    load,
  })
}

export type Answered<Answer> = ReturnType<typeof useAnswer<Answer>>
