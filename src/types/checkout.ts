import type { Flag, Id, Money } from './account'
import type { DeliveryMode } from './shop'

/** Appraisals of a record before it is shipped to the buyer. */
export const AppraisalType = { none: 0, defects: 1, authenticity: 2, both: 3 } as const
export type AppraisalType = (typeof AppraisalType)[keyof typeof AppraisalType]

/** Shipping cost of the goods, and of the detour through the appraisal centre. */
export interface ShippingCost {
  postMoney?: Money
  appraisalPostMoney?: Money
}

export interface AppraisalFee {
  /** `noExempt`: fee after the selected coupons. `exempt`: fee during a promotion. */
  noExempt: Money
  exempt: Money
  authenticityMoney: Money
  defectsAndVersionsMoney: Money
}
/** Line in the JSON text `params` of the fee request. */
export interface AppraisedLine {
  /** Id of the product. */
  id: Id
  quantity: number
  /** Unit price. */
  money: Money
}

/** The user's balance outside the wallet. */
export interface OfflineBalance {
  kybalance: Money
}

/** Order request. The server calculates all amounts; the request only specifies which balances to use. */
export type OrderRequest = {
  /** Ids of the purchase lines, comma-separated. */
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
  /** Id of the store; for a small shop, the store that it belongs to. */
  merchantId: Id
  shopId?: Id
  /** Points to pay; points orders only. */
  integral?: number
  activityId?: Id
  /** 1: the order contains prescription medicine. */
  is_oct?: 1
  /** Delivery time of a same-city order, "3-7 15:00-16:00"; empty if none was chosen. */
  jsonDate?: string
  idcard?: string
  aprId?: Id
  /** Id of the user who recommended the shop. */
  pid?: Id
  isAppraisal?: AppraisalType
  authenticityMoney?: Money
  defectsAndVersionsMoney?: Money
  couponIds: Id[]
  /** Id of the delivery address; for pickup, of the store or small shop. */
  addressId: Id
}

export interface Address {
  id: number
  name: string
  phone: string
  /** `region` is province, city and district, comma-separated; `address` is the same without separators. */
  region: string
  address: string
  /** Street, building and number. */
  house: string
  isDefault: Flag
  /** Coordinates; absent or 0 if the address hasn't been geocoded. */
  lat?: number
  lng?: number
}

/** New address, or with `id` a change to an existing one. */
export type AddressDraft = Omit<Address, 'id'> & { id?: Id }
