import { getStorage } from '@/kit/storage'
import { OrderType } from '@/types/cart'
import type { OrderRequest } from '@/types/checkout'
import { DeliveryMode } from '@/types/shop'
import { formatCents } from '@/utils/money'
import { orderReferrer } from '@/utils/share'
import { storeIds } from '@/utils/storeIds'
import { isIdCard, isLegalName, isMobile } from '@/utils/texts'
import { submittedOrderType } from './purchase'
import type { Checkout } from './useCheckout'

/** Order request that may still lack the store or the address. */
export type Draft = Omit<OrderRequest, 'merchantId' | 'addressId'> & Partial<OrderRequest>

/** Order types whose price depends on a team or bargain, identified by `aprId`. */
const TYPES_WITH_APR_ID: number[] = [OrderType.team, OrderType.bargain]

function balanceFields({ balances, summary }: Checkout): Partial<OrderRequest> {
  const amount = formatCents(summary.balancePayment)
  if (balances.payingBalance === 'wallet') return { balancePayMoney: amount }
  return balances.payingBalance === 'offline' ? { offlinePaymentMoney: amount } : {}
}

function appraisalFields({ appraisal, appraisalFees }: Checkout): Partial<OrderRequest> {
  if (!appraisal.isAppraisal) return {}
  const { authenticityMoney, defectsAndVersionsMoney } = appraisalFees.data ?? {}
  return { isAppraisal: appraisal.isAppraisal, authenticityMoney, defectsAndVersionsMoney }
}

export function buildDraft(checkout: Checkout): Draft {
  const { query, pageList, purchase, delivery, buyer, coupons, feeCouponIds, summary, isPointsOrder } = checkout
  const { mode, isPickup, merchant, address } = delivery
  return {
    ids: pageList.map(({ id }) => id).join(),
    mode,
    orderType: submittedOrderType(purchase.orderType, mode),
    node: buyer.note,
    phone: buyer.phone,
    userName: purchase.isOverseas ? buyer.hwgName : buyer.realName,
    version: '2',
    scene: getStorage('scene'),
    ...balanceFields(checkout),
    ...storeIds(merchant),
    integral: isPointsOrder ? summary.points : undefined,
    activityId: query.activityId,
    is_oct: purchase.hasPrescription ? 1 : undefined,
    jsonDate: mode === DeliveryMode.sameCity ? delivery.sendTimes : undefined,
    idcard: purchase.isOverseas ? buyer.cardNo : undefined,
    aprId: TYPES_WITH_APR_ID.includes(purchase.orderType) ? query.aprId : undefined,
    pid: orderReferrer(),
    ...appraisalFields(checkout),
    couponIds: [...(coupons.coupon && summary.discount !== undefined ? [coupons.coupon.id] : []), ...feeCouponIds],
    // For pickup, the server expects the ID of the store here.
    addressId: isPickup ? merchant?.id : address?.id,
  }
}

export const isComplete = (draft: Draft): draft is OrderRequest =>
  draft.merchantId !== undefined && draft.addressId !== undefined

function pickupProblem({ merchantId, userName, phone }: Draft): string | undefined {
  if (!merchantId) return '请选择提货门店'
  if (!userName || !phone) return '请填写提货人和提货电话'
  if (!isMobile(phone)) return '请填写正确的手机号码！'
  return /^[\u4E00-\u9FA5A-Za-z\d]{1,20}$/.test(userName) ? undefined : '请输入正确提货人姓名'
}

function customsProblem({ userName, idcard }: Draft): string | undefined {
  if (!userName) return '请填写购买人'
  if (!isLegalName(userName)) return '请输入正确真实姓名（至少2位汉字）'
  if (!idcard) return '请填写身份证号码'
  return isIdCard(idcard) ? undefined : '请输入正确的身份证'
}

/** Returns the message for the first problem that the buyer has to fix. `pointsBalance` is undefined while unknown. */
export function findOrderProblem(
  draft: Draft,
  { isOverseas, pointsBalance = Infinity }: { isOverseas: boolean; pointsBalance?: number },
): string | undefined {
  if ((draft.integral ?? 0) > pointsBalance) return `您的积分余额为${pointsBalance}，不足以购买该产品`
  if (draft.mode === DeliveryMode.pickup) return pickupProblem(draft)
  if (!draft.merchantId) return '请选择发货门店'
  if (!draft.addressId) return '请选择收货地址'
  return isOverseas ? customsProblem(draft) : undefined
}
