import { expect, test } from 'vitest'
import { AppraisalType } from '@/types/checkout'
import { AUTHENTICITY_FEE_RULE, CouponType, type Coupon, type CouponHolder } from '@/types/coupon'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { openForm } from '../../../../tests/support/form'

const ROUTE = 'product/coupon/coupon'
const coupon = (id: number, title: string, fields: Partial<Coupon> = {}): Coupon => ({
  id,
  couponType: CouponType.reduction,
  couponAmount: 20,
  couponFull: 300,
  couponTitle: title,
  couponBrief: `说明${title}`,
  isUse: true,
  ...fields,
})
const feeCoupon = (id: number, title: string, ...rules: string[]) =>
  coupon(id, title, { couponType: CouponType.feeExemption, ruleList: rules.map((value) => ({ value })) })
const checkoutForm = (fields: Partial<CouponHolder>): CouponHolder => ({
  couponList: [],
  couponIndex: -1,
  couponListFee: [],
  couponFeeId: [],
  ...fields,
})

test("writes the index of the chosen coupon to the checkout; coupons that don't apply to the order can't be chosen", async () => {
  const { form, openPicker, tapRow, isFormActive } = await openForm(
    checkoutForm({ couponList: [coupon(5, '甲', { isUse: false }), coupon(9, '乙')] }),
  )
  await openPicker(ROUTE, { isChoose: true })
  await tapRow('甲')
  expect(isFormActive()).toBe(false)
  await tapRow('乙')
  expect([isFormActive(), form.couponIndex]).toEqual([true, 1])
  await openPicker(ROUTE, { isChoose: true })
  await tapRow('不使用优惠券')
  expect([isFormActive(), form.couponIndex]).toEqual([true, -1])
})

test('allows one coupon for each appraisal fee, and only for fees that are charged', async () => {
  const defectsFeeRule = 'defects'
  const couponListFee = [
    feeCoupon(1, '真伪', AUTHENTICITY_FEE_RULE),
    feeCoupon(2, '瑕疵', defectsFeeRule),
    feeCoupon(3, '瑕疵二', defectsFeeRule),
  ]
  const { form, openPicker, tapRow, app } = await openForm(checkoutForm({ couponListFee }))
  await openPicker(ROUTE, { isChoose: true, isFee: true, isAppraisal: AppraisalType.defects })
  await tapRow('真伪')
  expect(app.text()).toContain('无此手续费可免除')
  await tapRow('瑕疵')
  await tapRow('瑕疵二')
  expect(app.text()).toContain('同类型券一次只可使用一张')
  await tapRow('确定使用')
  expect(form.couponFeeId.map(({ id }) => id)).toEqual([2])
})

test('claiming a coupon requires signing in, and is possible until the limit is reached', async () => {
  const server = connect()
  const { press, readText, app } = await openAppWith(server, ROUTE)
  await press('立即领取')
  expect(readText()).toContain('手机验证登录')
  app.unmount()

  const newUser = '13911112222'
  signInUser(newUser)
  const signedInPage = await openAppWith(server, ROUTE)
  const fullyClaimedCount = () =>
    signedInPage.app.findAll('.page:not(.covered) .ticket button').filter((it) => it.text() === '已领取').length
  expect(fullyClaimedCount()).toBe(0)
  // The first coupon can be claimed twice.
  await signedInPage.press('立即领取')
  await signedInPage.press('立即领取')
  expect(fullyClaimedCount()).toBe(1)
})
