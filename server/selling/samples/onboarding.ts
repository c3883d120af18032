import { SettleStatus, type Supplier } from '../../../src/types/onboarding'
import type { Account, Accounts } from '../../users/accounts'
import { samplePeople } from '../../users/samples/roles'
import type { Onboarding } from '../onboarding'
import { sampleSettleApplication } from './papers'

const { waiting, passed } = SettleStatus

const sampleSeller = ({ id, nickName, mobile }: Account): Supplier => ({
  id,
  name: nickName,
  phone: mobile,
  address: `浙江省杭州市拱墅区小河直街 ${id} 号`,
  supplierContact: { contactName: nickName, contactPhone: mobile },
  state: passed,
})

/**
 * Onboarding data of the sample sellers by supplier id: the first is complete, the second in review, the others haven't
 * applied yet.
 */
export function sampleOnboarding(accounts: Accounts): Map<number, Onboarding> {
  const sellers = samplePeople
    .filter(({ isSeller }) => isSeller)
    .map(({ mobile }) => accounts.findOrCreateByMobile(mobile))
  const [complete, inReview] = sellers
  const onboardingById = new Map<number, Onboarding>(sellers.map((it) => [it.id, { seller: sampleSeller(it) }]))
  const papersOf = (account: Account, hasLicence: boolean) => ({
    id: account.id,
    params: JSON.stringify(sampleSettleApplication(account, hasLicence)),
  })
  const settlement = { ...papersOf(complete!, true), settleStatus: passed, accountStatus: 1, merShortName: '黑胶老唐' }
  const paymentSplit = { id: complete!.id, supplierId: complete!.id, mobile: complete!.mobile, state: passed }
  onboardingById.set(complete!.id, { seller: sampleSeller(complete!), settlement, paymentSplit })
  onboardingById.set(inReview!.id, {
    seller: sampleSeller(inReview!),
    settlement: { ...papersOf(inReview!, false), settleStatus: waiting },
  })
  return onboardingById
}
