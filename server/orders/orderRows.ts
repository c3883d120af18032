import { hasLeft, isInAfterSales, stateName } from '../../src/orders/orderPhases'
import { OrderType } from '../../src/types/cart'
import { AppraisalType } from '../../src/types/checkout'
import { DELIVERED, type Order, type OrderProduct, OrderState, OWN_COURIER, ShipmentState } from '../../src/types/order'
import type { SoldParcel } from '../../src/types/sales'
import { DeliveryMode } from '../../src/types/shop'
import type { Asked } from '../answer'
import { yuan } from '../shop/prices'
import { total } from '../shop/products'
import { presale, shortTerms, specifications } from '../shop/productRows'
import { supplierOf } from '../shop/suppliers'
import type { Row } from '../table'
import { timeText } from '../time'
import type { OrderedLine, ShopOrder } from './orders'
import { canBeGivenBack } from './orderState'
import type { Parcel } from './parcels'
import { isHeldBack } from './refunds'
import { refundRow } from './refundRows'
import { shipmentRow } from './shipmentRows'
import { appraisalStep, courierOf } from './tracking'
import { freePieces, remaining } from './whatIsLeft'

const timeOf = (time?: Date) => time && timeText(time)

function productOf({ world }: Asked, order: ShopOrder, line: OrderedLine): OrderProduct {
  const { id, goods, values, price, quantity, result } = line
  const free = freePieces(order).filter(({ lineId }) => lineId === id)
  return {
    id: goods.id,
    title: goods.title,
    pic: goods.pic,
    salePrice: yuan(price),
    integral: goods.integral,
    quantity,
    refundStock: order.parcels.length > 0 ? quantity - total(free.map((it) => it.quantity)) : 0,
    propertiesList: specifications({ values }),
    estimatedDeliveryTime: presale(goods).estimatedDeliveryTime,
    appraisalDeliverExtend: result,
    productToLibrary: shortTerms(goods),
    supplierName: supplierOf(world.accounts, goods.supplierId).name,
  }
}

/** Order fields that are also part of parcel rows. */
function summary({ orderType, createDate, payTime, code, isAppraisal, amounts }: ShopOrder) {
  const { post, appraisalPost, discount, points, defects, authenticity } = amounts
  const has = (fee: number, other: number) => (isAppraisal && isAppraisal !== other ? yuan(fee) : null)
  return {
    code,
    orderType: orderType as OrderType,
    createDate: timeText(createDate),
    payTime: timeOf(payTime),
    expressFee: yuan(post + appraisalPost),
    discountMoney: orderType === OrderType.points ? points : yuan(discount),
    isAppraisal: isAppraisal as Order['isAppraisal'],
    defectsAndVersionsMoney: has(defects, AppraisalType.authenticity),
    authenticityMoney: has(authenticity, AppraisalType.defects),
  }
}

export const parcelRow = (asked: Asked, order: Row<ShopOrder>, parcel: Parcel): SoldParcel => ({
  ...shipmentRow(asked, order, parcel),
  ...summary(order),
  isOperate: parcel.appraisal === 'reported' ? 1 : 0,
  deliverState: parcel.appraisal && appraisalStep(parcel),
  orderMoney: yuan(order.amounts.goods),
})

const { toShip, prescriptionFailed } = OrderState

/**
 * Returns the name of the state, or a more specific text while the order waits for its buying team, an appraisal or its
 * remaining parcels.
 */
function stateText(order: ShopOrder): string {
  const { state, refunds } = order
  if (state === toShip && order.halt) return '待成团'
  const going = remaining(order).filter(({ id }) => !isHeldBack(refunds, id))
  const has = (step: Parcel['appraisal']) => going.some(({ appraisal }) => appraisal === step)
  if (state === toShip && has('reported')) return '鉴定完成，待确认'
  if (state === toShip && has('underWay')) return '鉴定中'
  const isPartOnItsWay = state === toShip && remaining(order).some(({ shippedAt }) => shippedAt)
  return isPartOnItsWay ? '部分发货' : stateName(state)
}

/**
 * Parcels that determine the order's progress: those with goods left after refunds, or all if everything was refunded.
 */
function counted(order: ShopOrder): Parcel[] {
  const left = remaining(order)
  return left.length > 0 ? left : order.parcels
}

/** Time when the last parcel was shipped or handed over; undefined until all have been. */
function deliverTime(parcels: Parcel[]): string | undefined {
  const times = parcels.flatMap(({ shippedAt }) => shippedAt ?? [])
  return times.length > 0 && times.length === parcels.length
    ? timeText(new Date(Math.max(...times.map(Number))))
    : undefined
}

function deliveryOf(order: Row<ShopOrder>) {
  const { mode, state } = order
  const parcels = counted(order)
  const isSent = (hasLeft(state) || isInAfterSales(state)) && parcels.some(({ shippedAt }) => shippedAt)
  if (!isSent || mode === DeliveryMode.pickup) return {}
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

export function orderRow(asked: Asked, order: Row<ShopOrder>): Order {
  const { amounts, lines, parcels, refunds, state, merchantId, shopId } = order
  const { stores } = asked.world
  const [store, shop] = [stores.byId(merchantId), stores.byId(shopId ?? 0)]
  return {
    ...summary(order),
    id: order.id,
    state,
    stateName: stateText(order),
    mode: order.mode,
    deliverTime: deliverTime(counted(order)),
    isOtc: lines.find(({ goods }) => goods.isOtc)?.goods.isOtc,
    isReminder: state === toShip && !order.halt && !order.isReminded && !order.isAppraisal ? 1 : 0,
    invoiceState: Number(order.invoice?.state ?? 0),
    isEvaluate: order.isEvaluated ? 1 : 0,
    isRefundStock: canBeGivenBack(order) ? 1 : 0,
    groupId: order.orderType === OrderType.team ? order.partyId : undefined,
    merchantId,
    note: order.note,
    recordLibraryId: order.recordLibraryId,
    orderDrugUser:
      state === prescriptionFailed ? { reasons: order.reasons ?? '所填症状与药品不符，请补充后重新提交' } : undefined,
    count: total(lines.map(({ quantity }) => quantity)),
    money: yuan(amounts.goods),
    appraisalFee: yuan(amounts.defects + amounts.authenticity),
    appraisalPostMoney: yuan(amounts.appraisalPost),
    balancePayMoney: yuan(amounts.wallet),
    offlinePaymentMoney: yuan(amounts.offline),
    payMoney: yuan(amounts.due),
    difference: yuan(amounts.discount),
    integral: amounts.points,
    shopName: shop?.title,
    merchantName: store?.title ?? '',
    shopAddress: shop?.address,
    merchantPhone: (shop ?? store)?.phone,
    address: order.address,
    name: order.name,
    phone: order.phone,
    ...deliveryOf(order),
    deliverId: counted(order).length === 1 ? counted(order)[0]!.id : undefined,
    products: lines.map((line) => productOf(asked, order, line)),
    deliverList: parcels.map((parcel) => shipmentRow(asked, order, parcel)),
    orderRefundList: refunds.map((refund) => refundRow(order, refund)).reverse(),
    refundFalseRes: refunds.at(-1)?.whyNot,
    isSellerEvaluation: order.isBuyerRated ? 1 : 0,
  }
}
