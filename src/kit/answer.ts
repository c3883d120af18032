import { computed, reactive, ref, shallowRef } from 'vue'
import { settle, type Outcome } from './http'
import { forEachViewer } from './viewer'

/**
 * Why there is no data: the server refused the request, returned nothing, requires a signed-in user, or didn't respond.
 */
export type Missing = 'refused' | 'none' | 'signed-out' | 'no-answer'

/** The server omits empty lists, so a default value is required when the response is a list. */
type None<Answer> = Answer extends readonly unknown[] ? [none: Answer] : [none?: Answer]

/**
 * Loads one resource, as often as the page needs it. Handles the cases in which a page would show wrong data: a
 * response never replaces that of a later request, a failed request keeps the previous data, and the resource is loaded
 * again after another user has signed in. `none` is the value for a response without data.
 */
export function useAnswer<Answer>(ask: () => Promise<Outcome<Answer>>, ...[none]: None<Answer>) {
  const data = shallowRef<Answer>()
  const missing = ref<Missing>()
  const isKnown = ref(false)
  let asked = 0
  let kept = 0
  const isAsking = forEachViewer(load)

  /** Resolves to true if the response has arrived and its data is what the page now shows. */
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
    /** State while there is no data to show; undefined as soon as there is. */
    waiting: computed(() => (data.value !== undefined ? undefined : missing.value ? 'failed' : 'loading')),
    /** Why the last request returned no data. */
    missing,
    /**
     * True after the first successful response, even one without data. For pages on which "nothing yet" is a valid
     * result.
     */
    isKnown,
    load,
  })
}

export type Answered<Answer> = ReturnType<typeof useAnswer<Answer>>
