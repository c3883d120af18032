import { computed, reactive, watch } from 'vue'
import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import type { Endpoint, UntypedFields } from '@/types/endpoint'

/**
 * What the server charges for the buyer's current choices (`getFields`), requested again whenever they change. A
 * response is used only for the choices that it was requested for. If `getFields` returns undefined, nothing is
 * charged. `emptyCharge` replaces a response without data.
 */
export function useQuote<Answer>(
  path: Endpoint<Answer>,
  getFields: () => UntypedFields | undefined,
  emptyCharge?: Answer,
) {
  const fieldsKey = computed(() => JSON.stringify(getFields()))
  const quote = useResource(async () => {
    const requestedKey = fieldsKey.value
    const response = await call('GET', path, getFields())
    if (!response.ok) return response
    const charge = response.data ?? emptyCharge
    return { ok: true, data: charge && { fieldsKey: requestedKey, charge } }
  })
  let pending: { fieldsKey: string; promise: Promise<boolean> } | undefined

  /** Returns whether the charge is known afterwards. Identical requests in flight are shared. */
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
