import type { Certifications, Flag, Id } from './account'
import type { RecordEntry, Artist } from './catalogue'
import type { Product } from './shop'

export const MomentType = { post: 1, question: 2, articleNote: 12, productNote: 13 } as const
export type MomentType = (typeof MomentType)[keyof typeof MomentType]
/** Notes are short comments on an article or a product. Moments of all other types are posts in the community. */
export type NoteType = typeof MomentType.articleNote | typeof MomentType.productNote

/** What users do with moments, comments and catalogue versions. The server calls an interaction `fabulous`. */
export const FabulousType = {
  like: 2,
  comment: 3,
  collect: 5,
  /** Versions only. */
  have: 6,
  /** Versions only. */
  want: 7,
} as const
export type FabulousType = (typeof FabulousType)[keyof typeof FabulousType]

/**
 * `newest` and `latest` are two codes for the same order, the newest moments first. `mixed` is the server's own order.
 */
export const MomentSortOrder = {
  mixed: 1,
  newest: 2,
  mostViewed: 3,
  mostCommented: 4,
  latest: 12,
} as const
export type MomentSortOrder = (typeof MomentSortOrder)[keyof typeof MomentSortOrder]

/** Author of a moment or comment. */
export interface CommunityUser {
  id: Id
  avatar?: string
  nickName?: string
  provinceName?: string
  cityName?: string
  /** 1: the user is the author of the moment. */
  isLandlord?: Flag
  /** 1: the account has no profile page. */
  isApiUser?: Flag
}

/** Option of a poll. Requests contain only `code` and `name`. */
export interface PollOption {
  /** Counted from 0. */
  code: number
  name: string
  /** Number of votes. */
  count?: number | string
  /** Share of all votes, in percent. */
  proportion?: number | string
  /** 1: the viewer voted for this option. */
  isVote?: Flag
}

export interface PollDetail {
  id: number
  title: string
  /** JSON text of a `PollOption[]`, in display order. */
  optionJson: string
  /** 1: voting has ended. */
  isEnd?: Flag
  /** 1: the viewer has voted. */
  isVote?: Flag
  /** "2026-03-20 20:00" */
  endTime: string
}

export interface PollRow {
  id: number
  title: string
  participantsNO: number
  /** Id of the moment that contains the poll. */
  momentsId: number
}

export interface TopicRef {
  id: number
  title: string
}

export interface Topic extends TopicRef {
  subtitle?: string
  posterUrl?: string
  /** Number of participants in the period that the request specifies with `dateType`. */
  participantsNO: number
  /** Number of participants since the topic was created. */
  participantsAllNo?: number
  /** Only in the list of topics: the latest moments about the topic. */
  momentsList?: Pick<Moment, 'content'>[]
}

export interface MomentCategory {
  id: number
  name: string
}

export interface MomentCount {
  /** Number of views. */
  browseCount: number
  /** Number of likes. */
  fabulousCount: number
  commentCount: number
}

/** Post or question in the community, or a note on an article or a product. */
export interface Moment {
  id: number
  type: MomentType
  /** HTML in posts, plain text in notes. */
  content: string
  /** Image URLs, comma-separated, or the URL of a video. */
  url?: string
  userId: Id
  userDTO: CommunityUser
  authenticationMsg?: Certifications
  /** Creation time, formatted for display. */
  time: string
  count: MomentCount
  /** 1: the signed-in user likes the moment. */
  isPraise: Flag
  /** 1: the signed-in user has collected the moment. */
  isCollection: Flag
  qyPoll?: PollDetail
  qyDialogu?: TopicRef
  singerStar?: Pick<Artist, 'id' | 'starName' | 'pic' | 'fieldMap'>[]
  /** Linked record or version. */
  recordLibrary?: Pick<RecordEntry, 'id' | 'pid' | 'title' | 'pic' | 'star' | 'fieldMap'>
  /** Id of the `MomentCategory`. */
  treeId?: number
  /** Name of the `MomentCategory`. */
  treeTitle?: string
  /** Linked products. `actId` is the id of the activity product, if the product is part of an activity. */
  products?: (Pick<Product, 'id' | 'title' | 'pic' | 'salePrice'> & { actId?: Id })[]
  /** Id of the original moment, if this moment refers to another one. */
  source?: number
  /** Linked practice question. The title is HTML. */
  question?: { id: number; title: string; cateId?: number; cateName?: string }
  /** Notes only: id of the article or product. */
  productIds?: Id
  /** Only in the list of notes that the user has received: title of the article. */
  newTitle?: string
}

/** Moment in a response. `community/moments` fills in missing fields. */
export type MomentResponse = Pick<Moment, 'id' | 'type' | 'userId'> & Partial<Moment>

/** Filter and sort order for moments. Only one of the ids can be used at a time. */
export type MomentPageQuery = {
  page?: number
  limit?: number
  type?: MomentType
  orderType?: MomentSortOrder
  /** 1: sorts by weight. Only with `MomentSortOrder.mixed`. */
  isWeight?: Flag
  /** 1: only recent moments. */
  dateType?: Flag
  /** Id of the topic. */
  dialogueId?: Id
  /** Id of the artist. */
  starId?: Id
  /** Id of the record or version. */
  libraryId?: Id
  /** Id of the category. */
  treeId?: Id
}

/** Query for the moments that a user has collected. */
export type CollectedQuery = {
  page: number
  limit: number
  type?: MomentType
  orderType?: MomentSortOrder
  /** `FabulousType.collect`. */
  fabulousType?: FabulousType
  userId?: Id
}

export type MomentDraft = {
  type: MomentType
  content: string
  /** Image URLs, comma-separated, or the URL of a video. */
  url?: string
  /** Id of the category. */
  treeId?: Id
  /** Id of the topic. */
  dialogueId?: Id
  pollId?: Id
  productsList?: { productId: Id }[]
  singerStarIds?: Id[]
  recordLibrary?: { id: Id }
  isAnonymous?: Flag
  /** Notes only: id of the article or product. */
  productIds?: Id
}

/** Comment, or a reply to one. */
export interface MomentComment {
  id: number
  type: FabulousType
  momentsId: number
  userId: Id
  userDTO: CommunityUser
  authenticationMsg?: Certifications
  /** Plain text. */
  content: string
  /** Creation time, formatted for display. */
  time: string
  /** Number of likes. */
  praiseNO: number
  /** 1: the signed-in user likes the comment. */
  isPraise: Flag
  /** Comments only: number of replies. */
  commentsNo?: number
  /** Comments only: the first few replies. */
  plist?: MomentComment[]
  /** Replies only: id of the comment. */
  pid?: number
  /** Replies only: user to whom the reply is addressed. */
  toUserId?: Id
  toUserDTO?: CommunityUser
  /** Replies to a reply only: id of that reply. */
  replyId?: number
  /** Moment to which the comment belongs. Only in the response for a single comment. */
  momentsDto?: Pick<Moment, 'id' | 'type' | 'productIds'>
}

/** Comment in a response. `community/comments` fills in missing fields. */
export type CommentResponse = Pick<MomentComment, 'id' | 'type' | 'momentsId' | 'userId'> &
  Partial<Omit<MomentComment, 'plist'>> & { plist?: CommentResponse[] }

export type TopicDraft = {
  title: string
  subtitle?: string
  posterUrl?: string
  /** 1: if there is already a topic with this title, the server returns it instead of an error. */
  isExamine?: Flag
}

/** New poll, or with `id` a change to a poll that isn't published yet. */
export type PollDraft = Pick<PollDetail, 'title' | 'optionJson' | 'endTime'> & {
  id?: Id
}
export type Vote = {
  pollId: Id
  pollOptionCode: number
}

/** New interaction with a moment: a like, a collection or a comment. */
export type InteractionDraft = {
  type: FabulousType
  momentsId: Id
  /** Comment that the user likes or replies to. */
  pid?: Id
  content?: string
  /** Set only if the moment is a question. */
  momentsType?: MomentType
  replyId?: Id
  toUserId?: Id
}

/** Report of a moment. */
export type ReportDraft = {
  /** Code of the report form. */
  type: 4
  /** Reason for the report: `dictName` of an entry of the dictionary `report_type`. */
  formType?: string
  /** Explanation by the user. */
  brief: string
  momentsId: Id
}
