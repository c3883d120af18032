import type { AuthenticationMsg, Flag, Id, Money, UserInfo } from './account'

/** What the user centre counts for its user. */
export interface UserCentreInfo {
  id: Id
  nickName: string
  avatar: string
  mobile?: string
  /** The name of the member level; empty or "LV0": none. */
  level?: string
  coupon: number
  /** Points. */
  integral: number
  /** Favourite products. */
  collect: number
  /** Own orders that await payment, shipping and receipt, and completed ones. */
  dfk: number
  yqr: number
  yfh: number
  ywc: number
  isSupplier?: Flag
  /** 2: takes part in the distribution programme. */
  isDistriUser?: number
  listShopBase?: UserInfo['listShopBase']
  listMerchant?: { id: Id }[]
  authenticationMsg?: AuthenticationMsg
}

export interface MemberStatus {
  /** The MemberLevel, and its rank and name; ordinary members have none. */
  level?: Id
  levelGrade?: number
  levelName?: string
  expireTime?: string
}

export interface MemberLevel {
  id: Id
  title: string
  /** JSON text: { terms: UpgradeTerm[] }. */
  upgradeTerm: string
}
/** What it takes to reach a level. */
export interface UpgradeTerm {
  /** "order_money", "order_num" or "share_new". */
  bind: string
  value: Id
}

/** A seller's earnings: estimated, still to be settled, and settled. */
export interface Earnings {
  total: Money
  noSettle: Money
  settle: Money
}

/** What notices are about: a seller's parcels and requests. Those about price offers are the `offerNotices`. */
export const AuditNoticeType = { saleToShip: 25, saleToReceive: 26, saleInAfterSales: 27 } as const

/** How many notices of a kind the user hasn't seen. */
export interface NoticeCount {
  type: number
  seeCount: number
}
/** Messages on the user's articles and products that the user hasn't seen. */
export interface MessageCount {
  isNews: Id
  isProduct: Id
}
