import type { Id, Money } from './account'
import type { ActivityProduct } from './activities'
import type { ActivityPurchaseRecord, ViewerRole } from './activityRecords'

export interface BargainDetail {
  /** Amount by which the price has been cut. */
  bargainingMoney: Money
  /** Amount by which the price can still be cut. */
  surplusMoney: Money
  participateCount: number
  whether: ViewerRole
  acProduc: ActivityProduct
  aprList: ActivityPurchaseRecord
  activityMain?: {
    /** HTML. */
    rule?: string
  }
}

export interface TeamDetail {
  acProduc: ActivityProduct
  aprList: ActivityPurchaseRecord
  /** `numberPeople` is the number of members that the team needs; `rule` is HTML. */
  activityMain?: { numberPeople?: number; rule?: string }
  /** Number of members who have joined the team, including the user who started it. */
  count: number
  whether: ViewerRole
  /** Order of the signed-in user in this team. */
  orderId?: Id
}
