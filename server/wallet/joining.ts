/**
 * Applications to become a distributor. For testing, the last digit of the user's phone number selects the procedure:
 * users with 8 join without an application, and applications of users with 9 are reviewed. All others become
 * distributors as soon as they apply.
 */
import { ApplicationField, type DistributionConfig, DistributorState } from '../../src/types/distribution'
import type { ApiRequest } from '../endpoints'
import { ApiError } from '../apiError'
import { toYuan } from '../shop/prices'
import { total } from '../shop/products'
import type { Account } from '../users/accounts'

const REVIEW_SECONDS = 6
const { name, phone, birthday, gender } = ApplicationField
/** Conditions for joining; values of `distributionType`. */
const JoiningCondition = { orderTotal: 1, referredCustomers: 4 } as const

const needsReview = ({ mobile = '' }: Account) => mobile.endsWith('9')
/** Whether the user becomes a distributor by opening the distribution centre, without an application. */
const canJoinDirectly = ({ mobile = '' }: Account) => mobile.endsWith('8')

/** Returns the settings of the distribution programme for the user. Reviewed applications have stricter conditions. */
export function distributionConfig({ world, user }: ApiRequest): DistributionConfig {
  const programme = {
    distributionIsOpen: 1,
    distributionApply: user && canJoinDirectly(user) ? 0 : 1,
    salesStatisticsMethod: '1,2,3',
    distributionIsSubCommission: 1,
    distributionSmallShopOpen: 1,
  } as const
  if (user && needsReview(user))
    return {
      ...programme,
      distributionIsExamine: 1,
      distributionType: JoiningCondition.referredCustomers,
      distributionValue: 3,
      userValue: world.accounts.customersOf(user.id).length,
      distributionNeedParam: Object.values(ApplicationField).join(','),
    }
  const paidOrders = user ? world.orders.of(user.id).filter(({ payTime }) => payTime) : []
  return {
    ...programme,
    distributionIsExamine: 0,
    distributionType: JoiningCondition.orderTotal,
    distributionValue: 200,
    userValue: toYuan(total(paidOrders.map(({ amounts }) => amounts.goodsTotal - amounts.discount))),
    distributionNeedParam: [name, phone, birthday, gender].join(','),
  }
}

/**
 * Saves the user with the submitted phone number as the applicant's referrer, unless the applicant already has one.
 */
function saveReferrer(request: ApiRequest, applicant: Account) {
  const referrerMobile = request.text('distriUserPhone')
  if (!referrerMobile || applicant.pid) return
  const referrer = request.world.accounts.ableToSignIn().find(({ mobile }) => mobile === referrerMobile)
  if (!referrer || referrer === applicant) throw new ApiError('推荐人不存在，请核对手机号')
  request.world.accounts.setReferrer(applicant, referrer.id)
}

/** Also saves the submitted data to the applicant's profile. */
export function applyToProgramme(request: ApiRequest) {
  const { profiles, scheduler } = request.world
  const applicant = request.requireUser()
  saveReferrer(request, applicant)
  /** Names of the request fields by the profile fields to which they are saved. */
  const requestFields = { realName: 'title', cardNo: 'cardNo', birthday: 'birthday', gender: 'sex' }
  const submittedFields = Object.entries(requestFields).flatMap(([profileField, requestField]) =>
    request.text(requestField) ? [[profileField, request.text(requestField)]] : [],
  )
  profiles.set(applicant.id, { ...profiles.get(applicant.id), ...Object.fromEntries(submittedFields) })
  // Repeated applications don't change the applicant's state.
  if (applicant.isDistriUser) return null
  if (needsReview(applicant)) {
    applicant.isDistriUser = DistributorState.inReview
    scheduler.later(REVIEW_SECONDS, () => (applicant.isDistriUser = DistributorState.distributor))
  } else {
    applicant.isDistriUser = DistributorState.distributor
  }
  return null
}

export function joinProgramme(request: ApiRequest) {
  const user = request.requireUser()
  if (!canJoinDirectly(user)) throw new ApiError('请先提交申请')
  user.isDistriUser = DistributorState.distributor
  return null
}
