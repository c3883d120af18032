import type { Coupon } from '../../src/types/coupon'
import { CouponState, CouponType } from '../../src/types/coupon'
import { ApiError } from '../apiError'
import { type Row, Table } from '../table'
import type { Goods } from './products'

/** A coupon that users can receive. */
export interface CouponDefinition extends Omit<Coupon, 'isUse' | 'userCount'> {
  /** Number of times that each user can receive the coupon; -1 means no limit. */
  userReceive: number
  /** What the coupon applies to; `purchaseFee` is the service fee of a purchase on behalf. Defaults to all goods. */
  restriction?: 'records' | 'others' | 'purchaseFee'
}

interface BoughtLine {
  goods: Row<Goods>
  activityId?: number
}

interface ClaimedCoupon {
  userId: number
  coupon: CouponDefinition
  isUsed: boolean
}

const hasEnded = ({ couponEnd }: CouponDefinition) =>
  couponEnd !== undefined && new Date(couponEnd.replaceAll('-', '/')).getTime() <= Date.now()

function stateOf({ isUsed, coupon }: ClaimedCoupon): CouponState {
  if (isUsed) return CouponState.used
  return hasEnded(coupon) ? CouponState.expired : CouponState.unused
}

export function fitsGoods(
  { restriction, useActionsList: products }: CouponDefinition,
  { id, recordLibraryId }: Row<Goods>,
): boolean {
  if (restriction === 'purchaseFee') return false
  if (products) return products.some((it) => Number(it.id) === id)
  return !restriction || (restriction === 'records') === Boolean(recordLibraryId)
}

export class Coupons {
  private readonly claimedCoupons = new Table<ClaimedCoupon>('该优惠券不存在或已使用')

  constructor(private readonly definitions: readonly CouponDefinition[]) {}

  claimableCoupons = () => this.definitions.filter((offer) => !hasEnded(offer))
  countClaims = (userId: number | undefined, offer: CouponDefinition) =>
    this.claimedCoupons.all().filter((it) => it.userId === userId && it.coupon.id === offer.id).length

  /** All coupons that the user has received, newest first. */
  private all = (userId: number) =>
    this.claimedCoupons
      .all()
      .filter((it) => it.userId === userId)
      .reverse()
  inState = (userId: number, state: CouponState) => this.all(userId).filter((it) => stateOf(it) === state)
  /** The user's unused coupons, expired ones last. */
  unusedOf = (userId: number) => [
    ...this.inState(userId, CouponState.unused),
    ...this.inState(userId, CouponState.expired),
  ]

  claim(userId: number, id: number) {
    const offer = this.definitions.find((it) => it.id === id)
    if (!offer || hasEnded(offer)) throw new ApiError('该优惠券已结束领取')
    const { userReceive } = offer
    if (userReceive !== -1 && this.countClaims(userId, offer) >= userReceive)
      throw new ApiError('超出优惠券领取限制，无法领取')
    this.give(userId, id)
  }
  give(userId: number, id: number) {
    this.claimedCoupons.add({ userId, coupon: this.definitions.find((it) => it.id === id)!, isUsed: false })
  }

  getUsable(userId: number, id: number, lines: BoughtLine[]): CouponDefinition {
    const { userId: ownerId, coupon, isUsed } = this.claimedCoupons.get(id)
    if (ownerId !== userId || isUsed) throw new ApiError('该优惠券不存在或已使用')
    if (!this.canApplyTo(coupon, lines)) throw new ApiError(`${coupon.couponTitle}不能用于本单`)
    return coupon
  }
  /** Returns the user's coupon if it waives the service fee of a purchase on behalf; throws otherwise. */
  getPurchaseFeeCoupon(userId: number, id: number): CouponDefinition {
    const { userId: ownerId, coupon, isUsed } = this.claimedCoupons.get(id)
    if (ownerId !== userId || isUsed || hasEnded(coupon) || coupon.restriction !== 'purchaseFee')
      throw new ApiError('该优惠券不能抵扣代购手续费')
    return coupon
  }
  /** Activity prices can't be reduced by coupons, but appraisal fees can still be waived. */
  canApplyTo = (offer: CouponDefinition, lines: BoughtLine[]) =>
    !hasEnded(offer) &&
    lines.some(({ goods, activityId }) => (!activityId || waivesFees(offer)) && fitsGoods(offer, goods))

  setUsed(id: number, isUsed: boolean) {
    this.claimedCoupons.put(id, { ...this.claimedCoupons.get(id), isUsed })
  }
}

export const waivesFees = ({ couponType }: Pick<Coupon, 'couponType'>) => couponType === CouponType.feeExemption
