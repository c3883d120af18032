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
  /**
   * Condition for joining: 1 order total, 2 number of orders, 4 number of referred sign-ups; 0 or absent for none.
   * `distributionValue` is the target.
   */
  distributionType?: number
  distributionValue?: Money
  /** The user's progress towards `distributionValue`. */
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

export const DistributorApplicationField = {
  name: 1,
  phone: 2,
  idNumber: 3,
  recommender: 4,
  birthday: 5,
  gender: 6,
} as const

/** Application. Contains only the fields in `distributionNeedParam`. */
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
  /** Earnings: total, not yet settled, available for withdrawal, and withdrawn. */
  total?: Money
  wjMoney?: Money
  balance?: Money
  cumulative?: Money
  /** Total amount and number of the customers' orders. */
  salesVolume?: Money
  orderCount?: number
  /** Earnings of the current month. */
  monthTotal?: Money
}

export interface PartnerCount {
  total?: number
  /** New customers of the current month. */
  monthTotal?: number
}

/**
 * Customers referred by the user; `type: 1` for those referred by these customers, `dayType: 2` for new ones this
 * month.
 */
export type PartnerFilter = { page?: number; limit?: number; dayType?: 2; type?: 1; nickName?: string }

/** Customer of a distributor. */
export interface TeamMember {
  avatar?: string
  nickName?: string
  phone?: string
  createDate?: string
  /** Total of their orders. */
  money?: Money
  /** Number of users they have referred. */
  person?: number
  /** Name of their referrer. */
  pname?: string
}

/** Customers' orders: total, refunded, and net amount. */
export interface SalesSummary {
  totalMoney?: Money
  refundMoney?: Money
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

/**
 * Customer's relation to the user. `direct`: referred by the user, `distributor`: referred by the user and a
 * distributor themselves, `indirect`: referred by one of these, `own`: the user.
 */
export const SalesCustomerType = { direct: 1, distributor: 2, indirect: 3, own: 4 } as const

/** `timeType`: 0 today, -1 yesterday, -7 and -30 the last 7 and 30 days, 1 the current month. */
export type SettlementFilter = { state?: Id; timeType?: number }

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
