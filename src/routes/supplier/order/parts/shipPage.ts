import type { Query } from '@/kit/pages'
import { APPRAISAL_GENRE, type ShipmentLine } from '@/types/order'
import type { SoldParcel } from '@/types/sales'

/**
 * Returns the route and query for shipping a parcel. If the parcel has several pieces and isn't appraised, the seller
 * first gets the page for splitting it.
 */
export function shipPage({ id, orderId, genre, isAppraisal, extendDTOList = [] }: SoldParcel): [string, Query] {
  const quantityOf = (line: ShipmentLine) => (Number(genre) === APPRAISAL_GENRE ? line.quantity : line.deliverQuantity)
  const pieces = extendDTOList.reduce((sum, line) => sum + quantityOf(line), 0)
  const canBeSplit = !(isAppraisal > 0) && pieces > 1
  return canBeSplit
    ? ['merchant/expressList/index', { id: orderId, genre }]
    : ['supplier/ship/index', { deliverId: id, orderId, genre }]
}
