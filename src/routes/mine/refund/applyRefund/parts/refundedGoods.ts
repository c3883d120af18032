/** Which goods of an order can go back, and what they bring. */
import { stateOf } from '@/orders/refundCases'
import type { Order, Shipment, ShipmentLine } from '@/types/order'
import { RefundState, RefundType, type RefundParcel } from '@/types/refund'
import { cents, sum, yuan } from '@/utils/money'

/** A line of which something can still go back. */
export interface Returnable {
  /** The same after the order was loaded anew. */
  key: string
  parcel: Shipment
  line: ShipmentLine
  /** How many at most. */
  limit: number
}
/** So many pieces of it are to go back. */
export interface Returned extends Returnable {
  refundQuantity: number
}

const leftOf = ({ shouldQuantity, refundStock = 0 }: ShipmentLine) => shouldQuantity - refundStock

export const returnableLines = ({ deliverList = [] }: Order): Returnable[] =>
  deliverList
    .filter(({ isRefundStock }) => Number(isRefundStock) === 1)
    .flatMap((parcel) =>
      (parcel.extendDTOList ?? []).map((line) => ({
        key: `${parcel.id} ${line.orderProductId}`,
        parcel,
        line,
        limit: leftOf(line),
      })),
    )
    .filter(({ limit }) => limit > 0)

const FREE_AGAIN: number[] = [RefundState.refused, RefundState.failed, RefundState.cancelled]

const costOf = (chosen: Returned[]) =>
  chosen.reduce((total, { line, refundQuantity }) => total + cents(line.money) * refundQuantity, 0)

/**
 * What goods bring, in cents: what they have cost, as long as that much of the payment is left. A coupon was given for all
 * goods together. Where too little is left, it comes off: what the buyer keeps then counts at its full price.
 */
export function worthOf(order: Order, chosen: Returned[]): number {
  const cost = costOf(chosen)
  const earlier = (order.orderRefundList ?? []).filter((it) => !FREE_AGAIN.includes(stateOf(it)))
  const differences = earlier.filter((it) => Number(it.refundType) === RefundType.difference)
  if (sum(order.difference, ...differences.map((it) => it.refundMoney)) <= 0) return cost
  const left = cents(order.money) - cents(order.difference) - sum(...earlier.map((it) => it.refundMoney))
  if (cost <= left) return cost
  const lines = (order.deliverList ?? []).flatMap(({ extendDTOList = [] }) => extendDTOList)
  const kept = lines.reduce((total, line) => total + cents(line.money) * leftOf(line), 0) - cost
  return Math.max(0, left - kept)
}

export const pointsOf = (chosen: Returned[]) =>
  chosen.reduce((total, { line, refundQuantity }) => total + (line.integral ?? 0) * refundQuantity, 0)

/** The chosen goods as the server wants them, by parcels. */
export function refundParcels(chosen: Returned[]): RefundParcel[] {
  const parcels = [...new Set(chosen.map(({ parcel }) => parcel.id))]
  return parcels.map((deliverId) => {
    const own = chosen.filter(({ parcel }) => parcel.id === deliverId)
    return {
      refundMoney: yuan(costOf(own)),
      deliverId,
      refundProductList: own.map(({ line, refundQuantity }) => ({
        id: line.productId,
        deliveryInformation: line.deliverId,
        quantity: line.shouldQuantity,
        skuId: line.skuId,
        isOtc: line.isOtc,
        pic: line.pic,
        salePrice: line.salePrice,
        orderProductId: line.orderProductId,
        actualPrice: line.money,
        refundQuantity,
        isAdd: true,
      })),
    }
  })
}
