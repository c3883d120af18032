/** Who may become a distributor, and how: it follows from the phone number, so that every way can be walked. */
import { ApplicationField, type DistributionConfig, DistributorState } from '../../src/types/distribution'
import type { Asked } from '../answer'
import { Refusal } from '../refusal'
import { yuan } from '../shop/prices'
import { total } from '../shop/products'
import type { Account } from '../users/accounts'

const SOON = 6
const { name, phone, idNumber, recommender, birthday, gender } = ApplicationField
const [ORDER_MONEY, INVITED] = [1, 4]

const isReviewed = ({ mobile = '' }: Account) => mobile.endsWith('9')
/** Joins by opening the centre. */
const joinsAtOnce = ({ mobile = '' }: Account) => mobile.endsWith('8')

/** Reviewed applications have to say more, and another threshold stands before them. */
export function distributionConfig({ world, user }: Asked): DistributionConfig {
  const programme = {
    distributionIsOpen: 1,
    distributionApply: user && joinsAtOnce(user) ? 0 : 1,
    salesStatisticsMethod: '1,2,3',
    distributionIsSubCommission: 1,
    distributionSmallShopOpen: 1,
  } as const
  if (user && isReviewed(user))
    return {
      ...programme,
      distributionIsExamine: 1,
      distributionType: INVITED,
      distributionValue: 3,
      userValue: world.accounts.customersOf(user.id).length,
      distributionNeedParam: [name, phone, idNumber, recommender, birthday, gender].join(','),
    }
  const paid = user ? world.orders.of(user.id).filter(({ payTime }) => payTime) : []
  return {
    ...programme,
    distributionIsExamine: 0,
    distributionType: ORDER_MONEY,
    distributionValue: 200,
    userValue: yuan(total(paid.map(({ amounts }) => amounts.goods - amounts.discount))),
    distributionNeedParam: [name, phone, birthday, gender].join(','),
  }
}

/** The applicant's recommender: the one they have, or whoever has that number. */
function recommendedBy(asked: Asked, applicant: Account) {
  const wanted = asked.text('distriUserPhone')
  if (!wanted || applicant.pid) return
  const known = asked.world.accounts.reachable().find(({ mobile }) => mobile === wanted)
  if (!known || known === applicant) throw new Refusal('推荐人不存在，请核对手机号')
  asked.world.accounts.bring(applicant, known.id)
}

/** What an application says belongs to the profile from then on. */
export function apply(asked: Asked) {
  const { profiles, agenda } = asked.world
  const applicant = asked.signedIn()
  recommendedBy(asked, applicant)
  const said = { realName: 'title', cardNo: 'cardNo', birthday: 'birthday', gender: 'sex' }
  const given = Object.entries(said).flatMap(([key, field]) => (asked.text(field) ? [[key, asked.text(field)]] : []))
  profiles.set(applicant.id, { ...profiles.get(applicant.id), ...Object.fromEntries(given) })
  // A second application, or one that has already got through, takes nothing away.
  if (applicant.isDistriUser) return null
  applicant.isDistriUser = isReviewed(applicant) ? DistributorState.inReview : DistributorState.distributor
  agenda.later(SOON, () => (applicant.isDistriUser = DistributorState.distributor))
  return null
}

export function join(asked: Asked) {
  const user = asked.signedIn()
  if (!joinsAtOnce(user)) throw new Refusal('请先提交申请')
  user.isDistriUser = DistributorState.distributor
  return null
}
