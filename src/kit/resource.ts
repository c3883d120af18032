import { computed, reactive, ref, shallowRef } from 'vue'
import { runRequest, type Outcome } from './http'
import { reloadOnUserChange } from './userData'

/**
 * Why there is no data. `refused`: the server returned an error. `none`: the request succeeded, but the response
 * contains no data. `no-response`: the outcome is unknown.
 */
export type FailureReason = 'refused' | 'none' | 'signed-out' | 'no-response'

/** The server omits empty lists, so a default value is required when the response is a list. */
type EmptyValue<Data> = Data extends readonly unknown[] ? [emptyValue: Data] : [emptyValue?: Data]

/**
 * Holds the latest response of a request; `load` sends the request again. Prevents wrong data: a response never
 * replaces that of a later request, a failed request keeps the previous data, and the data is reloaded when the
 * signed-in user changes. `emptyValue` is the value for a response without data.
 */
export function useResource<Data>(sendRequest: () => Promise<Outcome<Data>>, ...[emptyValue]: EmptyValue<Data>) {
  const data = shallowRef<Data>()
  const failureReason = ref<FailureReason>()
  const hasLoaded = ref(false)
  let lastRequest = 0
  let lastAppliedRequest = 0
  const { rememberUser, forgetUser } = reloadOnUserChange(load)

  /** Resolves to true if `data` now holds the data of this response, or `emptyValue` if it had none. */
  async function load(): Promise<boolean> {
    const requestNumber = ++lastRequest
    rememberUser()
    failureReason.value = undefined
    const outcome = await runRequest(sendRequest)
    if (!outcome.ok && outcome.reason === 'signed-out') forgetUser()
    if (requestNumber < lastAppliedRequest) return false
    const value = outcome.ok ? (outcome.data ?? emptyValue) : undefined
    if (outcome.ok) {
      lastAppliedRequest = requestNumber
      data.value = value
      hasLoaded.value = true
    }
    if (value !== undefined) return true
    if (requestNumber === lastRequest) failureReason.value = outcome.ok ? 'none' : outcome.reason
    return false
  }

  return reactive({
    data,
    /** Undefined as soon as there is data to show, also while it is loaded again. */
    loadState: computed(() => (data.value !== undefined ? undefined : failureReason.value ? 'failed' : 'loading')),
    /** Why the last request returned no data. */
    failureReason,
    /**
     * True after the first successful response, even one without data. For pages that treat missing data as a valid
     * result, e.g. an application that hasn't been submitted yet.
     */
    hasLoaded,
    load,
  })
}

export type Resource<Data> = ReturnType<typeof useResource<Data>>
