import { hasShipped, isInAfterSales, stateName } from '../../src/orders/orderPhases'
import { OrderType } from '../../src/types/cart'
import { AppraisalType } from '../../src/types/checkout'
import { DELIVERED, type Order, type OrderProduct, OrderState, OWN_COURIER, ShipmentState } from '../../src/types/order'
import type { SoldParcel } from '../../src/types/sales'
import { DeliveryMode } from '../../src/types/shop'
import type { ApiRequest } from '../endpoints'
import { toYuan } from '../shop/prices'
import { total } from '../shop/products'
import { presaleFields, shortTerms, specifications } from '../shop/productResponses'
import { supplierOf } from '../shop/suppliers'
import type { Row } from '../table'
import { timeText } from '../time'
import type { OrderedLine, ShopOrder } from './orders'
import { canRequestRefund } from './orderState'
import type { Parcel } from './parcels'
import { isBlockedByRefund } from './refunds'
import { toRefundResponse } from './refundResponses'
import { toShipmentResponse } from './shipmentResponses'
import { appraisalStep, courierOf } from './tracking'
import { refundableItems, remainingParcels } from './remainingGoods'

const optionalTimeText = (time?: Date) => time && timeText(time)

function toOrderProduct({ world }: ApiRequest, order: ShopOrder, line: OrderedLine): OrderProduct {
  const { id, goods, values, price, quantity, appraisalResult } = line
  const refundable = refundableItems(order).filter(({ lineId }) => lineId === id)
  return {
    id: goods.id,
    title: goods.title,
    pic: goods.pic,
    salePrice: toYuan(price),
    integral: goods.integral,
    quantity,
    refundStock: order.parcels.length > 0 ? quantity - total(refundable.map((it) => it.quantity)) : 0,
    propertiesList: specifications({ values }),
    estimatedDeliveryTime: presaleFields(goods).estimatedDeliveryTime,
    appraisalDeliverExtend: appraisalResult,
    productToLibrary: shortTerms(goods),
    supplierName: supplierOf(world.accounts, goods.supplierId).name,
  }
}

/** Fields that the responses for orders and for sold parcels have in common. */
function commonFields({ orderType, createDate, payTime, pickupCode, appraisalType, amounts }: ShopOrder) {
  const { postage, appraisalPostage, discount, points, defectCheckFee, authenticityCheckFee } = amounts
  // `typeWithoutCheck` is the appraisal type that doesn't include the check with this fee.
  const appraisalFee = (fee: number, typeWithoutCheck: number) =>
    appraisalType && appraisalType !== typeWithoutCheck ? toYuan(fee) : null
  return {
    code: pickupCode,
    orderType: orderType as OrderType,
    createDate: timeText(createDate),
    payTime: optionalTimeText(payTime),
    expressFee: toYuan(postage + appraisalPostage),
    // For points orders, the app expects the number of points in this field.
    discountMoney: orderType === OrderType.points ? points : toYuan(discount),
    isAppraisal: appraisalType as Order['isAppraisal'],
    defectsAndVersionsMoney: appraisalFee(defectCheckFee, AppraisalType.authenticity),
    authenticityMoney: appraisalFee(authenticityCheckFee, AppraisalType.defects),
  }
}

export const toSoldParcelResponse = (request: ApiRequest, order: Row<ShopOrder>, parcel: Parcel): SoldParcel => ({
  ...toShipmentResponse(request, order, parcel),
  ...commonFields(order),
  isOperate: parcel.appraisalState === 'reported' ? 1 : 0,
  deliverState: parcel.appraisalState && appraisalStep(parcel),
  orderMoney: toYuan(order.amounts.goodsTotal),
})

const { toShip, prescriptionFailed } = OrderState

/**
 * Returns the name of the state, or a more specific text while the order waits for its buying team, an appraisal or its
 * remaining parcels.
 */
function stateText(order: ShopOrder): string {
  const { state, refunds } = order
  if (state === toShip && order.blockingState) return '待成团'
  const activeParcels = remainingParcels(order).filter(({ id }) => !isBlockedByRefund(refunds, id))
  const hasParcelIn = (step: Parcel['appraisalState']) =>
    activeParcels.some(({ appraisalState }) => appraisalState === step)
  if (state === toShip && hasParcelIn('reported')) return '鉴定完成，待确认'
  if (state === toShip && hasParcelIn('underWay')) return '鉴定中'
  const isPartlyShipped = state === toShip && remainingParcels(order).some(({ shippedAt }) => shippedAt)
  return isPartlyShipped ? '部分发货' : stateName(state)
}

/**
 * Parcels that determine the order's progress: those with goods left after refunds, or all if everything was refunded.
 */
function relevantParcels(order: ShopOrder): Parcel[] {
  const remaining = remainingParcels(order)
  return remaining.length > 0 ? remaining : order.parcels
}

/** Time when the last parcel was shipped or handed over; undefined until all parcels have been. */
function deliverTime(parcels: Parcel[]): string | undefined {
  const times = parcels.flatMap(({ shippedAt }) => shippedAt ?? [])
  return times.length > 0 && times.length === parcels.length
    ? timeText(new Date(Math.max(...times.map(Number))))
    : undefined
}

/** Courier and progress of the delivery; empty for pickup, and until something has been shipped. */
function deliveryFields(order: Row<ShopOrder>) {
  const { mode, state } = order
  const parcels = relevantParcels(order)
  const isShipped = (hasShipped(state) || isInAfterSales(state)) && parcels.some(({ shippedAt }) => shippedAt)
  if (!isShipped || mode === DeliveryMode.pickup) return {}
  const rider = parcels.find(({ carrier }) => carrier?.rider)?.carrier?.rider
  const isOwnCourier = mode === DeliveryMode.sameCity || rider
  return {
    deliverMode: isOwnCourier ? OWN_COURIER : courierOf(order, parcels[0]!).express,
    deliverState: parcels.every((it) => it.state === ShipmentState.completed) ? DELIVERED : '运输中',
    ...(isOwnCourier && {
      deliveryUserName: rider?.name ?? '林师傅',
      deliveryUserPhone: rider?.phone ?? '021-0000-0101',
    }),
  }
}

export function toOrderResponse(request: ApiRequest, order: Row<ShopOrder>): Order {
  const { amounts, lines, parcels, refunds, state, merchantId, shopId } = order
  const { stores } = request.world
  const [store, smallShop] = [stores.byId(merchantId), stores.byId(shopId ?? 0)]
  const canRemindSeller = state === toShip && !order.blockingState && !order.isReminded && !order.appraisalType
  return {
    ...commonFields(order),
    id: order.id,
    state,
    stateName: stateText(order),
    mode: order.mode,
    deliverTime: deliverTime(relevantParcels(order)),
    isOtc: lines.find(({ goods }) => goods.isOtc)?.goods.isOtc,
    isReminder: canRemindSeller ? 1 : 0,
    invoiceState: Number(order.invoice?.state ?? 0),
    isEvaluate: order.isEvaluated ? 1 : 0,
    isRefundStock: canRequestRefund(order) ? 1 : 0,
    groupId: order.orderType === OrderType.team ? order.activityRecordId : undefined,
    merchantId,
    note: order.note,
    recordLibraryId: order.recordLibraryId,
    orderDrugUser:
      state === prescriptionFailed
        ? { reasons: order.prescriptionFailureReason ?? '所填症状与药品不符，请补充后重新提交' }
        : undefined,
    count: total(lines.map(({ quantity }) => quantity)),
    money: toYuan(amounts.goodsTotal),
    appraisalFee: toYuan(amounts.defectCheckFee + amounts.authenticityCheckFee),
    appraisalPostMoney: toYuan(amounts.appraisalPostage),
    balancePayMoney: toYuan(amounts.wallet),
    offlinePaymentMoney: toYuan(amounts.offline),
    payMoney: toYuan(amounts.due),
    difference: toYuan(amounts.discount),
    integral: amounts.points,
    shopName: smallShop?.title,
    merchantName: store?.title ?? '',
    shopAddress: smallShop?.address,
    merchantPhone: (smallShop ?? store)?.phone,
    address: order.address,
    name: order.name,
    phone: order.phone,
    ...deliveryFields(order),
    deliverId: relevantParcels(order).length === 1 ? relevantParcels(order)[0]!.id : undefined,
    products: lines.map((line) => toOrderProduct(request, order, line)),
    deliverList: parcels.map((parcel) => toShipmentResponse(request, order, parcel)),
    orderRefundList: refunds.map((refund) => toRefundResponse(order, refund)).reverse(),
    refundFalseRes: refunds.at(-1)?.refusalReason,
    isSellerEvaluation: order.buyerRatedBy?.includes(request.requireUser().id) ? 1 : 0,
  }
}
