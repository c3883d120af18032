import type { Certifications, Flag, Id, Money, UserInfo } from './account'
import type { ArtistField, RecordField } from './catalogue'
import type { MomentComment, Moment, CommunityUser } from './moments'

/** Data for the user centre, the tab with the signed-in user's orders and settings. */
export interface UserCentreInfo {
  id: Id
  nickName: string
  avatar: string
  mobile?: string
  /** Name of the membership level; empty or "LV0" without a membership. */
  level?: string
  /** Number of coupons. */
  coupon: number
  /** Points. */
  integral: number
  /** Number of favourite products. */
  collect: number
  /** Number of orders to be paid. */
  dfk: number
  /** Number of orders to be shipped. */
  yqr: number
  /** Number of shipped orders. */
  yfh: number
  /** Number of completed orders. */
  ywc: number
  isSupplier?: Flag
  /** One of `DistributorState`. */
  isDistriUser?: number
  listShopBase?: UserInfo['listShopBase']
  /** Stores in which the user works. */
  listMerchant?: { id: Id }[]
  authenticationMsg?: Certifications
}

/** Membership of the signed-in user. */
export interface MemberStatus {
  avatar?: string
  nickName?: string
  /** Id of the membership level. Users without a membership have no level, grade or level name. */
  level?: Id
  /** Grade of the membership level; 1 is the lowest. */
  levelGrade?: number
  levelName?: string
  expireTime?: string
}

export interface MemberLevel {
  id: Id
  /** Grade; 1 is the lowest. */
  level: number
  title: string
  /** Background of the membership card. */
  pic?: string
  /** Badge. */
  icon?: string
  /** Benefits, HTML. */
  editorContent?: string
  /** JSON text of a `{ terms: UpgradeTerm[] }`. */
  upgradeTerm: string
}
/** Membership level for a fixed time, which the user can buy. */
export interface MemberPlan {
  id: Id
  price: Money
  /** Duration in days. */
  day: number
}
/** Condition for reaching a membership level. */
export interface UpgradeTerm {
  /** "order_money", "order_num" or "share_new". */
  bind: string
  value?: Id
}

/** User or shop that the signed-in user follows. */
export interface FollowedUser {
  /** Id of the followed user, or of the user to whom the shop belongs. */
  uid: Id
  avatar?: string
  userName?: string
}
export type Fan = Pick<CommunityUser, 'id' | 'avatar' | 'nickName'>

export interface SellerEarnings {
  /** Estimated total. */
  total: Money
  noSettle: Money
  settle: Money
}

/** Types of notices for sellers about the orders they have received. */
export const AuditNoticeType = { saleToShip: 25, saleToReceive: 26, saleInAfterSales: 27 } as const

/** For each kind of catalogue entry: the types of notices about a change that is pending, accepted or rejected. */
export const editNoticeTypesByEntry = { album: [9, 10, 11], version: [12, 13, 14], artist: [15, 16, 17] } as const

/** Notice about the review of a change to a catalogue entry. */
export interface EditNotice {
  id: number
  /** One of the `editNoticeTypesByEntry`. */
  type: number
  title: string
  /** Contains the entry's names in other languages. */
  fieldMap?: Partial<Record<RecordField | ArtistField, string>>
  /** Reason for the rejection. */
  content?: string
  createDate: string
}

/** Where a comment was written: in the community, on a product or on an article. For articles, it is the `NewsKind`. */
export const CommentSection = {
  community: 0,
  calendar: 1,
  /** Articles in all categories of the dictionary `deep_exploration`. */
  exploration: 2,
  goods: 13,
  musicNews: 40,
  rankings: 41,
  wanted: 42,
} as const
export type CommentSection = (typeof CommentSection)[keyof typeof CommentSection]
/** Number of unread comments in each section, such as `3_13` for `CommentSection.goods`. Absent means 0. */
export type UnreadCommentCounts = Partial<Record<`3_${CommentSection}`, Id>>

/** Notice about a comment on the user's content, or about a reply to a comment by the user. */
export interface CommentNotice extends Pick<MomentComment, 'id' | 'content' | 'pid'> {
  userDTO?: CommunityUser
  createDate: string
  /** Replies only: the user's comment. */
  superiorFabulousDTO?: Pick<MomentComment, 'content'>
  /** Moment to which the comment belongs. Its `url` is that of a single image. */
  momentsDto?: Partial<Pick<Moment, 'type' | 'url' | 'content'>>
}
export type CommentNoticeFilter = {
  page: number
  limit: number
  /** 0: only notices that the user hasn't deleted. */
  isMsgDel: Flag
  /** Type of the commented moment, one of `MomentType`. */
  momentsType: number
  /** Articles only: `CommentSection` of the article. */
  newsType?: number
}

export interface UnreadNoticeCount {
  type: number
  /** Number of unread notices, despite the name. */
  seeCount?: number
}
export interface UnreadMessageCounts {
  /** Number of unread notes on the user's articles. */
  isNews: Id
  /** Number of unread notes on the user's products. */
  isProduct: Id
}
