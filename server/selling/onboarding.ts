import {
  SettleStatus,
  type SettleInfo,
  type SplitApplication,
  type Supplier,
  type SupplierDraft,
} from '../../src/types/onboarding'
import { Refusal } from '../answer'
import type { Account, Accounts } from '../users/accounts'
import { samplePeople } from '../users/samples/roles'
import type { World } from '../world'

/** How far somebody has come on the way to being paid as a seller. */
export interface Onboarding {
  seller: Supplier
  settled?: SettleInfo
  split?: SplitApplication
}

const { waiting, passed } = SettleStatus

const sampleSeller = ({ id, nickName, mobile }: Account): Supplier => ({
  id,
  name: nickName,
  phone: mobile,
  address: `浙江省杭州市拱墅区小河直街 ${id} 号`,
  supplierContact: { contactName: nickName, contactPhone: mobile },
  state: passed,
})

/** The sellers among the sample people, by their numbers as suppliers: one with all papers, the others on the way. */
export function sampleOnboarding(accounts: Accounts): Map<number, Onboarding> {
  const [complete, inReview, ...newcomers] = samplePeople
    .filter(({ sells }) => sells)
    .map(({ mobile }) => sampleSeller(accounts.byMobile(mobile)))
  const all: Onboarding[] = [
    {
      seller: complete!,
      settled: { id: 1, settleStatus: passed, accountStatus: 1 },
      split: { id: 1, state: passed },
    },
    { seller: inReview!, settled: { id: 2, settleStatus: waiting } },
    ...newcomers.map((seller) => ({ seller })),
  ]
  return new Map(all.map((it) => [Number(it.seller.id), it]))
}

/** Makes somebody a seller, or changes what is known of them. No page says why it would be refused, so it always passes. */
export function saveSeller({ onboarding }: World, account: Account, { name, phone, refund }: SupplierDraft) {
  if (!name || !phone) throw new Refusal('请填写商家名称和联系电话')
  const { address, ...supplierContact } = refund
  const seller: Supplier = { id: account.id, name, phone, address, supplierContact, state: passed }
  onboarding.set(account.id, { ...onboarding.get(account.id), seller })
  Object.assign(account, { supplierId: account.id, supplierName: name })
}
