/** Determines which products of an order can be refunded, with or without returning them, and the amount. */
import { hasEndedWithoutRefund } from '@/orders/orderPhases'
import { refundStateOf } from '@/orders/refundCases'
import { totalPrice, calculateRefund } from '@/orders/calculateRefund'
import { ShipmentState, type Order, type Shipment, type ShipmentLine } from '@/types/order'
import { RefundState, RefundType, type OrderRefund, type RefundParcel } from '@/types/refund'
import { DeliveryMode } from '@/types/shop'
import { toCents, sumInCents, formatCents } from '@/utils/money'

/** Order line with items that can still be refunded. */
export interface RefundableLine {
  /** Stays the same when the order is reloaded. */
  key: string
  parcel: Shipment
  line: ShipmentLine
  /** Number of items that can still be refunded. */
  limit: number
}
export interface RefundSelection extends RefundableLine {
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
/** Returns how many items have gone into after-sales between two versions of an order, by line key. */
export function newlyRequested(before: Order, current: Order): Map<string, number> {
  const requestedQuantities = ({ deliverList = [] }: Order) =>
    deliverList.flatMap((parcel) =>
      (parcel.extendDTOList ?? []).map((line) => [keyOf(parcel, line), line.refundStock ?? 0] as const),
    )
  const earlierQuantities = new Map(requestedQuantities(before))
  const increases = requestedQuantities(current).map(
    ([key, pieces]) => [key, pieces - (earlierQuantities.get(key) ?? 0)] as const,
  )
  return new Map(increases.filter(([, pieces]) => pieces > 0))
}
/** Returns all refundable lines with their full quantity. */
export const selectAll = (order: Order): RefundSelection[] =>
  refundableLines(order).map((it) => ({ ...it, refundQuantity: it.limit }))

const toPricedQuantities = (goods: RefundSelection[]) =>
  goods.map(({ line, refundQuantity }) => ({ price: toCents(line.money), quantity: refundQuantity }))

/** Whether the goods have left the store. For pickup orders, `onItsWay` means that they are waiting there. */
const hasShipped = ({ state, mode }: Shipment) =>
  state > (mode === DeliveryMode.pickup ? ShipmentState.onItsWay : ShipmentState.notShipped)

/** Whether the request is undecided and concerns goods, which will be shipped if it fails. */
const isPending = (refund: OrderRefund) =>
  refundStateOf(refund) !== RefundState.refunded && refund.refundType !== RefundType.difference

/** Returns the refund for the chosen products in cents; without `chosen`, for the whole order. */
export function refundInCents(order: Order, chosen?: RefundSelection[]): number {
  const { money, difference, payMoney, balancePayMoney, offlinePaymentMoney, deliverList = [] } = order
  const activeRequests = (order.orderRefundList ?? []).filter((it) => !hasEndedWithoutRefund(refundStateOf(it)))
  const earlierRefunds = sumInCents(...activeRequests.map((it) => it.refundMoney))
  const orderPayment = {
    paidTotal: sumInCents(payMoney, balancePayMoney, offlinePaymentMoney),
    paidForGoods: toCents(money) - toCents(difference),
    earlierRefunds,
    earlierGoodsRefunds: earlierRefunds - sumInCents(...activeRequests.map((it) => it.refundExpressFee)),
    refundableGoods: toPricedQuantities(selectAll(order)),
    hasPendingRequest: activeRequests.some(isPending),
    hasShipped: deliverList.some(hasShipped),
  }
  return calculateRefund(orderPayment, toPricedQuantities(chosen ?? selectAll(order)), !chosen).money
}

export const refundedPoints = (chosen: RefundSelection[]) =>
  chosen.reduce((total, { line, refundQuantity }) => total + (line.integral ?? 0) * refundQuantity, 0)

/** Groups the chosen products by parcel, as the server expects them. */
export function refundParcels(chosen: RefundSelection[]): RefundParcel[] {
  const parcelIds = [...new Set(chosen.map(({ parcel }) => parcel.id))]
  return parcelIds.map((deliverId) => {
    const parcelLines = chosen.filter(({ parcel }) => parcel.id === deliverId)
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
