import { computed, reactive, watch } from 'vue'
import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import type { Endpoint, UntypedFields } from '@/types/endpoint'

/**
 * What the server charges for the current choices, requested again whenever they change. A response is used only for
 * the choices that it was requested for. If `getFields` returns undefined, nothing is charged. `none` replaces a
 * response without data.
 */
export function useQuote<Answer>(path: Endpoint<Answer>, getFields: () => UntypedFields | undefined, none?: Answer) {
  const fieldsKey = computed(() => JSON.stringify(getFields()))
  const quote = useResource(async () => {
    const current = fieldsKey.value
    const answer = await call('GET', path, getFields())
    if (!answer.ok) return answer
    const charge = answer.data ?? none
    return { ok: true, data: charge && { fieldsKey: current, charge } }
  })
  let pending: { fieldsKey: string; promise: Promise<boolean> } | undefined

  /** Returns whether the charge is known. Identical requests in flight are shared. */
  async function load(): Promise<boolean> {
    if (!getFields()) return true
    if (pending?.fieldsKey !== fieldsKey.value) pending = { fieldsKey: fieldsKey.value, promise: quote.load() }
    const current = pending
    const isKnown = await current.promise
    if (pending === current) pending = undefined
    return isKnown
  }
  watch(fieldsKey, load)
  const data = computed(() => (quote.data && quote.data.fieldsKey === fieldsKey.value ? quote.data.charge : undefined))

  return reactive({
    data,
    /** Also true if there is nothing to charge. */
    isChargeKnown: computed(() => !getFields() || data.value !== undefined),
    failureReason: computed(() => (getFields() ? quote.failureReason : undefined)),
    load,
    /** Loads the charge unless it is already known for the current choices. */
    settle: async () => data.value !== undefined || load(),
  })
}
