import { computed, reactive, ref, shallowRef } from 'vue'
import { runRequest, type Outcome } from './http'
import { reloadOnUserChange } from './userData'

/**
 * Why there is no data. `refused`: the server rejected the request. `none`: the response was successful, but empty.
 * `no-response`: also after a server error (5xx).
 */
export type FailureReason = 'refused' | 'none' | 'signed-out' | 'no-response'
/** For an outcome without data. */
export const failureReasonOf = (outcome: Outcome<unknown>): FailureReason => (outcome.ok ? 'none' : outcome.reason)

/** Required for lists, because the server sends no data instead of an empty list. */
type EmptyValue<Data> = Data extends readonly unknown[] ? [emptyValue: Data] : [emptyValue?: Data]

/**
 * Loads the data of a page or component; `load` also reloads it. A failed request keeps the previous data, and a late
 * response never replaces that of a later request. Reloads when the user has signed in or out.
 *
 * `emptyValue` is used if a successful response contains no data.
 */
export function useResource<Data>(sendRequest: () => Promise<Outcome<Data>>, ...[emptyValue]: EmptyValue<Data>) {
  const data = shallowRef<Data>()
  const failureReason = ref<FailureReason>()
  const hasLoaded = ref(false)
  let lastRequestNumber = 0
  let appliedRequestNumber = 0
  const { rememberUser, forgetUser } = reloadOnUserChange(load)

  /** Resolves to true if the response of this request, or `emptyValue`, is now in `data`. */
  async function load(): Promise<boolean> {
    const requestNumber = ++lastRequestNumber
    rememberUser()
    failureReason.value = undefined
    const outcome = await runRequest(sendRequest)
    if (!outcome.ok && outcome.reason === 'signed-out') forgetUser()
    if (requestNumber < appliedRequestNumber) return false
    const value = outcome.ok ? (outcome.data ?? emptyValue) : undefined
    if (outcome.ok) {
      appliedRequestNumber = requestNumber
      data.value = value
      hasLoaded.value = true
    }
    if (value !== undefined) return true
    if (requestNumber === lastRequestNumber) failureReason.value = failureReasonOf(outcome)
    return false
  }

  const loadState = computed(() => {
    if (data.value !== undefined) return undefined
    return failureReason.value ? 'failed' : 'loading'
  })
  return reactive({
    data,
    /** Undefined while there is data to show, even if it is being reloaded. */
    loadState,
    failureReason,
    /** True after a successful response, even an empty one. For data that may not exist yet, e.g. an application. */
    hasLoaded,
    load,
  })
}

export type Resource<Data> = ReturnType<typeof useResource<Data>>
