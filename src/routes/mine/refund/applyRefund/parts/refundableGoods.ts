/** Determines which products of an order can still be refunded, and how much the buyer gets back for them. */
import { hasEndedWithoutRefund } from '@/orders/orderPhases'
import { refundStateOf } from '@/orders/refundCases'
import { totalPrice, calculateRefund } from '@/orders/calculateRefund'
import { ShipmentState, type Order, type Shipment, type ShipmentLine } from '@/types/order'
import { RefundState, RefundType, type OrderRefund, type RefundParcel } from '@/types/refund'
import { DeliveryMode } from '@/types/shop'
import { toCents, sumInCents, formatCents } from '@/utils/money'

export interface RefundableLine {
  /** Stays the same when the order is reloaded. */
  key: string
  parcel: Shipment
  line: ShipmentLine
  /** Number of items that can still be refunded. */
  limit: number
}
export interface SelectedLine extends RefundableLine {
  refundQuantity: number
}

const keyOf = (parcel: Shipment, { orderProductId }: ShipmentLine) => `${parcel.id} ${orderProductId}`

export const refundableLines = ({ deliverList = [] }: Order): RefundableLine[] =>
  deliverList
    .filter(({ isRefundStock }) => isRefundStock === 1)
    .flatMap((parcel) =>
      (parcel.extendDTOList ?? []).map((line) => ({
        key: keyOf(parcel, line),
        parcel,
        line,
        limit: line.shouldQuantity - (line.refundStock ?? 0),
      })),
    )
    .filter(({ limit }) => limit > 0)

/**
 * Returns how many items of each order line have been added to after-sales requests since `before` was loaded, by
 * `RefundableLine.key`. Leaves out lines without new requests.
 */
export function countNewlyRequested(before: Order, current: Order): Map<string, number> {
  const requestedQuantities = ({ deliverList = [] }: Order) =>
    deliverList.flatMap((parcel) =>
      (parcel.extendDTOList ?? []).map((line) => [keyOf(parcel, line), line.refundStock ?? 0] as const),
    )
  const earlierQuantities = new Map(requestedQuantities(before))
  const increases = requestedQuantities(current).map(
    ([key, quantity]) => [key, quantity - (earlierQuantities.get(key) ?? 0)] as const,
  )
  return new Map(increases.filter(([, increase]) => increase > 0))
}

export const selectAllLines = (order: Order): SelectedLine[] =>
  refundableLines(order).map((it) => ({ ...it, refundQuantity: it.limit }))

const toPricedQuantities = (lines: SelectedLine[]) =>
  lines.map(({ line, refundQuantity }) => ({ price: toCents(line.money), quantity: refundQuantity }))

/** Whether the goods have left the store. Goods for pickup wait in the store while their state is `onItsWay`. */
const hasShipped = ({ state, mode }: Shipment) =>
  state > (mode === DeliveryMode.pickup ? ShipmentState.onItsWay : ShipmentState.notShipped)

/** Whether goods are waiting for their refund. Refunds of a price difference don't concern any goods. */
const isAwaitingGoodsRefund = (refund: OrderRefund) =>
  refundStateOf(refund) !== RefundState.refunded && refund.refundType !== RefundType.difference

/** Returns the refund in cents for the selected lines or, without `selectedLines`, for the whole order. */
export function refundInCents(order: Order, selectedLines?: SelectedLine[]): number {
  const { money, difference, payMoney, balancePayMoney, offlinePaymentMoney, deliverList = [] } = order
  const activeRequests = (order.orderRefundList ?? []).filter((it) => !hasEndedWithoutRefund(refundStateOf(it)))
  const earlierRefunds = sumInCents(...activeRequests.map((it) => it.refundMoney))
  const orderPayment = {
    paidTotal: sumInCents(payMoney, balancePayMoney, offlinePaymentMoney),
    paidForGoods: toCents(money) - toCents(difference),
    earlierRefunds,
    earlierGoodsRefunds: earlierRefunds - sumInCents(...activeRequests.map((it) => it.refundExpressFee)),
    refundableGoods: toPricedQuantities(selectAllLines(order)),
    hasPendingRequest: activeRequests.some(isAwaitingGoodsRefund),
    hasShipped: deliverList.some(hasShipped),
  }
  const isWholeOrder = !selectedLines
  return calculateRefund(orderPayment, toPricedQuantities(selectedLines ?? selectAllLines(order)), isWholeOrder).money
}

export const refundedPoints = (selectedLines: SelectedLine[]) =>
  selectedLines.reduce((total, { line, refundQuantity }) => total + (line.integral ?? 0) * refundQuantity, 0)

/** Groups the selected lines by parcel, as the server expects them. */
export function refundParcels(selectedLines: SelectedLine[]): RefundParcel[] {
  const parcelIds = [...new Set(selectedLines.map(({ parcel }) => parcel.id))]
  return parcelIds.map((deliverId) => {
    const parcelLines = selectedLines.filter(({ parcel }) => parcel.id === deliverId)
    return {
      refundMoney: formatCents(totalPrice(toPricedQuantities(parcelLines))),
      deliverId,
      refundProductList: parcelLines.map(({ line, refundQuantity }) => ({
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
