import { AppraisalType } from '../../src/types/checkout'
import type { Coupon } from '../../src/types/coupon'
import { CouponState } from '../../src/types/coupon'
import {
  coupon_centre,
  coupon_receive,
  coupon_user,
  coupons_for_lines,
  coupons_of_product,
} from '../../src/types/endpoints'
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import { appraisalFees, shippingCosts, totalPrice, canBeAppraised, type PricedLine } from '../orders/amounts'
import { toPricedLines } from '../orders/ordering'
import { type CouponDefinition, fitsGoods, waivesFees } from './coupons'
import { total } from './products'

/**
 * Returns the total of an order of these lines with both appraisal checks and shipping to the buyer's default address.
 * Coupons that require a higher amount are shown as unusable.
 */
function highestOrderTotal({ world, user }: ApiRequest, lines: PricedLine[]): number {
  const [address] = user ? world.addresses.of(user.id) : []
  const { postage, appraisalPostage } = shippingCosts(lines, address?.address ?? '', AppraisalType.both)
  const recordCount = total(lines.filter(canBeAppraised).map(({ quantity }) => quantity))
  const { defects, authenticity } = appraisalFees(recordCount, AppraisalType.both, [])
  return totalPrice(lines) + postage + appraisalPostage + defects + authenticity
}

function toCouponResponse({ world, user }: ApiRequest, coupon: CouponDefinition): Coupon {
  const { restriction: _restriction, ...fields } = coupon
  return { ...fields, userCount: world.coupons.countClaims(user?.id, coupon) }
}

export function couponRoutes({ get, post }: Endpoints) {
  get(coupon_centre, (request) =>
    request.paginate(request.world.coupons.claimableCoupons()).map((coupon) => toCouponResponse(request, coupon)),
  )
  get(coupons_of_product, (request) => {
    const goods = request.world.products.get(request.number('productId'))
    const matchingCoupons = request.world.coupons
      .claimableCoupons()
      .filter((coupon) => !waivesFees(coupon) && fitsGoods(coupon, goods))
    return request.paginate(matchingCoupons).map((coupon) => toCouponResponse(request, coupon))
  })
  get(coupon_user, (request) => {
    const requestedState = request.number('couponState')
    const state = Object.values(CouponState).find((it) => it === requestedState) ?? CouponState.unused
    return request
      .paginate(request.world.coupons.inState(request.requireUser().id, state))
      .map(({ id, coupon }) => ({ ...toCouponResponse(request, coupon), id }))
  })
  post(coupon_receive, (request) => {
    const { id, mobile } = request.requireUser()
    if (!mobile) throw new ApiError('请先绑定手机号')
    request.world.coupons.claim(id, request.number('id'))
    return null
  })
  get(coupons_for_lines, (request) => {
    const { coupons, carts } = request.world
    const user = request.requireUser()
    const lines = toPricedLines(request, carts.findLines(user.id, request.text('ids')))
    const highestTotal = highestOrderTotal(request, lines)
    const orderCoupons = coupons.unusedOf(user.id).filter(({ coupon }) => coupon.restriction !== 'purchaseFee')
    return orderCoupons.map(({ id, coupon }) => ({
      ...toCouponResponse(request, coupon),
      id,
      isUse: coupons.canApplyTo(coupon, lines) && Number(coupon.couponFull) * 100 <= highestTotal,
    }))
  })
}
