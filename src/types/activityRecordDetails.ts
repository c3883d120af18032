import type { Id, Money } from './account'
import type { ActivityProduct } from './activities'
import type { ActivityPurchaseRecord, Viewer } from './activityRecords'

/** One bargain. */
export interface BargainDetail {
  bargainingMoney: Money
  surplusMoney: Money
  participateCount: number
  whether: Viewer
  acProduc: ActivityProduct
  aprList: ActivityPurchaseRecord
  /** The rules are HTML. */
  activityMain?: { rule?: string }
}

/** One team. */
export interface TeamDetail {
  acProduc: ActivityProduct
  aprList: ActivityPurchaseRecord
  activityMain?: { numberPeople?: number; rule?: string }
  count: number
  whether: Viewer
  /** The viewer's order in this team. */
  orderId?: Id
}
