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
import { appraisalFees, shippingCosts, goodsMoney, isAppraised, type PricedLine } from '../orders/amounts'
import { toPricedLines } from '../orders/ordering'
import { type CouponDefinition, fitsGoods, waivesFees } from './coupons'
import { total } from './products'

/**
 * Returns what these goods cost with both appraisals and shipping to the default address. Coupons that require a higher
 * total are shown as unusable.
 */
function totalWithAppraisals({ world, user }: ApiRequest, lines: PricedLine[]): number {
  const [address] = user ? world.addresses.of(user.id) : []
  const { postage, appraisalPostage } = shippingCosts(lines, address?.address ?? '', AppraisalType.both)
  const { defects, authenticity } = appraisalFees(
    total(lines.filter(isAppraised).map(({ quantity }) => quantity)),
    AppraisalType.both,
    [],
  )
  return goodsMoney(lines) + postage + appraisalPostage + defects + authenticity
}

function toCouponResponse({ world, user }: ApiRequest, { restriction: _only, ...offer }: CouponDefinition): Coupon {
  return { ...offer, userCount: world.coupons.countClaims(user?.id, offer) }
}

export function couponRoutes({ get, post }: Endpoints) {
  get(coupon_centre, (request) =>
    request.paginate(request.world.coupons.claimableCoupons()).map((offer) => toCouponResponse(request, offer)),
  )
  get(coupons_of_product, (request) => {
    const goods = request.world.products.get(request.number('productId'))
    const matchingOffers = request.world.coupons
      .claimableCoupons()
      .filter((offer) => !waivesFees(offer) && fitsGoods(offer, goods))
    return request.paginate(matchingOffers).map((offer) => toCouponResponse(request, offer))
  })
  get(coupon_user, (request) => {
    const requested = request.number('couponState')
    const state = Object.values(CouponState).find((it) => it === requested) ?? CouponState.unused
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
    const maximum = totalWithAppraisals(request, lines)
    const goodsCoupons = coupons.unusedOf(user.id).filter(({ coupon }) => coupon.restriction !== 'purchaseFee')
    return goodsCoupons.map(({ id, coupon }) => ({
      ...toCouponResponse(request, coupon),
      id,
      isUse: coupons.canApplyTo(coupon, lines) && Number(coupon.couponFull) * 100 <= maximum,
    }))
  })
}
