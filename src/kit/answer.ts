import { computed, reactive, ref, shallowRef } from 'vue'
import { settle, type Outcome } from './http'
import { reloadOnUserChange } from './viewer'

/**
 * Why there is no data: the server refused the request, returned nothing, requires a signed-in user, or didn't respond.
 */
export type Missing = 'refused' | 'none' | 'signed-out' | 'no-answer'

/** The server omits empty lists, so a default value is required when the response is a list. */
type EmptyValue<Answer> = Answer extends readonly unknown[] ? [emptyValue: Answer] : [emptyValue?: Answer]

/**
 * Loads one resource, as often as the page needs it. Handles the cases in which a page would show wrong data: a
 * response never replaces that of a later request, a failed request keeps the previous data, and the resource is loaded
 * again after another user has signed in. `emptyValue` is the value for a response without data.
 */
export function useAnswer<Answer>(sendRequest: () => Promise<Outcome<Answer>>, ...[emptyValue]: EmptyValue<Answer>) {
  const data = shallowRef<Answer>()
  const missing = ref<Missing>()
  const isKnown = ref(false)
  let lastRequest = 0
  let lastAnswered = 0
  const rememberViewer = reloadOnUserChange(load)

  /** Resolves to true if the response has arrived and its data is what the page now shows. */
  async function load(): Promise<boolean> {
    const requestNumber = ++lastRequest
    rememberViewer()
    missing.value = undefined
    const answer = await settle(sendRequest)
    if (!answer.ok && answer.why === 'signed-out') rememberViewer(false)
    if (requestNumber < lastAnswered) return false
    const value = answer.ok ? (answer.data ?? emptyValue) : undefined
    if (answer.ok) {
      lastAnswered = requestNumber
      data.value = value
      isKnown.value = true
    }
    if (value !== undefined) return true
    if (requestNumber === lastRequest) missing.value = answer.ok ? 'none' : answer.why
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
