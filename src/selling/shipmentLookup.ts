import { call } from '@/kit/http'
import { containsValues } from '@/sending/sendForm'
import type { Id } from '@/types/account'
import { order_appraisal_deliver, parcel_detail } from '@/types/endpoints'

interface Parcel {
  /** Absent if the order isn't divided into parcels yet. */
  id?: Id
  isForAppraisal: boolean
  /** Whether the parcel has been shipped, according to its state; undefined if unknown. */
  hasShipped: boolean | undefined
}

/**
 * Lets `sendForm` check whether a parcel has been shipped with the tracking number that the user typed: a colleague may
 * have shipped it with a different one. Without a tracking number, as for the store's own courier, the parcel's state
 * decides.
 */
export const shipmentLookup = (expressNo: string | undefined, findParcel: () => Promise<Parcel | undefined>) => ({
  async findOnServer(): Promise<string | boolean | undefined> {
    const parcel = await findParcel()
    if (!parcel) return undefined
    const { id, isForAppraisal, hasShipped } = parcel
    if (!id) return hasShipped
    const tracking = await call('GET', isForAppraisal ? order_appraisal_deliver : parcel_detail, { id })
    if (!tracking.ok && tracking.reason === 'no-response') return undefined
    return (tracking.ok && tracking.data?.expressNo) || hasShipped
  },
  matchesDraft: (number: string | true) => number === true || containsValues(number, expressNo),
})
