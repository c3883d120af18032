import { OrderType } from '../../src/types/cart'
import { DELIVERED, type Order, type OrderProduct, OrderState, OWN_COURIER, type Shipment, type ShipmentLine, ShipmentState } from '../../src/types/order'
import type { OrderRefund } from '../../src/types/refund'
import { DeliveryMode, NO_SPECIFICATIONS } from '../../src/types/shop'
import type { Asked } from '../answer'
import { supplierOf } from '../data/suppliers'
import { timeText } from '../data/time'
import type { OrderedLine, Parcel, Refund, ShopOrder } from '../state/orders'
import { yuan } from '../state/prices'
import type { Row } from '../state/table'
import { presale, shortTerms, specifications } from './productRows'
import { courierOf, trackOf } from './tracking'

const stateNames: Record<number, string> = {
  1: '待付款',
  2: '待商家确认',
  3: '待发货',
  4: '待自提',
  5: '待收货',
  6: '已收货',
  7: '已完成',
  8: '已取消',
  9: '交易关闭',
  20: '待开处方',
  22: '开方失败',
  25: '处方审核中',
  26: '处方复审中',
  27: '审方失败',
  30: '售后待审核',
  32: '售后审核未通过',
  35: '待退回商品',
  36: '商品退回中',
  40: '待退款',
  42: '退款失败',
  43: '已退款',
  49: '售后已取消',
}
export const stateName = (order: Pick<ShopOrder, 'state' | 'stateName'>) => order.stateName ?? stateNames[order.state] ?? ''
const timeOf = (time?: Date) => time && timeText(time)

function productOf({ world }: Asked, { goods, values, price, quantity, result }: OrderedLine): OrderProduct {
  return {
    id: goods.id,
    title: goods.title,
    pic: goods.pic,
    salePrice: yuan(price),
    integral: goods.integral,
    quantity,
    propertiesList: specifications({ values }),
    estimatedDeliveryTime: presale(goods).estimatedDeliveryTime,
    appraisalDeliverExtend: result,
    productToLibrary: shortTerms(goods),
    supplierName: supplierOf(world.accounts, goods.supplierId).name,
  }
}

function shipmentLine(line: OrderedLine, index: number, order: Row<ShopOrder>, parcel: Parcel): ShipmentLine {
  const { goods, skuId, values, price, quantity, result } = line
  const specsList = specifications({ values })
  return {
    productId: goods.id,
    productName: goods.title,
    pic: goods.pic,
    money: yuan(price),
    salePrice: yuan(price),
    integral: goods.integral,
    quantity,
    deliverQuantity: quantity,
    shouldQuantity: quantity,
    refundStock: 0,
    skuId,
    orderProductId: order.id * 100 + index,
    deliverId: parcel.id,
    isOtc: goods.isOtc,
    specsList,
    specs: values.length > 0 ? JSON.stringify(specsList) : NO_SPECIFICATIONS,
    estimatedDeliveryTime: presale(goods).estimatedDeliveryTime,
    appraisalDeliverExtend: result,
    outcomeName: result?.outcomeName,
    flawOutcomeName: result?.flawOutcomeName,
    productToLibrary: shortTerms(goods),
    refundOrderList: [],
    isJs: goods.deliverWay?.includes(DeliveryMode.sameCity),
  }
}

/** What an order says of itself in every list. */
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
    defectsAndVersionsMoney: has(defects, 2),
    authenticityMoney: has(authenticity, 1),
  }
}

export function shipmentRow(asked: Asked, order: Row<ShopOrder>, parcel: Parcel): Shipment {
  const { context, ftime } = trackOf(order, parcel)[0] ?? {}
  return {
    id: parcel.id,
    orderId: order.id,
    state: parcel.state,
    mode: order.mode,
    pic: parcel.shippedAt && ['crate', 'record'].map((kind) => `/pictures/goods/${kind}-${parcel.id}.svg`).join(','),
    supplierName: supplierOf(asked.world.accounts, parcel.supplierId).name,
    isRefundStock: 1,
    extendDTOList: order.lines.flatMap((line, index) =>
      line.goods.supplierId === parcel.supplierId ? shipmentLine(line, index, order, parcel) : [],
    ),
    ...courierOf(order, parcel),
    logistics: JSON.stringify({ context, time: ftime }),
  }
}

/** A parcel that waits for the buyer's word on its appraisal, with the order around it. */
export const appraisalRow = (asked: Asked, order: Row<ShopOrder>): Shipment => ({
  ...shipmentRow(asked, order, order.parcels[0]!),
  ...summary(order),
  genre: 1,
  isOperate: order.isOperate ? 1 : 0,
  orderMoney: yuan(order.amounts.goods),
})

export function refundRow({ world }: Asked, { id, orderId, refundType, refundState, createDate }: Row<Refund>): OrderRefund {
  const { lines, amounts } = world.orders.get(orderId)
  return {
    id,
    orderId,
    refundType,
    refundState,
    stateName: stateNames[refundState] ?? '',
    refundMoney: yuan(amounts.due + amounts.wallet),
    createDate: timeText(createDate),
    listRefundProduct: lines.map(({ goods, values, price, quantity }) => ({
      productId: goods.id,
      productName: goods.title,
      pic: goods.pic,
      history: JSON.stringify({ pic: goods.pic }),
      specs: values.length > 0 ? JSON.stringify(specifications({ values })) : NO_SPECIFICATIONS,
      payMoney: yuan(price),
      refundStock: quantity,
    })),
  }
}

const { toShip, completed, shipped } = OrderState

function deliveryOf(order: Row<ShopOrder>) {
  const { mode, state, parcels } = order
  const isOnItsWay = mode !== DeliveryMode.pickup && state >= shipped && parcels.some(({ shippedAt }) => shippedAt)
  if (!isOnItsWay) return {}
  const isOwnCourier = mode === DeliveryMode.sameCity
  return {
    deliverMode: isOwnCourier ? OWN_COURIER : courierOf(order, parcels[0]!).express,
    deliverState: parcels.every((it) => it.state === ShipmentState.completed) ? DELIVERED : '运输中',
    ...(isOwnCourier && { deliveryUserName: '林师傅', deliveryUserPhone: '021-0000-0101' }),
  }
}

export function orderRow(asked: Asked, order: Row<ShopOrder>): Order {
  const { amounts, lines, parcels, state, merchantId, shopId } = order
  const { stores } = asked.world
  const [store, shop] = [stores.byId(merchantId), stores.byId(shopId ?? 0)]
  const isPaid = state > 1 && state < 8
  return {
    ...summary(order),
    id: order.id,
    state,
    stateName: stateName(order),
    mode: order.mode,
    deliverTime: timeOf(order.deliverTime),
    isOtc: lines.find(({ goods }) => goods.isOtc)?.goods.isOtc,
    isReminder: state === toShip && !order.isReminded && !order.isAppraisal ? 1 : 0,
    invoiceState: 0,
    isEvaluate: order.isEvaluated ? 1 : 0,
    isRefundStock: isPaid ? 1 : 0,
    merchantId,
    note: order.note,
    money: yuan(amounts.goods),
    appraisalFee: yuan(amounts.defects + amounts.authenticity),
    appraisalPostMoney: yuan(amounts.appraisalPost),
    balancePayMoney: yuan(amounts.wallet),
    offlinePaymentMoney: yuan(amounts.offline),
    payMoney: yuan(amounts.due),
    shopName: shop?.title,
    merchantName: store?.title ?? '',
    shopAddress: shop?.address,
    merchantPhone: (shop ?? store)?.phone,
    address: order.address,
    name: order.name,
    phone: order.phone,
    ...deliveryOf(order),
    deliverId: parcels.length === 1 ? parcels[0]!.id : undefined,
    products: lines.map((line) => productOf(asked, line)),
    deliverList: parcels.map((parcel) => shipmentRow(asked, order, parcel)),
    orderRefundList: asked.world.refunds.all().filter(({ orderId }) => orderId === order.id).reverse().map((it) => refundRow(asked, it)),
    isSellerEvaluation: state === completed ? 1 : 0,
  }
}
