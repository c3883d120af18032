import { type SellerRecord, SettleStatus, type SettleInfo, type SplitApplication } from '../../src/types/onboarding'
import { samplePeople } from '../users/samples/roles'
import type { Accounts } from '../users/accounts'

/** How far somebody has come on the way to being paid as a seller. */
export interface Onboarding {
  seller: SellerRecord
  settled?: SettleInfo
  split?: SplitApplication
}

const { waiting, passed } = SettleStatus

/** The sellers among the sample people, by their numbers as suppliers: one with all papers, the others on the way. */
export function sampleOnboarding(accounts: Accounts): Map<number, Onboarding> {
  const [complete, inReview, ...newcomers] = samplePeople
    .filter(({ sells }) => sells)
    .map(({ mobile }) => accounts.byMobile(mobile).id)
  const all: Onboarding[] = [
    {
      seller: { id: complete!, state: passed },
      settled: { id: 1, settleStatus: passed, accountStatus: 1 },
      split: { id: 1, state: passed },
    },
    { seller: { id: inReview!, state: waiting }, settled: { id: 2, settleStatus: waiting } },
    ...newcomers.map((id) => ({ seller: { id, state: waiting } })),
  ]
  return new Map(all.map((it) => [Number(it.seller.id), it]))
}
