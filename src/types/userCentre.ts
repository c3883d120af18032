import type { AuthenticationMsg, Flag, Id, Money, UserInfo } from './account'
import type { ArtistField, RecordField } from './catalogue'
import type { Fabulous, Moment, UserDTO } from './moments'

export interface UserCentreInfo {
  id: Id
  nickName: string
  avatar: string
  mobile?: string
  /** Name of the membership level; empty or "LV0" without a membership. */
  level?: string
  coupon: number
  /** Points. */
  integral: number
  /** Number of favourite products. */
  collect: number
  /** Number of the user's orders: to be paid, to be shipped, to be received, completed. */
  dfk: number
  yqr: number
  yfh: number
  ywc: number
  isSupplier?: Flag
  /** 2: member of the distribution programme. */
  isDistriUser?: number
  listShopBase?: UserInfo['listShopBase']
  listMerchant?: { id: Id }[]
  authenticationMsg?: AuthenticationMsg
}

export interface MemberStatus {
  avatar?: string
  nickName?: string
  /** Id, grade and name of the membership level; absent for ordinary members. */
  level?: Id
  levelGrade?: number
  levelName?: string
  expireTime?: string
}

export interface MemberLevel {
  id: Id
  /** Grade; 1 is the lowest. */
  level: number
  title: string
  /** Background of the membership card, and badge. */
  pic?: string
  icon?: string
  /** Benefits, HTML. */
  editorContent?: string
  /** JSON text of a `{ terms: UpgradeTerm[] }`. */
  upgradeTerm: string
}
/** Membership level for a number of days. */
export interface MemberPlan {
  id: Id
  price: Money
  day: number
}
export interface UpgradeTerm {
  /** "order_money", "order_num" or "share_new". */
  bind: string
  value?: Id
}

/** Followed account. `uid` is the user's id, even if the user's shop is followed. */
export interface FollowedUser {
  uid: Id
  avatar?: string
  userName?: string
}
export type Fan = Pick<UserDTO, 'id' | 'avatar' | 'nickName'>

/** Seller's earnings: estimated total, not yet settled, and settled. */
export interface Earnings {
  total: Money
  noSettle: Money
  settle: Money
}

/** Types of notices for sellers. For price offers, see `offerNotices`. */
export const AuditNoticeType = { saleToShip: 25, saleToReceive: 26, saleInAfterSales: 27 } as const

/** Types of notices about changes to catalogue entries: pending, accepted, rejected. */
export const editNoticeTypesByEntry = { album: [9, 10, 11], version: [12, 13, 14], artist: [15, 16, 17] } as const

/** Notice about the review of a change. */
export interface EditNotice {
  id: number
  /** One of `editNotices`. */
  type: number
  /** Title of the entry, and its names in other languages. */
  title: string
  fieldMap?: Partial<Record<RecordField | ArtistField, string>>
  /** Reason for the rejection. */
  content?: string
  createDate: string
}

/**
 * Place of a comment: the community, a product, or an article by its `NewsKind`. `exploration` covers all categories of
 * the dictionary `deep_exploration`.
 */
export const CommentSection = {
  community: 0,
  calendar: 1,
  exploration: 2,
  goods: 13,
  musicNews: 40,
  rankings: 41,
  wanted: 42,
} as const
export type CommentSection = (typeof CommentSection)[keyof typeof CommentSection]
/** Number of unread comments. Sections without any may be missing. */
export type UnreadCommentCounts = Partial<Record<`3_${CommentSection}`, Id>>

/** Comment on the user's content, or a reply to the user. */
export interface CommentNotice extends Pick<Fabulous, 'id' | 'content' | 'pid'> {
  userDTO?: UserDTO
  createDate: string
  /** Replies only: the comment that was replied to. */
  superiorFabulousDTO?: Pick<Fabulous, 'content'>
  /** The commented moment. `url` is a single image. */
  momentsDto?: Partial<Pick<Moment, 'type' | 'url' | 'content'>>
}
export type CommentNoticeFilter = {
  page: number
  limit: number
  /** 0: excludes notices that the user has deleted. */
  isMsgDel: Flag
  /** Type of the commented moment, one of `MomentType`. */
  momentsType: number
  newsType?: number
}

/** Number of unread notices of a type. */
export interface UnreadNoticeCount {
  type: number
  seeCount: number
}
/** Number of unread messages on the user's articles and products. */
export interface UnreadMessageCounts {
  isNews: Id
  isProduct: Id
}
