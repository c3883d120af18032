import type { Coupon } from '../../src/types/coupon'
import { CouponState } from '../../src/types/coupon'
import {
  coupon_centre,
  coupon_receive,
  coupon_user,
  coupons_for_lines,
  coupons_of_product,
} from '../../src/types/endpoints'
import type { Asked, Endpoints } from '../answer'
import { Refusal } from '../refusal'
import { appraisalFees, freight, goodsMoney, isAppraised, type PricedLine } from '../orders/amounts'
import { priced } from '../orders/ordering'
import { type CouponOffer, fitsGoods, waivesFees } from './coupons'
import { total } from './products'

const BOTH = 3

/**
 * Returns the highest possible total for these goods, with shipping and all appraisals. Coupons with a higher minimum
 * can't be used.
 */
function most({ world, user }: Asked, lines: PricedLine[]): number {
  const [address] = user ? world.addresses.of(user.id) : []
  const { post, appraisalPost } = freight(lines, address?.address ?? '', BOTH)
  const { defects, authenticity } = appraisalFees(
    total(lines.filter(isAppraised).map(({ quantity }) => quantity)),
    BOTH,
    [],
  )
  return goodsMoney(lines) + post + appraisalPost + defects + authenticity
}

function offerRow({ world, user }: Asked, { only: _only, ...offer }: CouponOffer): Coupon {
  return { ...offer, userCount: world.coupons.received(user?.id, offer) }
}

export function couponRoutes({ get, post }: Endpoints) {
  get(coupon_centre, (asked) => asked.page(asked.world.coupons.onOffer()).map((offer) => offerRow(asked, offer)))
  get(coupons_of_product, (asked) => {
    const goods = asked.world.products.get(asked.number('productId'))
    const fitting = asked.world.coupons.onOffer().filter((offer) => !waivesFees(offer) && fitsGoods(offer, goods))
    return asked.page(fitting).map((offer) => offerRow(asked, offer))
  })
  get(coupon_user, (asked) => {
    const asks = asked.number('couponState')
    const state = Object.values(CouponState).find((it) => it === asks) ?? CouponState.unused
    return asked
      .page(asked.world.coupons.inState(asked.signedIn().id, state))
      .map(({ id, offer }) => ({ ...offerRow(asked, offer), id }))
  })
  post(coupon_receive, (asked) => {
    const { id, mobile } = asked.signedIn()
    if (!mobile) throw new Refusal('请先绑定手机号')
    asked.world.coupons.receive(id, asked.number('id'))
    return null
  })
  get(coupons_for_lines, (asked) => {
    const { coupons, carts } = asked.world
    const user = asked.signedIn()
    const lines = priced(asked, carts.wanted(user.id, asked.text('ids')))
    const reach = most(asked, lines)
    const forGoods = coupons.of(user.id).filter(({ offer }) => offer.only !== 'purchases')
    return forGoods.map(({ id, offer }) => ({
      ...offerRow(asked, offer),
      id,
      isUse: coupons.fits(offer, lines) && Number(offer.couponFull) * 100 <= reach,
    }))
  })
}
