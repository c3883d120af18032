import type { Id, Money } from './account'
import type { ActivityProduct } from './activities'
import type { ActivityPurchaseRecord, ViewerRole } from './activityRecords'

export interface BargainDetail {
  bargainingMoney: Money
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
  activityMain?: { numberPeople?: number; rule?: string }
  count: number
  whether: ViewerRole
  /** Order of the signed-in user in this team. */
  orderId?: Id
}
