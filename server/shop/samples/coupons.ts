import { CouponType, AUTHENTICITY_FEE_RULE } from '../../../src/types/coupon'
import { dateInDays } from '../../time'
import type { Coupons, CouponDefinition } from '../coupons'

const { reduction, voucher, general, feeExemption } = CouponType
const inThirtyDays = `${dateInDays(30)} 23:59:59`

type CouponFields = Partial<CouponDefinition>
const defineCoupon = (
  id: number,
  couponType: number,
  couponAmount: number,
  couponFull: number,
  couponTitle: string,
  fields?: CouponFields,
): CouponDefinition => ({
  id,
  couponType,
  couponAmount,
  couponFull,
  couponTitle,
  couponBrief: couponFull ? `满${couponFull}元可用` : '无门槛',
  couponEnd: inThirtyDays,
  userReceive: 1,
  ...fields,
})

export const couponDefinitions: CouponDefinition[] = [
  defineCoupon(1, reduction, 20, 300, '全场商品', { userReceive: 2 }),
  defineCoupon(2, reduction, 50, 600, '黑胶、CD与磁带', { restriction: 'records' }),
  defineCoupon(3, general, 10, 0, '新人首单'),
  defineCoupon(4, voucher, 15.5, 100, '音乐周边', { restriction: 'others', userReceive: 3 }),
  defineCoupon(5, feeExemption, 0, 0, '真伪鉴定费免除', {
    couponBrief: '免除一单真伪鉴定费',
    ruleList: [{ value: AUTHENTICITY_FEE_RULE }],
  }),
  defineCoupon(6, feeExemption, 0, 0, '瑕疵鉴定费免除', {
    couponBrief: '免除一单瑕疵鉴定费',
    ruleList: [{ value: 'identify_defects' }],
  }),
  defineCoupon(7, voucher, 30, 200, '潮汐邮局', { useActionsList: [{ id: 1, name: '潮汐邮局' }] }),
  defineCoupon(8, reduction, 200, 2000, '音响器材与唱片箱', { restriction: 'others', couponEnd: undefined }),
  defineCoupon(9, general, 8, 50, '周末闪促', { couponEnd: `${dateInDays(2)} 23:59:59`, userReceive: -1 }),
  defineCoupon(10, reduction, 30, 400, '独立厂牌周', { restriction: 'records' }),
  defineCoupon(11, reduction, 12, 150, '满减小券', { userReceive: 5 }),
  defineCoupon(12, voucher, 5, 0, '运费补贴'),
  defineCoupon(14, feeExemption, 0, 0, '代购手续费免除', {
    couponBrief: '免除一次代购手续费',
    restriction: 'purchaseFee',
  }),
  // Expired yesterday, so it can't be claimed or used.
  defineCoupon(13, reduction, 100, 500, '唱片节纪念', { couponEnd: `${dateInDays(-1)} 23:59:59` }),
]
const EXPIRED_COUPON_ID = 13
const PURCHASE_FEE_COUPON_ID = 14

/** Gives the sample user coupons of all types, one of them expired and two used. */
export function addSampleCoupons(coupons: Coupons, userId: number) {
  coupons.give(userId, PURCHASE_FEE_COUPON_ID)
  for (const id of [8, 6, 5, 4, 2, 3, 1]) coupons.claim(userId, id)
  coupons.give(userId, EXPIRED_COUPON_ID)
  for (const id of [11, 9]) {
    coupons.claim(userId, id)
    coupons.setUsed(coupons.unusedOf(userId)[0]!.id, true)
  }
}
