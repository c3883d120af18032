import { call } from '@/kit/http'
import { holds } from '@/sending/sendForm'
import type { Id } from '@/types/account'
import { order_appraisal_deliver, parcel_detail } from '@/types/endpoints'

interface Parcel {
  /** Absent where the order isn't in parcels yet. */
  id?: Id
  isForAppraisal: boolean
  /** What its state says; nothing when nobody knows. */
  hasLeft: boolean | undefined
}

/**
 * Tells `sendForm` whether a parcel is on its way by now, and with the number that was typed: a colleague may have sent it
 * with another one. Where there is no number, as with the store's own courier, its state decides.
 */
export const sentAs = (expressNo: string | undefined, findParcel: () => Promise<Parcel | undefined>) => ({
  async find(): Promise<string | boolean | undefined> {
    const parcel = await findParcel()
    if (!parcel) return undefined
    const { id, isForAppraisal, hasLeft } = parcel
    if (!id) return hasLeft
    const way = await call('GET', isForAppraisal ? order_appraisal_deliver : parcel_detail, { id })
    if (!way.ok && way.why === 'no-answer') return undefined
    return (way.ok && way.data?.expressNo) || hasLeft
  },
  isSame: (number: string | true) => number === true || holds(number, expressNo),
})
