import type { AuthenticationMsg, Flag, Id, Money, UserInfo } from './account'
import type { ArtistField, RecordField } from './catalogue'
import type { Fabulous, Moment, UserDTO } from './moments'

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
  avatar?: string
  nickName?: string
  /** The id of the MemberLevel, and its grade and name; ordinary members have none. */
  level?: Id
  levelGrade?: number
  levelName?: string
  expireTime?: string
}

export interface MemberLevel {
  id: Id
  /** Its grade: 1 is the lowest. */
  level: number
  title: string
  /** The ground of its card, and its badge. */
  pic?: string
  icon?: string
  /** What it brings, as HTML. */
  editorContent?: string
  /** JSON text: { terms: UpgradeTerm[] }. */
  upgradeTerm: string
}
/** A level for so many days. */
export interface MemberPlan {
  id: Id
  price: Money
  day: number
}
/** What it takes to reach a level. */
export interface UpgradeTerm {
  /** "order_money", "order_num" or "share_new". */
  bind: string
  value?: Id
}

/** Whom a user follows; the id is that of the user also where their shop is followed. */
export interface FollowedUser {
  uid: Id
  avatar?: string
  userName?: string
}
export type Fan = Pick<UserDTO, 'id' | 'avatar' | 'nickName'>

/** A seller's earnings: estimated, still to be settled, and settled. */
export interface Earnings {
  total: Money
  noSettle: Money
  settle: Money
}

/** What notices are about: a seller's parcels and requests. Those about price offers are the `offerNotices`. */
export const AuditNoticeType = { saleToShip: 25, saleToReceive: 26, saleInAfterSales: 27 } as const

/** The kinds of notices about the user's changes to the catalogue, for each kind of entry: waiting, accepted, refused. */
export const editNotices = { album: [9, 10, 11], version: [12, 13, 14], artist: [15, 16, 17] } as const

/** How the review of a change has come out so far. */
export interface EditNotice {
  id: number
  /** One of the `editNotices`. */
  type: number
  /** The name of the entry, and its names in other languages. */
  title: string
  fieldMap?: Partial<Record<RecordField | ArtistField, string>>
  /** Why the change was refused. */
  content?: string
  createDate: string
}

/**
 * Where a comment stands: in the community, under goods, or below an article, by its NewsKind; all articles of the
 * exploration count as one kind.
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
/** How many comments the user hasn't seen; a section without any may be missing. */
export type CommentCounts = Partial<Record<`3_${CommentSection}`, Id>>

/** A comment on something that the user has written, or a reply to them. */
export interface CommentNotice extends Pick<Fabulous, 'id' | 'content' | 'pid'> {
  userDTO?: UserDTO
  createDate: string
  /** What a reply answers. */
  superiorFabulousDTO?: Pick<Fabulous, 'content'>
  /** Where it stands. `url` is the address of one picture. */
  momentsDto?: Partial<Pick<Moment, 'type' | 'url' | 'content'>>
}
export type CommentNoticeFilter = {
  page: number
  limit: number
  /** 0 leaves out what the user has cleared. */
  isMsgDel: Flag
  /** What the comments stand under: see MomentType. */
  momentsType: number
  newsType?: number
}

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
