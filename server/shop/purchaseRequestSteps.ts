/** Purchases on behalf: the operator buys a record for a user. The stand-in server acts as the operator. */
import { isPaid } from '../../src/orders/orderPhases'
import { OrderState } from '../../src/types/order'
import { PurchaseRequestState } from '../../src/types/purchaseRequests'
import { DeliveryMode } from '../../src/types/shop'
import { serverConfig } from '../operator/settings'
import { awaitPayment, cancelOrder } from '../orders/orderSteps'
import { ApiError } from '../apiError'
import type { Row } from '../table'
import type { Account } from '../users/accounts'
import { promotersOf } from '../wallet/commissions'
import type { World } from '../world'
import type { StoredPurchaseRequest } from './purchaseRequests'

const { sent, toPay, completed, refused, answered } = PurchaseRequestState
const OPERATOR_RESPONSE_SECONDS = 6
const MIN_FEE_CENTS = 1000
/** Percent of the price. */
const FEE_PERCENT = 8
const MINUTES_TO_PAY = 10

/** Responds for the operator after a few seconds with a service fee. To test a refusal, include 退回 in the message. */
export function scheduleOperatorResponse({ scheduler, purchaseRequests: requests }: World, id: number) {
  scheduler.later(OPERATOR_RESPONSE_SECONDS, () => {
    // The user may have deleted the request in the meantime.
    const request = requests.find(id)
    if (request?.state !== sent) return
    const { guestBook, idealPrice } = request
    const isRefused = guestBook.includes('退回')
    requests.change(id, {
      state: isRefused ? refused : answered,
      fee: Math.max(MIN_FEE_CENTS, Math.round((idealPrice * FEE_PERCENT) / 100)),
      remarks: isRefused ? '该版本近期没有货源，价格可能高于预期' : '已找到一张 NM 品相的，含国际运费',
    })
  })
}

/** Cancels the unpaid order of a request, if there is one. Throws if it has been paid. */
export function cancelUnpaidOrder(world: World, { orderId }: StoredPurchaseRequest) {
  const order = orderId ? world.orders.find(orderId) : undefined
  if (order && isPaid(order.state)) throw new ApiError('该代购已付款')
  if (order?.state === OrderState.unpaid) cancelOrder(world, order.id)
}

/** Whether nobody has to pay the service fee, even if the operator's response contained one. */
const isFeeSuspended = () => Number(serverConfig.IS_DG_COUPON_FEE) === 1

/** Creates an order for the price and the service fee. A coupon waives the fee. */
export function createPurchaseOrder(
  world: World,
  user: Account,
  request: Row<StoredPurchaseRequest>,
  coupon?: number,
): number {
  const { catalogue, coupons, orders, products, stores } = world
  if (request.state !== toPay) throw new ApiError('该代购申请当前不能付款')
  cancelUnpaidOrder(world, request)
  if (coupon) coupons.getPurchaseFeeCoupon(user.id, coupon)
  const { title, pic, url } = catalogue.getRecord(request.versionId)
  const fee = isFeeSuspended() ? 0 : (request.fee ?? 0)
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
    skus: [{ ...template.skus[0]!, price: request.idealPrice, stock: 1, reservedCount: 1, values: [] }],
    terms: {},
  })
  const [merchantId, sum] = [stores.platformDefault().id, request.idealPrice + fee]
  const discount = coupon ? fee : 0
  const otherAmounts = {
    postage: 0,
    appraisalPostage: 0,
    defectsFee: 0,
    authenticityFee: 0,
    wallet: 0,
    offline: 0,
    points: 0,
  }
  const { name, phone, address, guestBook: note, versionId } = request
  const order = orders.place({
    userId: user.id,
    name,
    phone,
    address,
    note,
    merchantId,
    mode: DeliveryMode.mail,
    orderType: 1,
    appraisalType: 0,
    couponIds: coupon ? [coupon] : [],
    promoters: promotersOf(world, user),
    blockingState: OrderState.unpaid,
    recordLibraryId: versionId,
    amounts: { ...otherAmounts, goods: sum, discount, due: sum - discount },
    createDate: new Date(),
    lines: [{ goods, skuId: goods.skus[0]!.id, values: [], price: request.idealPrice, quantity: 1 }],
  })
  if (coupon) coupons.setUsed(coupon, true)
  awaitPayment(world, order.id, MINUTES_TO_PAY)
  world.purchaseRequests.change(request.id, { orderId: order.id })
  return order.id
}

/** Updates the state of the user's requests whose orders have been paid. */
export function completePaidRequests({ purchaseRequests: requests, orders }: World, user: number) {
  for (const { id, orderId } of requests.inTab(user, toPay)) {
    const order = orders.find(orderId)
    if (order && isPaid(order.state)) requests.change(id, { state: completed })
  }
}
