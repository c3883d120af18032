import type { Code, Flag, Id, Money, UserInfo, UserProfile } from './account'
import type { Specification } from './shop'

/** Values of `isDistriUser`. A rejected applicant returns to `nobody` and can apply again. */
export const DistributorState = { nobody: 0, inReview: 1, distributor: 2 } as const

/** Settings of the distribution programme for the current user. */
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
  /** Fields of the application form: `DistributorApplicationField` codes, comma-separated. */
  distributionNeedParam?: Code
  /** Customer filters of the sales page: `SalesCustomerType` codes, comma-separated. */
  salesStatisticsMethod?: Code
  /** 1: distributors also earn from customers referred by their own customers. */
  distributionIsSubCommission?: Code
  /** 1: distributors can open small shops. */
  distributionSmallShopOpen?: Flag
}

export const DistributorApplicationField = {
  name: 1,
  phone: 2,
  idNumber: 3,
  recommender: 4,
  birthday: 5,
  gender: 6,
} as const

/** Contains only the fields in `distributionNeedParam`. */
export type DistributorApplication = {
  title?: string
  phone?: string
  cardNo?: string
  /** The referrer's phone number, or their id if the user already has a referrer. */
  distriUserPhone?: Id
  birthday?: string
  sex?: Code
}

/** The user's own profile with their status in the programme. */
export type OwnProfile = UserProfile &
  Pick<UserInfo, 'pid' | 'listShopBase'> & {
    isDistriUser?: number
    /** Name of the referrer. */
    pname?: string
  }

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
  /** Total amount of the customers' orders. */
  salesVolume?: Money
  /** Number of the customers' orders. */
  orderCount?: number
  /** Earnings of the current month. */
  monthTotal?: Money
}

/** Number of customers whom the signed-in user has referred. */
export interface ReferredCustomerCount {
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
  nickName?: string
}

/** Customer whom a distributor, or one of the distributor's customers, has referred. */
export interface ReferredCustomer {
  avatar?: string
  nickName?: string
  phone?: string
  createDate?: string
  /** Total amount of the customer's orders. */
  money?: Money
  /** Number of users whom the customer has referred. */
  person?: number
  /** Name of the customer's referrer. */
  pname?: string
}

/** Amounts of the customers' orders. */
export interface SalesSummary {
  totalMoney?: Money
  refundMoney?: Money
  /** `totalMoney` less `refundMoney`. */
  actualMoney?: Money
}

export const CommissionState = { waiting: 1, settled: 2, cancelled: 3 } as const

/**
 * Order with a commission. The sales, deal and settlement lists use different field names, so most fields are optional.
 */
export interface CommissionOrder {
  createAvatar?: string
  avatar?: string
  createName?: string
  nickName?: string
  updateDate?: string
  orderCreateDate?: string
  orderMoney?: Money
  orderId?: Id
  productList?: { title?: string }[]
  /** JSON text of a `{ productName }[]`. */
  products?: string
  /** The user's commission. */
  money?: Money
  /** One of `CommissionState`. */
  state?: number
}

/** Relation of a customer to the user. */
export const SalesCustomerType = {
  /** Referred by the user. */
  direct: 1,
  /** Referred by the user, and also a distributor. */
  distributor: 2,
  /** Referred by one of the user's customers. */
  indirect: 3,
  /** The user's own orders. */
  own: 4,
} as const

export type SettlementFilter = {
  state?: Id
  /** 0: today, -1: yesterday, -7: last 7 days, -30: last 30 days, 1: current month. */
  timeType?: number
}

/** Product in the programme, with the sales to the user's customers. */
export interface DistributionProduct {
  pic?: string
  title?: string
  specs?: Specification[]
  productNumber?: Code
  payMoney?: Money
  quantity?: number
}

export interface ShopServiceFee {
  orderId: Id
  nickName?: string
  orderMoney?: Money
  /** One of `CommissionState`. */
  state?: number
  serviceShopMoney?: Money
  createDate?: string
}
