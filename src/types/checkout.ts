import type { Flag, Id, Money } from './account'
import type { DeliveryMode } from './shop'

/** What the appraisal centre checks before a record is shipped to the buyer. */
export const AppraisalType = { none: 0, defects: 1, authenticity: 2, both: 3 } as const
export type AppraisalType = (typeof AppraisalType)[keyof typeof AppraisalType]

export interface ShippingCost {
  /** Shipping cost without an appraisal. */
  postMoney?: Money
  /** Additional cost of shipping via the appraisal centre. */
  appraisalPostMoney?: Money
}

export interface AppraisalFee {
  /** Amount due after the selected coupons. */
  noExempt: Money
  /** Amount due instead while the setting `IS_EXEMPT_FEE` is on. */
  exempt: Money
  /** Part of the fee for checking the authenticity. */
  authenticityMoney: Money
  /** Part of the fee for checking for defects. */
  defectsAndVersionsMoney: Money
}
/** Product to be appraised. The request for the `AppraisalFee` contains a list of them as JSON text, in `params`. */
export interface AppraisedLine {
  /** Id of the product. */
  id: Id
  quantity: number
  /** Unit price. */
  money: Money
}

/** Second balance of the user, besides the wallet. */
export interface OfflineBalance {
  /** Available amount. */
  kybalance: Money
}

/** New order. The server calculates the total itself. */
export type OrderRequest = {
  /** Ids of the `CartLine`s to order, comma-separated. */
  ids: string
  mode: DeliveryMode
  orderType: number
  /** Message to the seller. */
  node: string
  /** Phone number of the person who picks up the order. */
  phone?: string
  /** Name of the person who picks up the order. For overseas orders, the buyer's name as on the ID card. */
  userName?: string
  version: '2'
  /** Number by which WeChat reports where the app was opened. */
  scene?: Id
  /** Amount to pay from the wallet. */
  balancePayMoney?: Money
  /** Amount to pay from the `OfflineBalance`. */
  offlinePaymentMoney?: Money
  /** Id of the store, or of the store to which the small shop `shopId` belongs. */
  merchantId: Id
  shopId?: Id
  /** Points to pay; points orders only. */
  integral?: number
  /** Id of the activity product. */
  activityId?: Id
  /** 1: the order contains prescription medicine. */
  is_oct?: 1
  /** Delivery time of a same-city order, such as "3-7 15:00-16:00"; empty if the user hasn't selected one. */
  jsonDate?: string
  /** Overseas orders only: ID card number of the buyer, for customs. */
  idcard?: string
  /** Id of the bargain or team that determines the price. */
  aprId?: Id
  /** Id of the referrer: the user whose link has brought the buyer to the app. */
  pid?: Id
  isAppraisal?: AppraisalType
  authenticityMoney?: Money
  defectsAndVersionsMoney?: Money
  couponIds: Id[]
  /** Id of the delivery address. For pickup, id of the store or small shop. */
  addressId: Id
}

export interface Address {
  id: number
  name: string
  phone: string
  /** Province, city and district, comma-separated. */
  region: string
  /** Province, city and district, without separators. */
  address: string
  /** Street, building and number. */
  house: string
  isDefault: Flag
  /** Absent or 0 if the position of the address is unknown. */
  lat?: number
  lng?: number
}

/** Address in a request: a new one or, with `id`, a change to an existing one. */
export type AddressDraft = Omit<Address, 'id'> & { id?: Id }
