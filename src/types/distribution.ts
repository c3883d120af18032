import type { Code, Flag, Id, Money, UserInfo, UserProfile } from './account'
import type { Specification } from './shop'

/** `isDistriUser`. Whoever was refused is nobody again and may apply anew. */
export const DistributorState = { nobody: 0, inReview: 1, distributor: 2 } as const

/** The programme as it is for the user who asks. */
export interface DistributionConfig {
  distributionIsOpen?: Flag
  /** 0: whoever opens the centre joins by that. */
  distributionApply?: Code
  /** 1: applications are reviewed. */
  distributionIsExamine?: Code
  /** What a distributor has to reach: see `thresholdOf`. 0 or absent: nothing. */
  distributionType?: number
  distributionValue?: Money
  /** What the user has reached of it. */
  userValue?: Money
  /** The codes of the fields for which an application asks, see ApplicationField. */
  distributionNeedParam?: Code
  /** The kinds of customers by which sales can be filtered, see SalesCustomerType; joined by ",". */
  salesStatisticsMethod?: Code
  /** 1: commissions on two levels. */
  distributionIsSubCommission?: Code
  /** Distributors may run small shops. */
  distributionSmallShopOpen?: Flag
}

export const ApplicationField = { name: 1, phone: 2, idNumber: 3, recommender: 4, birthday: 5, gender: 6 } as const

/** What an application says: only that for which it asks. */
export type Application = {
  title?: string
  phone?: string
  cardNo?: string
  /** The recommender's phone number or, where the user has a recommender already, the id of that one. */
  distriUserPhone?: Id
  birthday?: string
  sex?: Code
}

/** The user's own profile, with what the programme knows of them. */
export type OwnProfile = UserProfile &
  Pick<UserInfo, 'pid' | 'listShopBase'> & {
    isDistriUser?: number
    /** The recommender's name. */
    pname?: string
  }

/** The distributor's own record. */
export interface DistributorInfo {
  avatar?: string
  nickName?: string
  /** See DistributorState. */
  state?: number
  /** All earnings, those that wait for their settlement, those that can be withdrawn, and those that were. */
  total?: Money
  wjMoney?: Money
  balance?: Money
  cumulative?: Money
  /** What customers have bought for, and in how many orders. */
  salesVolume?: Money
  orderCount?: number
  /** Earned this month. */
  monthTotal?: Money
}

export interface PartnerCount {
  total?: number
  /** New this month. */
  monthTotal?: number
}

/** Customers of all times or of this month (`dayType` 2); on two levels the first, or the second with `type` 1. */
export type PartnerFilter = { page?: number; limit?: number; dayType?: 2; type?: 1; nickName?: string }

/** A customer. */
export interface TeamMember {
  avatar?: string
  nickName?: string
  phone?: string
  /** When they have signed up. */
  createDate?: string
  /** For how much they have bought. */
  money?: Money
  /** How many users they have brought. */
  person?: number
  /** Who has brought them. */
  pname?: string
}

/** What customers have bought for, what of it was paid back, and what is left. */
export interface SalesSummary {
  totalMoney?: Money
  refundMoney?: Money
  actualMoney?: Money
}

export const CommissionState = { waiting: 1, settled: 2, cancelled: 3 } as const

/** An order by which the user earns. The lists of sales, deals and settlements write some fields under names of their own. */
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
  /** JSON text: a list of { productName }. */
  products?: string
  /** What the user earns. */
  money?: Money
  /** See CommissionState. */
  state?: number
}

/** Of which customers a sale is: direct ones, distributors among them, those whom these have brought, the user. */
export const SalesCustomerType = { direct: 1, distributor: 2, indirect: 3, own: 4 } as const

/** A period, by days: 0 today, -1 yesterday, -7, -30; 1 is the current month. */
export type SettlementFilter = { state?: Id; timeType?: number }

/** Goods of the programme, with what the user's customers have bought of them. */
export interface DistributionProduct {
  pic?: string
  title?: string
  specs?: Specification[]
  productNumber?: Code
  payMoney?: Money
  quantity?: number
}

/** What a small shop earns by an order. */
export interface ShopServiceFee {
  orderId: Id
  nickName?: string
  orderMoney?: Money
  /** See CommissionState. */
  state?: number
  serviceShopMoney?: Money
  createDate?: string
}
