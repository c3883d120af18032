import { computed, reactive, watch } from 'vue'
import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import type { Endpoint, UntypedFields } from '@/types/endpoint'

/**
 * Charge that the server calculates for the buyer's choices, such as the freight. Requested again when they change.
 * `getFields` returns the request fields for the choices, or undefined if nothing is charged. `emptyCharge` replaces a
 * response without data.
 */
export function useCharge<Charge>(
  path: Endpoint<Charge>,
  getFields: () => UntypedFields | undefined,
  emptyCharge?: Charge,
) {
  const currentFields = computed(() => JSON.stringify(getFields()))
  const chargeResource = useResource(async () => {
    const requestedFields = currentFields.value
    const response = await call('GET', path, getFields())
    if (!response.ok) return response
    const charge = response.data ?? emptyCharge
    return { ok: true, data: charge && { requestedFields, charge } }
  })
  let pendingLoad: { requestedFields: string; promise: Promise<boolean> } | undefined

  /** Returns whether the charge is known afterwards. Identical requests in flight are shared. */
  async function load(): Promise<boolean> {
    if (!getFields()) return true
    if (pendingLoad?.requestedFields !== currentFields.value)
      pendingLoad = { requestedFields: currentFields.value, promise: chargeResource.load() }
    const joinedLoad = pendingLoad
    const isKnown = await joinedLoad.promise
    if (pendingLoad === joinedLoad) pendingLoad = undefined
    return isKnown
  }
  watch(currentFields, load)
  /** Undefined after the buyer has changed a choice, until the response for the new choices arrives. */
  const data = computed(() =>
    chargeResource.data?.requestedFields === currentFields.value ? chargeResource.data?.charge : undefined,
  )

  return reactive({
    data,
    /** Also true if nothing is charged. */
    isChargeKnown: computed(() => !getFields() || data.value !== undefined),
    failureReason: computed(() => (getFields() ? chargeResource.failureReason : undefined)),
    load,
    ensureLoaded: async () => data.value !== undefined || load(),
  })
}
