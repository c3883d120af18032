import type { Id, Money } from './account'
import type { ActivityProduct } from './activities'
import type { ActivityPurchaseRecord, ViewerRole } from './activityRecords'

export interface BargainDetail {
  /** Amount by which the price has been cut. */
  bargainingMoney: Money
  /** Amount by which the price can still be cut. */
  surplusMoney: Money
  /** Number of users who have cut the price. */
  participateCount: number
  whether: ViewerRole
  acProduc: ActivityProduct
  /** The bargain's activity record. A single object, despite the name. */
  aprList: ActivityPurchaseRecord
  activityMain?: {
    /** HTML. */
    rule?: string
  }
}

export interface TeamDetail {
  acProduc: ActivityProduct
  /** The team's activity record. A single object, despite the name. */
  aprList: ActivityPurchaseRecord
  /** `numberPeople` is the number of members that the team needs; `rule` is HTML. */
  activityMain?: { numberPeople?: number; rule?: string }
  /** Number of members who have joined the team, including the user who started it. */
  count: number
  whether: ViewerRole
  /** Id of the order with which the signed-in user has joined the team. */
  orderId?: Id
}
