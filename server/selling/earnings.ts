/** Sellers' earnings from their orders, and the coupons that waive platform fees. */
import { waivedFee, type WaivableFee } from '../../src/selling/exemptions'
import { EarningsStatus } from '../../src/types/earnings'
import { ShipmentState } from '../../src/types/order'
import { RefundState, RefundType } from '../../src/types/refund'
import { soldOrders } from '../orders/orderViews'
import { ApiError } from '../apiError'
import { totalPrice } from '../orders/amounts'
import type { ShopOrder } from '../orders/orders'
import type { Parcel } from '../orders/parcels'
import { isRefunded } from '../orders/refunds'
import { linesAfterRefunds, remainingParcels } from '../orders/remainingGoods'
import { total } from '../shop/products'
import type { Row } from '../table'
import type { Account } from '../users/accounts'
import type { World } from '../world'

const SERVICE_CHARGE_RATE = 0.05
/** Days from shipping until the payment provider pays the seller. */
const SETTLEMENT_DAYS = 20
const DAY_MS = 86_400_000

/** What a seller earns from one order. Amounts are in cents. */
export interface SellerEarning {
  order: Row<ShopOrder>
  /** One of `EarningsStatus`. */
  status: number
  /** Platform fees, which the seller pays, and `postMoney`, which the seller receives from the buyer for shipping. */
  fees: Record<WaivableFee | 'appraisalPostMoney' | 'postMoney', number>
  /** Total of the fees that the seller's coupons waive. */
  waivedFees: number
  /** Price and shipping minus the fees that no coupon waives. Refunds aren't deducted yet. */
  grossEarnings: number
  /** Part of `grossEarnings` that the seller loses because of refunds. */
  refundDeduction: number
}

/** For an appraisal, the seller pays the same fees as the buyer. */
const feesOf = ({ amounts }: ShopOrder): SellerEarning['fees'] => ({
  serviceCharge: Math.round(amounts.goodsTotal * SERVICE_CHARGE_RATE),
  authenticityMoney: amounts.authenticityCheckFee,
  defectsAndVersionsMoney: amounts.defectCheckFee,
  appraisalPostMoney: amounts.appraisalPostage,
  postMoney: amounts.postage,
})

/**
 * Full price of the refunded goods, plus refunded price differences. The buyer's coupon isn't deducted, because the
 * platform pays for it.
 */
function refundedAmount(order: ShopOrder): number {
  const differences = order.refunds.filter((it) => isRefunded(it) && it.type === RefundType.difference)
  return totalPrice(order.lines) - totalPrice(linesAfterRefunds(order)) + total(differences.map(({ money }) => money))
}

function earningOf(world: World, order: Row<ShopOrder>): SellerEarning {
  const fees = feesOf(order)
  const usedCoupons = world.sellerCoupons.all().filter(({ orderId }) => orderId === order.id)
  const waivedFeeNames = new Set(
    usedCoupons.flatMap(({ waivedFeeCodes }) => waivedFeeCodes.map((value) => waivedFee({ value }))),
  )
  const waivedFees = total([...waivedFeeNames].map((fee) => fees[fee]))
  const { postMoney, ...charges } = fees
  const grossEarnings = order.amounts.goodsTotal + postMoney - total(Object.values(charges)) + waivedFees
  // For refunded goods, the platform also returns its service charge, unless a coupon has waived it.
  const refundedChargeRate = waivedFeeNames.has('serviceCharge') ? 0 : SERVICE_CHARGE_RATE
  const lostEarnings = Math.round(refundedAmount(order) * (1 - refundedChargeRate))
  const lastShippedAt = Math.max(...order.parcels.map((it) => Number(it.shippedAt ?? 0)))
  const isSettled = Date.now() - lastShippedAt > SETTLEMENT_DAYS * DAY_MS
  const status = isSettled ? EarningsStatus.settled : EarningsStatus.unsettled
  return { order, status, fees, waivedFees, grossEarnings, refundDeduction: Math.min(grossEarnings, lostEarnings) }
}

const hasArrived = ({ state }: Parcel) => state === ShipmentState.completed
/** Earnings from the seller's completed orders, newest first. Refunded parcels needn't have arrived. */
export const earningsOf = (world: World, seller: Account): SellerEarning[] =>
  soldOrders(world, seller)
    .filter((order) => order.parcels.some(hasArrived) && remainingParcels(order).every(hasArrived))
    .map((order) => earningOf(world, order))

/** An order that is refunded as a whole has the state of its refund, and earns nothing. */
export const netEarnings = ({ grossEarnings, refundDeduction, order }: SellerEarning) =>
  order.state === RefundState.refunded ? 0 : grossEarnings - refundDeduction

/**
 * Whether the seller can use coupons for an order: only once, before the earnings are settled, and if there are any.
 */
export const canUseCoupons = (world: World, seller: Account, orderId: number) =>
  earningsOf(world, seller).some(
    (it) =>
      it.order.id === orderId && it.status === EarningsStatus.unsettled && it.waivedFees === 0 && netEarnings(it) > 0,
  )

export const unusedCoupons = ({ sellerCoupons }: World, { id }: Account) =>
  sellerCoupons.all().filter(({ userId, orderId }) => userId === id && orderId === undefined)

/** Uses coupons for an order. Each coupon must waive a fee that the order has and that no other coupon waives. */
export function redeemCoupons(world: World, seller: Account, orderId: number, couponIds: number[]) {
  if (!canUseCoupons(world, seller, orderId)) throw new ApiError('该订单已结算或已使用免除券')
  const ownCoupons = unusedCoupons(world, seller)
  const chosenCoupons = couponIds.map((id) => ownCoupons.find((it) => it.id === id))
  const { fees } = earningsOf(world, seller).find((it) => it.order.id === orderId)!
  const waivedFeeNames = chosenCoupons.flatMap((it) => it?.waivedFeeCodes.map((value) => waivedFee({ value })) ?? [])
  if (chosenCoupons.includes(undefined) || new Set(couponIds).size < couponIds.length)
    throw new ApiError('免除券不存在或已使用')
  if (new Set(waivedFeeNames).size < waivedFeeNames.length) throw new ApiError('同类型券一次只可使用一张')
  if (chosenCoupons.some((it) => !it!.waivedFeeCodes.some((value) => fees[waivedFee({ value })] > 0)))
    throw new ApiError('无此手续费可免除')
  for (const id of couponIds) world.sellerCoupons.put(id, { ...world.sellerCoupons.get(id), orderId })
}
