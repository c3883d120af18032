import type { Flag, Id, Money } from './account'
import type { DeliveryMode } from './shop'

/** Which appraisals a record gets before it is sent on. */
export const AppraisalType = { none: 0, defects: 1, authenticity: 2, both: 3 } as const
export type AppraisalType = (typeof AppraisalType)[keyof typeof AppraisalType]

/** The freight of the goods, and that of their way through the appraisal. */
export interface Freight {
  postMoney?: Money
  appraisalPostMoney?: Money
}

export interface AppraisalFee {
  /** The fee less what the chosen coupons waive, and the fee during a promotion. */
  noExempt: Money
  exempt: Money
  /** The two parts. */
  authenticityMoney: Money
  defectsAndVersionsMoney: Money
}
/** A line as the request for the fee names it, in the JSON text `params`. */
export interface AppraisedLine {
  /** The product. */
  id: Id
  quantity: number
  /** The unit price. */
  money: Money
}

/** The balance that somebody has outside the wallet. */
export interface OfflineBalance {
  kybalance: Money
}

/** Creates an order. The server reckons all amounts itself; only the balances to be used are named. */
export type OrderRequest = {
  /** The purchase lines, joined by ",". */
  ids: string
  mode: DeliveryMode
  orderType: number
  /** The buyer's message. */
  node: string
  phone?: string
  userName?: string
  version: '2'
  scene?: Id
  balancePayMoney?: Money
  offlinePaymentMoney?: Money
  /** The store; of a small shop the one that carries it. */
  merchantId: Id
  shopId?: Id
  /** The points of a points order. */
  integral?: number
  activityId?: Id
  /** The order holds prescription medicine. */
  is_oct?: 1
  /** The delivery time of a same-city order: "3-7 15:00-16:00", empty when none was chosen. */
  jsonDate?: string
  idcard?: string
  aprId?: Id
  /** Who has recommended the shop. */
  pid?: Id
  isAppraisal?: AppraisalType
  authenticityMoney?: Money
  defectsAndVersionsMoney?: Money
  couponIds: Id[]
  /** For pickup the store or the small shop, otherwise the delivery address. */
  addressId: Id
}

/** A delivery address. */
export interface Address {
  id: number
  name: string
  phone: string
  /** Province, city and district joined by ","; the same without anything between them in `address`. */
  region: string
  address: string
  /** Street, building and number. */
  house: string
  isDefault: Flag
  /** Absent or 0 as long as the address hasn't been found on the map. */
  lat?: number
  lng?: number
}

/** An address as its form sends it, with the `id` of one that is known. */
export type AddressDraft = Omit<Address, 'id'> & { id?: Id }
