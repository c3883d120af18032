import type { Query } from '@/kit/pages'
import { APPRAISAL_GENRE, type ShipmentLine } from '@/types/order'
import type { SoldParcel } from '@/types/sales'

/**
 * Returns the route and query of the page where the seller ships a parcel. A parcel with several units first opens the
 * page for splitting it, unless the goods are appraised.
 */
export function shipPage({ id, orderId, genre, isAppraisal, extendDTOList = [] }: SoldParcel): [string, Query] {
  const isForAppraisal = Number(genre) === APPRAISAL_GENRE
  const unitsInLine = (line: ShipmentLine) => (isForAppraisal ? line.quantity : line.deliverQuantity)
  const unitCount = extendDTOList.reduce((sum, line) => sum + unitsInLine(line), 0)
  const canBeSplit = !(isAppraisal > 0) && unitCount > 1
  return canBeSplit
    ? ['merchant/expressList/index', { id: orderId, genre }]
    : ['supplier/ship/index', { deliverId: id, orderId, genre }]
}
