import { computed, reactive, ref, shallowRef } from 'vue'
import { settle, type Outcome } from './http'
import { forEachViewer } from './viewer'

/** Why there is nothing: the server has said no, has none, answers signed-in users only, or hasn't been heard. */
export type Missing = 'refused' | 'none' | 'signed-out' | 'no-answer'

/** A list that the server leaves out is an empty one, so whoever asks for a list says so. */
type None<Answer> = Answer extends readonly unknown[] ? [none: Answer] : [none?: Answer]

/**
 * One thing that the server knows, asked for as often as the page likes. An answer never replaces that of a later
 * question, and after a failure what was there stays. `none` stands for an answer without data.
 * After another user has signed in it is asked anew by itself.
 */
export function useAnswer<Answer>(ask: () => Promise<Outcome<Answer>>, ...[none]: None<Answer>) {
  const data = shallowRef<Answer>()
  const missing = ref<Missing>()
  const isKnown = ref(false)
  let asked = 0
  let kept = 0
  const isAsking = forEachViewer(load)

  /** Whether the answer has come, and is now what the page shows. */
  async function load(): Promise<boolean> {
    const mine = ++asked
    isAsking()
    missing.value = undefined
    const answer = await settle(ask)
    if (!answer.ok && answer.why === 'signed-out') isAsking(false)
    if (mine < kept) return false
    const found = answer.ok ? (answer.data ?? none) : undefined
    if (answer.ok) {
      kept = mine
      data.value = found
      isKnown.value = true
    }
    if (found !== undefined) return true
    if (mine === asked) missing.value = answer.ok ? 'none' : answer.why
    return false
  }

  return reactive({
    data,
    /** Why there is nothing to show yet; absent as soon as there is. */
    waiting: computed(() => (data.value !== undefined ? undefined : missing.value ? 'failed' : 'loading')),
    /** Why the last question brought nothing. */
    missing,
    /** The server has answered, if only that it has nothing: where that is a proper answer, the page can begin. */
    isKnown,
    load,
  })
}

export type Answered<Answer> = ReturnType<typeof useAnswer<Answer>>
