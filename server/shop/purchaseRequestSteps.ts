/** Purchases on behalf: the operator buys a record for a user. The stand-in server acts as the operator. */
import { isPaid } from '../../src/orders/orderPhases'
import { OrderType } from '../../src/types/cart'
import { AppraisalType } from '../../src/types/checkout'
import { OrderState } from '../../src/types/order'
import { PurchaseRequestState } from '../../src/types/purchaseRequests'
import { DeliveryMode } from '../../src/types/shop'
import { serverConfig } from '../operator/settings'
import { awaitPayment, cancelOrder } from '../orders/orderSteps'
import { ApiError } from '../apiError'
import type { Row } from '../table'
import type { Account } from '../users/accounts'
import { referrersOf } from '../wallet/commissions'
import type { World } from '../world'
import type { StoredPurchaseRequest } from './purchaseRequests'

const { sent, toPay, completed, refused, answered } = PurchaseRequestState
const OPERATOR_RESPONSE_SECONDS = 6
const MIN_FEE_CENTS = 1000
/** Service fee in percent of the price that the user wants to pay. */
const FEE_PERCENT = 8
const MINUTES_TO_PAY = 10

/**
 * Replies to a purchase request on behalf of the operator after a few seconds. To test a refusal, include 退回 in the
 * user's note.
 */
export function scheduleOperatorResponse({ scheduler, purchaseRequests }: World, id: number) {
  scheduler.later(OPERATOR_RESPONSE_SECONDS, () => {
    // The user may have deleted the purchase request in the meantime.
    const purchaseRequest = purchaseRequests.find(id)
    if (purchaseRequest?.state !== sent) return
    const { guestBook, idealPrice } = purchaseRequest
    const isRefused = guestBook.includes('退回')
    purchaseRequests.change(id, {
      state: isRefused ? refused : answered,
      fee: Math.max(MIN_FEE_CENTS, Math.round((idealPrice * FEE_PERCENT) / 100)),
      remarks: isRefused ? '该版本近期没有货源，价格可能高于预期' : '已找到一张 NM 品相的，含国际运费',
    })
  })
}

/** Cancels the unpaid order of a purchase request, if there is one. Throws if the order has been paid. */
export function cancelUnpaidOrder(world: World, { orderId }: StoredPurchaseRequest) {
  const order = orderId ? world.orders.find(orderId) : undefined
  if (order && isPaid(order.state)) throw new ApiError('该代购已付款')
  if (order?.state === OrderState.unpaid) cancelOrder(world, order.id)
}

/** Whether the operator's settings currently waive the service fee for all users. */
const isFeeSuspended = () => Number(serverConfig.IS_DG_COUPON_FEE) === 1

/** Creates the order with which the user pays for a purchase request and the service fee. A coupon waives the fee. */
export function createPurchaseOrder(
  world: World,
  user: Account,
  purchaseRequest: Row<StoredPurchaseRequest>,
  couponId?: number,
): number {
  const { catalogue, coupons, orders, products, stores } = world
  if (purchaseRequest.state !== toPay) throw new ApiError('该代购申请当前不能付款')
  cancelUnpaidOrder(world, purchaseRequest)
  if (couponId) coupons.checkPurchaseFeeCoupon(user.id, couponId)
  const { title, pic, url } = catalogue.getRecord(purchaseRequest.versionId)
  const fee = isFeeSuspended() ? 0 : (purchaseRequest.fee ?? 0)
  // An order line needs a product, so add an unlisted one.
  const template = products.all()[0]!
  const goods = products.add({
    ...template,
    title,
    pic,
    images: url.split(','),
    detail: '',
    isOnSale: false,
    recordLibraryId: undefined,
    isOfficial: false,
    specificationGroups: [],
    soldCount: 0,
    skus: [{ ...template.skus[0]!, price: purchaseRequest.idealPrice, stock: 1, reservedCount: 1, values: [] }],
    terms: {},
  })
  const priceWithFee = purchaseRequest.idealPrice + fee
  const discount = couponId ? fee : 0
  const otherAmounts = {
    postage: 0,
    appraisalPostage: 0,
    defectCheckFee: 0,
    authenticityCheckFee: 0,
    wallet: 0,
    offline: 0,
    points: 0,
  }
  const { name, phone, address, guestBook: note, versionId } = purchaseRequest
  const order = orders.place({
    userId: user.id,
    name,
    phone,
    address,
    note,
    merchantId: stores.platformDefault().id,
    mode: DeliveryMode.mail,
    orderType: OrderType.ordinary,
    appraisalType: AppraisalType.none,
    couponIds: couponId ? [couponId] : [],
    referrers: referrersOf(world, user),
    blockingState: OrderState.unpaid,
    recordLibraryId: versionId,
    amounts: { ...otherAmounts, goodsTotal: priceWithFee, discount, due: priceWithFee - discount },
    createDate: new Date(),
    // `idealPrice` is the total for all copies, so the quantity is 1.
    lines: [{ goods, skuId: goods.skus[0]!.id, values: [], price: purchaseRequest.idealPrice, quantity: 1 }],
  })
  if (couponId) coupons.setUsed(couponId, true)
  awaitPayment(world, order.id, MINUTES_TO_PAY)
  world.purchaseRequests.change(purchaseRequest.id, { orderId: order.id })
  return order.id
}

export function completePaidRequests({ purchaseRequests, orders }: World, userId: number) {
  for (const { id, orderId } of purchaseRequests.inTab(userId, toPay)) {
    const order = orders.find(orderId)
    if (order && isPaid(order.state)) purchaseRequests.change(id, { state: completed })
  }
}
