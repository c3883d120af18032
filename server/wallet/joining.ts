/**
 * Applications to become a distributor. The last digit of the phone number selects the procedure, so that each one can
 * be tested.
 */
import { DistributorApplicationField, type DistributionConfig, DistributorState } from '../../src/types/distribution'
import type { ApiRequest } from '../endpoints'
import { ApiError } from '../apiError'
import { toYuan } from '../shop/prices'
import { total } from '../shop/products'
import type { Account } from '../users/accounts'

const REVIEW_SECONDS = 6
const { name, phone, idNumber, recommender, birthday, gender } = DistributorApplicationField
const [ORDER_MONEY, INVITED_CUSTOMERS] = [1, 4]

const needsReview = ({ mobile = '' }: Account) => mobile.endsWith('9')
/** Whether the user becomes a distributor by opening the distribution centre, without an application. */
const canJoinDirectly = ({ mobile = '' }: Account) => mobile.endsWith('8')

/** Returns the requirements for the user's application. If it has to be reviewed, they are stricter. */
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
      distributionType: INVITED_CUSTOMERS,
      distributionValue: 3,
      userValue: world.accounts.customersOf(user.id).length,
      distributionNeedParam: [name, phone, idNumber, recommender, birthday, gender].join(','),
    }
  const paidOrders = user ? world.orders.of(user.id).filter(({ payTime }) => payTime) : []
  return {
    ...programme,
    distributionIsExamine: 0,
    distributionType: ORDER_MONEY,
    distributionValue: 200,
    userValue: toYuan(total(paidOrders.map(({ amounts }) => amounts.goods - amounts.discount))),
    distributionNeedParam: [name, phone, birthday, gender].join(','),
  }
}

/**
 * Stores who recommended the applicant, by the submitted phone number, unless the applicant already has a recommender.
 */
function saveRecommender(request: ApiRequest, applicant: Account) {
  const mobileOfRecommender = request.text('distriUserPhone')
  if (!mobileOfRecommender || applicant.pid) return
  const referrer = request.world.accounts.ableToSignIn().find(({ mobile }) => mobile === mobileOfRecommender)
  if (!referrer || referrer === applicant) throw new ApiError('推荐人不存在，请核对手机号')
  request.world.accounts.setRecommender(applicant, referrer.id)
}

/** Submits an application. Its data is also saved to the applicant's profile. */
export function applyToProgramme(request: ApiRequest) {
  const { profiles, scheduler } = request.world
  const applicant = request.requireUser()
  saveRecommender(request, applicant)
  const profileFields = { realName: 'title', cardNo: 'cardNo', birthday: 'birthday', gender: 'sex' }
  const submittedFields = Object.entries(profileFields).flatMap(([key, field]) =>
    request.text(field) ? [[key, request.text(field)]] : [],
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
