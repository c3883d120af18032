import { call } from '@/kit/http'
import { containsValues } from '@/sending/sendForm'
import type { Id } from '@/types/account'
import { order_appraisal_deliver, parcel_detail } from '@/types/endpoints'

interface Parcel {
  /** Absent if the order isn't divided into parcels yet. */
  id?: Id
  isForAppraisal: boolean
  /** According to the parcel's state; undefined if unknown. */
  hasShipped: boolean | undefined
}

/**
 * Options with which `sendForm` checks whether a parcel has been shipped. Compares the tracking number with
 * `expressNo`, because a colleague may have shipped the parcel with another one. If the server has no tracking number
 * for a shipped parcel, as with the store's own courier, the parcel counts as shipped by this form.
 */
export const shipmentLookup = (expressNo: string | undefined, findParcel: () => Promise<Parcel | undefined>) => ({
  /** Returns the stored tracking number. Without one, returns whether the parcel has been shipped, if that is known. */
  async findOnServer(): Promise<string | boolean | undefined> {
    const parcel = await findParcel()
    if (!parcel) return undefined
    const { id, isForAppraisal, hasShipped } = parcel
    if (!id) return hasShipped
    const tracking = await call('GET', isForAppraisal ? order_appraisal_deliver : parcel_detail, { id })
    if (!tracking.ok && tracking.reason === 'no-response') return undefined
    return (tracking.ok && tracking.data?.expressNo) || hasShipped
  },
  matchesDraft: (storedNumber: string | true) => storedNumber === true || containsValues(storedNumber, expressNo),
})
