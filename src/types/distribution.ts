/**
 * Distribution programme. A distributor refers customers to the app, and earns a commission on their orders. For these
 * customers, the distributor is the referrer.
 */
import type { Code, Flag, Id, Money, UserInfo, UserProfile } from './account'
import type { Specification } from './shop'

/** Status of a user in the programme: value of `isDistriUser`. Rejected applicants return to `notJoined`. */
export const DistributorState = { notJoined: 0, inReview: 1, distributor: 2 } as const

/** Settings of the programme, and the progress of the signed-in user towards joining it. */
export interface DistributionConfig {
  distributionIsOpen?: Flag
  /** 0: users join automatically when they open the distributor page. */
  distributionApply?: Code
  /** 1: applications are reviewed. */
  distributionIsExamine?: Code
  /** Condition for joining: 1 order total, 2 number of orders, 4 number of referred sign-ups; 0 or absent for none. */
  distributionType?: number
  /** Total or number that the user must reach to join. */
  distributionValue?: Money
  /** Total or number that the user has reached so far. */
  userValue?: Money
  /** Fields of the application form: `ApplicationField` codes, comma-separated. */
  distributionNeedParam?: Code
  /** Customer filters of the sales page: `SalesCustomerType` codes, comma-separated. */
  salesStatisticsMethod?: Code
  /** 1: distributors also earn from customers referred by their own customers. */
  distributionIsSubCommission?: Code
  /** 1: distributors can open small shops. */
  distributionSmallShopOpen?: Flag
}

export const ApplicationField = {
  name: 1,
  phone: 2,
  idNumber: 3,
  referrer: 4,
  birthday: 5,
  gender: 6,
} as const

/** Application for joining the programme. Contains only the fields that `distributionNeedParam` requires. */
export type DistributorApplication = {
  /** Name. */
  title?: string
  phone?: string
  cardNo?: string
  /** The referrer's phone number, or their id if the user already has a referrer. */
  distriUserPhone?: Id
  birthday?: string
  sex?: Code
}

/** Profile of the signed-in user, with their status in the programme. */
export type OwnProfile = UserProfile &
  Pick<UserInfo, 'pid' | 'listShopBase'> & {
    /** One of `DistributorState`. */
    isDistriUser?: number
    /** Name of the referrer. */
    pname?: string
  }

/** Earnings and sales of the signed-in distributor. */
export interface DistributorInfo {
  avatar?: string
  nickName?: string
  /** One of `DistributorState`. */
  state?: number
  /** Total earnings. */
  total?: Money
  /** Earnings that aren't settled yet. */
  wjMoney?: Money
  /** Earnings available for withdrawal. */
  balance?: Money
  /** Withdrawn earnings. */
  cumulative?: Money
  /** Total amount of the orders for which the distributor earns a commission. */
  salesVolume?: Money
  /** Number of these orders. */
  orderCount?: number
  /** Earnings of the current month. */
  monthTotal?: Money
}

/** Number of customers whom the signed-in user has referred. */
export interface PartnerCount {
  total?: number
  /** New customers of the current month. */
  monthTotal?: number
}

/** Filter for the customers whom the signed-in user has referred. */
export type ReferredCustomerFilter = {
  page?: number
  limit?: number
  /** 2: only new customers of the current month. */
  dayType?: 2
  /** 1: customers referred by the user's customers instead. */
  type?: 1
  /** Only with `type` 1: text to search for in the names of the user's own customers. */
  nickName?: string
}

/** Customer whom a distributor, or one of the distributor's customers, has referred. */
export interface TeamMember {
  avatar?: string
  nickName?: string
  phone?: string
  createDate?: string
  /** Total amount of the customer's orders for which the distributor earns a commission. */
  money?: Money
  /** Number of users whom the customer has referred. */
  person?: number
  /** Name of the customer's referrer. */
  pname?: string
}

/** Total amounts of the orders for which the distributor earns a commission. */
export interface SalesSummary {
  totalMoney?: Money
  refundMoney?: Money
  /** `totalMoney` less `refundMoney`. */
  actualMoney?: Money
}

export const CommissionState = { waiting: 1, settled: 2, cancelled: 3 } as const

/**
 * Order with a commission, in one of three lists: `sales_list`, `deal_list` and `settlement_list`. They use different
 * names for the same data.
 */
export interface CommissionOrder {
  /** Avatar of the buyer. Settlements use `avatar`. */
  createAvatar?: string
  avatar?: string
  /** Name of the buyer. Deals and settlements use `nickName`. */
  createName?: string
  nickName?: string
  /** Time of the order. Settlements use `orderCreateDate`. */
  updateDate?: string
  orderCreateDate?: string
  orderMoney?: Money
  orderId?: Id
  /** Products of the order. Settlements use `products`. */
  productList?: { title?: string }[]
  /** JSON text of a `{ productName }[]`. */
  products?: string
  /** The distributor's commission. */
  money?: Money
  /** One of `CommissionState`. */
  state?: number
}

/** Relation of a customer to the signed-in distributor. */
export const SalesCustomerType = {
  /** Referred by the distributor. */
  direct: 1,
  /** Referred by the distributor, and also a distributor now. */
  distributor: 2,
  /** Referred by one of the distributor's customers. */
  indirect: 3,
  /** The distributor, for orders of their own. */
  own: 4,
} as const

export type SettlementFilter = {
  /** One of `CommissionState`. */
  state?: Id
  /** 0: today, -1: yesterday, -7: last 7 days, -30: last 30 days, 1: current month. */
  timeType?: number
}

/** SKU for which the distributor earns a commission, with its sales to the distributor's customers. */
export interface DistributionProduct {
  pic?: string
  title?: string
  specs?: Specification[]
  productNumber?: Code
  /** Total price of the units sold. */
  payMoney?: Money
  /** Number of units sold. */
  quantity?: number
}

/** Fee that the owner of a small shop gets for an order placed in it. */
export interface ShopServiceFee {
  orderId: Id
  nickName?: string
  orderMoney?: Money
  /** One of `CommissionState`. */
  state?: number
  serviceShopMoney?: Money
  createDate?: string
}
