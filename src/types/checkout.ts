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
  /** Fee after the deduction of the selected coupons. */
  noExempt: Money
  /** Fee during a promotion. */
  exempt: Money
  authenticityMoney: Money
  defectsAndVersionsMoney: Money
}
/** Item in the JSON text `params` of the request for the `AppraisalFee`. */
export interface AppraisedLine {
  /** Id of the product. */
  id: Id
  quantity: number
  /** Unit price. */
  money: Money
}

/** Balance of the user that isn't part of the wallet. */
export interface OfflineBalance {
  kybalance: Money
}

/** Order request. The server calculates all amounts; the request only specifies which balances to use. */
export type OrderRequest = {
  /** Ids of the `CartLine`s to order, comma-separated. */
  ids: string
  mode: DeliveryMode
  orderType: number
  /** Message to the seller. */
  node: string
  phone?: string
  userName?: string
  version: '2'
  scene?: Id
  balancePayMoney?: Money
  offlinePaymentMoney?: Money
  /** Id of the store, or of the store to which the small shop `shopId` belongs. */
  merchantId: Id
  shopId?: Id
  /** Points to pay; points orders only. */
  integral?: number
  activityId?: Id
  /** 1: the order contains prescription medicine. */
  is_oct?: 1
  /** Delivery time of a same-city order, such as "3-7 15:00-16:00"; empty if the user hasn't selected one. */
  jsonDate?: string
  idcard?: string
  aprId?: Id
  /** Id of the user who recommended the shop. */
  pid?: Id
  isAppraisal?: AppraisalType
  authenticityMoney?: Money
  defectsAndVersionsMoney?: Money
  couponIds: Id[]
  /** Id of the delivery address, or for pickup of the store or small shop. */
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
  /** Absent or 0 if the position of the address is unknown. */
  lng?: number
}

/** New address, or with `id` a change to an existing one. */
export type AddressDraft = Omit<Address, 'id'> & { id?: Id }
