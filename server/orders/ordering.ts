/** Turns cart lines into an order. */
import { OrderState } from '../../src/types/order'
import { DeliveryMode, OtcFlag, Timeliness } from '../../src/types/shop'
import { activityForLine, checkLine, linePrice } from '../activities/terms'
import { ApiError } from '../apiError'
import type { PurchaseLine } from '../shop/carts'
import { type CouponDefinition, waivesFees } from '../shop/coupons'
import type { Viewer } from '../shop/prices'
import { type Goods, availableStock, total } from '../shop/products'
import type { Row } from '../table'
import {
  appraisalFees,
  shippingCosts,
  totalPrice,
  canBeAppraised,
  isFeePromotionActive,
  type PricedLine,
} from './amounts'
import { referrersOf } from '../wallet/commissions'
import { payFromBalances } from './balances'
import type { Amounts } from './orders'

/** The buyer's choices at checkout. */
export interface CheckoutChoices {
  mode: DeliveryMode
  /** One of `OrderType`. */
  orderType: number
  /** One of `AppraisalType`. */
  appraisalType: number
  couponIds: number[]
  /** Amount in cents to pay from the wallet. */
  wallet: number
  /** Amount in cents to pay from the balance that is recharged in stores. */
  offline: number
  merchantId: number
  shopId?: number
  referrerId?: number
  name: string
  phone: string
  address: string
  note: string
  /** Month, day and time range: "3-7 15:00-16:00". */
  deliveryTime?: string
}
type Buyer = Viewer & { user: NonNullable<Viewer['user']> }

export function toPricedLines(buyer: Viewer, lines: PurchaseLine[]): PricedLine[] {
  const { products } = buyer.world
  return lines.map((line) => ({
    goods: products.get(line.productId),
    quantity: line.quantity,
    price: linePrice(buyer, line),
    activityId: activityForLine(buyer.world, line)?.id,
  }))
}

const modeNames: Record<DeliveryMode, string> = {
  [DeliveryMode.pickup]: '自提',
  [DeliveryMode.mail]: '邮寄',
  [DeliveryMode.sameCity]: '同城配送',
  [DeliveryMode.ownCourier]: '自主配送',
}

/** Rejects a delivery mode that the product doesn't support. The store's own courier also covers same-city delivery. */
function checkDeliveryMode({ title, deliverWay, isOtc, isTimely }: Row<Goods>, deliveryMode: DeliveryMode) {
  const supportedModes = isOtc === OtcFlag.overseas ? [DeliveryMode.mail] : deliverWay
  const isSupported =
    !supportedModes ||
    supportedModes.includes(deliveryMode) ||
    (deliveryMode === DeliveryMode.sameCity && supportedModes.includes(DeliveryMode.ownCourier))
  // Goods that the seller ships aren't at the store.
  const cantBePickedUp = deliveryMode === DeliveryMode.pickup && isTimely === Timeliness.bySupplier
  if (!isSupported || cantBePickedUp) throw new ApiError(`${title}不支持${modeNames[deliveryMode]}`)
}

/**
 * Rejects a time slot such as "3-7 15:00-16:00" that has ended. The text has no year: a month more than half a year ago
 * means next year.
 */
function checkDeliveryTime(text = '') {
  const [month, day, , , endHour, endMinute] = text.match(/\d+/g)?.map(Number) ?? []
  if (month === undefined) return
  const now = new Date()
  const end = new Date(now.getFullYear() + (month < now.getMonth() - 5 ? 1 : 0), month - 1, day, endHour, endMinute)
  if (end <= now) throw new ApiError('所选送达时间已过，请重新选择')
}

function calculateAmounts(
  { world, user }: Buyer,
  lines: PricedLine[],
  choices: CheckoutChoices,
  coupons: CouponDefinition[],
): Amounts {
  const { appraisalType, mode, address } = choices
  const goodsTotal = totalPrice(lines)
  const shipping =
    mode === DeliveryMode.pickup ? { postage: 0, appraisalPostage: 0 } : shippingCosts(lines, address, appraisalType)
  const recordCount = total(lines.filter(canBeAppraised).map(({ quantity }) => quantity))
  // Coupons that waive fees can't be combined with the promotional fees.
  const fees = appraisalFees(recordCount, appraisalType, isFeePromotionActive() ? [] : coupons)
  const { defects: defectCheckFee, authenticity: authenticityCheckFee } = isFeePromotionActive()
    ? fees.promotional
    : fees
  const totalBeforeDiscount =
    goodsTotal + shipping.postage + shipping.appraisalPostage + defectCheckFee + authenticityCheckFee

  // At most one coupon reduces the price. The others waive fees.
  const coupon = coupons.find((it) => !waivesFees(it))
  if (coupon && totalBeforeDiscount < Number(coupon.couponFull) * 100)
    throw new ApiError(`本单未满${coupon.couponFull}元，不能使用该优惠券`)
  const discount = Math.min(totalBeforeDiscount, Math.round(Number(coupon?.couponAmount ?? 0) * 100))
  const { wallet, offline } = choices
  world.ledger.checkBalance('wallet', user.id, wallet)
  world.ledger.checkBalance('offline', user.id, offline)
  const due = totalBeforeDiscount - discount - wallet - offline
  // The total may have changed since the buyer chose how much to pay from each balance.
  if (due < 0 || wallet < 0 || offline < 0) throw new ApiError('订单金额有变化，请确认后再提交')
  const points = total(lines.map(({ goods: { integral = 0 }, quantity }) => integral * quantity))
  return {
    goodsTotal,
    ...shipping,
    defectCheckFee,
    authenticityCheckFee,
    discount,
    wallet,
    offline,
    points,
    due,
  }
}

/** Returns the order's id. All checks run first, so that a rejected order changes nothing. */
export function placeOrder(
  buyer: Buyer,
  purchaseLines: Row<PurchaseLine>[],
  choices: CheckoutChoices,
  time = new Date(),
): number {
  const { world, user } = buyer
  const { products, coupons, orders, carts, offers } = world
  if (purchaseLines.length === 0) throw new ApiError('商品已下单或已从购物车移除，请重新选择')
  const lines = toPricedLines(buyer, purchaseLines)
  for (const [index, line] of purchaseLines.entries()) {
    // The same SKU can be in several lines. Activity limits apply to the lines in the activity, the stock to all lines.
    const sameSku = purchaseLines.filter((it) => it.skuId === line.skuId)
    const sameActivity = sameSku.filter((it) => it.activityId === line.activityId)
    checkLine(world, line, total(sameActivity.map((it) => it.quantity)))
    if (total(sameSku.map((it) => it.quantity)) > availableStock(products.getSku(line.productId, line.skuId)))
      throw new ApiError(`${lines[index]!.goods.title}库存不足`)
    checkDeliveryMode(lines[index]!.goods, choices.mode)
  }
  if (choices.mode === DeliveryMode.sameCity) checkDeliveryTime(choices.deliveryTime)
  const usedCoupons = choices.couponIds.map((id) => coupons.getUsable(user.id, id, lines))
  if (usedCoupons.filter((it) => !waivesFees(it)).length > 1) throw new ApiError('每单只能使用一张优惠券')
  if (!choices.appraisalType && usedCoupons.some(waivesFees)) throw new ApiError('未选择鉴定服务，优惠券不可用')
  const amounts = calculateAmounts(buyer, lines, choices, usedCoupons)
  world.ledger.checkBalance('points', user.id, amounts.points)

  const { deliveryTime: _time, wallet: _wallet, offline: _offline, referrerId, ...orderFields } = choices
  if (referrerId) world.accounts.setReferrer(user, referrerId)
  const order = orders.place({
    ...orderFields,
    userId: user.id,
    activityRecordId: purchaseLines.find(({ aprId }) => aprId)?.aprId,
    referrers: referrersOf(world, user),
    blockingState: OrderState.unpaid,
    amounts,
    createDate: time,
    pickupCode:
      choices.mode === DeliveryMode.pickup ? String(100_000 + Math.floor(Math.random() * 900_000)) : undefined,
    lines: lines.map((line, index) => {
      const { skuId, productId } = purchaseLines[index]!
      return { ...line, skuId, values: products.getSku(productId, skuId).values }
    }),
  })
  for (const { id: lineId, productId, skuId, quantity } of purchaseLines) {
    products.reserve(productId, skuId, quantity)
    carts.remove(lineId)
  }
  // Goods bought at the price of an activity don't use up a price agreed with the seller.
  offers.markPricesUsed(
    user.id,
    purchaseLines.filter((_, index) => !lines[index]!.activityId),
    order.id,
  )
  for (const couponId of choices.couponIds) coupons.setUsed(couponId, true)
  payFromBalances(world, order)
  world.stores.setLastUsed(user.id, choices.shopId ?? choices.merchantId)
  return order.id
}
