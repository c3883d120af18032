import type { Coupon } from '../../src/types/coupon'
import { CouponState, CouponType } from '../../src/types/coupon'
import { ApiError } from '../apiError'
import { type Row, Table } from '../table'
import type { Goods } from './products'

/** A coupon that users can claim. */
export interface CouponDefinition extends Omit<Coupon, 'isUse' | 'userCount'> {
  /** Number of times that each user can claim the coupon, or `UNLIMITED`. */
  userReceive: number
  /**
   * What the coupon applies to; by default, the products in `useActionsList`, or all goods without that list. `others`
   * is merchandise, `purchaseFee` the service fee of a purchase on behalf.
   */
  restriction?: 'records' | 'others' | 'purchaseFee'
}

const UNLIMITED = -1

/** Cart or order line to which a coupon may apply. */
interface PurchasedLine {
  goods: Row<Goods>
  activityId?: number
}

/** A user's own copy of a coupon, which can be used once. */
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

  claimableCoupons = () => this.definitions.filter((coupon) => !hasEnded(coupon))
  countClaims = (userId: number | undefined, coupon: CouponDefinition) =>
    this.claimedCoupons.all().filter((it) => it.userId === userId && it.coupon.id === coupon.id).length

  /** Newest first. */
  private claimedBy = (userId: number) =>
    this.claimedCoupons
      .all()
      .filter((it) => it.userId === userId)
      .reverse()
  inState = (userId: number, state: CouponState) => this.claimedBy(userId).filter((it) => stateOf(it) === state)
  /** The user's unused coupons, expired ones last. */
  unusedOf = (userId: number) => [
    ...this.inState(userId, CouponState.unused),
    ...this.inState(userId, CouponState.expired),
  ]

  claim(userId: number, definitionId: number) {
    const coupon = this.definitions.find((it) => it.id === definitionId)
    if (!coupon || hasEnded(coupon)) throw new ApiError('该优惠券已结束领取')
    const { userReceive } = coupon
    if (userReceive !== UNLIMITED && this.countClaims(userId, coupon) >= userReceive)
      throw new ApiError('超出优惠券领取限制，无法领取')
    this.give(userId, definitionId)
  }
  /** Unlike `claim`, doesn't check the expiry date and the limit. */
  give(userId: number, definitionId: number) {
    const coupon = this.definitions.find((it) => it.id === definitionId)!
    this.claimedCoupons.add({ userId, coupon, isUsed: false })
  }

  /** Returns the definition of the user's claimed coupon `id`. Throws if it can't be used for these lines. */
  getUsable(userId: number, id: number, lines: PurchasedLine[]): CouponDefinition {
    const { userId: ownerId, coupon, isUsed } = this.claimedCoupons.get(id)
    if (ownerId !== userId || isUsed) throw new ApiError('该优惠券不存在或已使用')
    if (!this.canApplyTo(coupon, lines)) throw new ApiError(`${coupon.couponTitle}不能用于本单`)
    return coupon
  }
  /** Throws if the user can't use the coupon for the service fee of a purchase on behalf. */
  checkPurchaseFeeCoupon(userId: number, id: number) {
    const { userId: ownerId, coupon, isUsed } = this.claimedCoupons.get(id)
    if (ownerId !== userId || isUsed || hasEnded(coupon) || coupon.restriction !== 'purchaseFee')
      throw new ApiError('该优惠券不能抵扣代购手续费')
  }
  /** Coupons don't reduce the prices of activities, but can waive the appraisal fees. */
  canApplyTo = (coupon: CouponDefinition, lines: PurchasedLine[]) =>
    !hasEnded(coupon) &&
    lines.some(({ goods, activityId }) => (!activityId || waivesFees(coupon)) && fitsGoods(coupon, goods))

  setUsed(id: number, isUsed: boolean) {
    this.claimedCoupons.put(id, { ...this.claimedCoupons.get(id), isUsed })
  }
}

export const waivesFees = ({ couponType }: Pick<Coupon, 'couponType'>) => couponType === CouponType.feeExemption
