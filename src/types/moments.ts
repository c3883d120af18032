import type { AuthenticationMsg, Flag, Id } from './account'
import type { RecordEntry, SingerStar } from './catalogue'
import type { Product } from './shop'

/** What kind of moment it is: a post, a question, a note under an article, or a message under a product. */
export const MomentType = { post: 1, question: 2, interaction: 12, message: 13 } as const
export type MomentType = (typeof MomentType)[keyof typeof MomentType]
/** Those that stand under an article or under goods. For all others `community/postKinds` has a row. */
export type NoteType = typeof MomentType.interaction | typeof MomentType.message

/** What somebody does with a moment or a comment. Having and wanting belong to the catalogue. */
export const FabulousType = { like: 2, comment: 3, collect: 5, have: 6, want: 7 } as const
export type FabulousType = (typeof FabulousType)[keyof typeof FabulousType]

/** The orders of lists of moments and topics. */
export const MomentSortOrder = { mixed: 1, newest: 2, mostViewed: 3, mostCommented: 4, latest: 12 } as const
export type MomentSortOrder = (typeof MomentSortOrder)[keyof typeof MomentSortOrder]

/** What everybody may know of a user. */
export interface UserDTO {
  id: Id
  avatar?: string
  nickName?: string
  provinceName?: string
  cityName?: string
  /** The author of the moment that the comment belongs to. */
  isLandlord?: Flag
  /** The account has no home page. */
  isApiUser?: Flag
}

/** An option of a poll. The editor numbers them from 0 and sends `code` and `name`, the server counts the rest. */
export interface PollOption {
  code: number
  name: string
  count?: number | string
  /** The share of all votes, in percent. */
  proportion?: number | string
  /** 1 on the viewer's choice. */
  isVote?: Flag
}

export interface QyPoll {
  id: number
  title: string
  /** JSON text of a list of PollOption, in the order in which they are shown. */
  optionJson: string
  /** Set when nobody can vote any more. */
  isEnd?: Flag
  isVote?: Flag
  /** "2026-03-20 20:00" */
  endTime: string
}

/** A poll in the list of polls, with the moment that carries it. */
export interface PollRow {
  id: number
  title: string
  participantsNO: number
  momentsId: number
}

/** A topic as moments carry it. */
export interface QyDialogu {
  id: number
  title: string
}
/** A topic of its own; the participants are counted within the time that the list asks for. */
export interface Topic extends QyDialogu {
  subtitle?: string
  posterUrl?: string
  participantsNO: number
  /** Everybody who ever took part. */
  participantsAllNo?: number
  /** The latest of what has been written about it, where topics are listed. */
  momentsList?: Pick<Moment, 'content'>[]
}

/** A category of moments. */
export interface TreeNode {
  id: number
  name: string
}

export interface MomentCount {
  browseCount: number
  fabulousCount: number
  commentCount: number
}

/** A post or question of the community, a note under an article, or a message under a product. */
export interface Moment {
  id: number
  type: MomentType
  /** HTML; plain text in notes and messages. */
  content: string
  /** The addresses of the pictures joined by ",", or that of one video. */
  url?: string
  userId: Id
  userDTO: UserDTO
  authenticationMsg?: AuthenticationMsg
  /** When it was written, in the words in which it is shown. */
  time: string
  count: MomentCount
  isPraise: Flag
  isCollection: Flag
  qyPoll?: QyPoll
  qyDialogu?: QyDialogu
  singerStar?: Pick<SingerStar, 'id' | 'starName' | 'pic' | 'fieldMap'>[]
  /** The record or version that it names. */
  recordLibrary?: Pick<RecordEntry, 'id' | 'pid' | 'title' | 'pic' | 'star' | 'fieldMap'>
  treeId?: number
  treeTitle?: string
  products?: (Pick<Product, 'id' | 'title' | 'pic' | 'salePrice'> & { actId?: Id })[]
  /** The moment for which this one stands. */
  source?: number
  /** The practice question that it is about; its title is HTML. */
  question?: { id: number; title: string; cateId?: number; cateName?: string }
  /** The article or product under which it is written. */
  productIds?: Id
  /** The title of that article, where messages are listed by themselves. */
  newTitle?: string
}

/** A moment as the server answers it. `community/moments` fills what it leaves out. */
export type MomentAnswer = Pick<Moment, 'id' | 'type' | 'userId'> & Partial<Moment>

/** By what the moments of a page are chosen and ordered: at most one subject. */
export type MomentPageQuery = {
  page?: number
  limit?: number
  type?: MomentType
  orderType?: MomentSortOrder
  /** 1: in the mixed order. */
  isWeight?: Flag
  /** 1: recent ones alone. */
  dateType?: Flag
  dialogueId?: Id
  starId?: Id
  libraryId?: Id
  treeId?: Id
}

/** Narrows the moments that the acting user has collected. */
export type CollectedQuery = {
  page: number
  limit: number
  type?: MomentType
  orderType?: MomentSortOrder
  fabulousType?: FabulousType
  userId?: Id
}

/** What the composer sends; the server answers it as the fields of a Moment. */
export type MomentDraft = {
  type: MomentType
  content: string
  url?: string
  treeId?: Id
  dialogueId?: Id
  pollId?: Id
  productsList?: { productId: Id }[]
  singerStarIds?: Id[]
  recordLibrary?: { id: Id }
  isAnonymous?: Flag
  productIds?: Id
}

/** An interaction: a comment, or a reply under one. */
export interface Fabulous {
  id: number
  type: FabulousType
  momentsId: number
  userId: Id
  userDTO: UserDTO
  authenticationMsg?: AuthenticationMsg
  /** Plain text. */
  content: string
  time: string
  praiseNO: number
  isPraise: Flag
  /** The replies under a comment: how many there are, and the first few of them. */
  commentsNo?: number
  plist?: Fabulous[]
  /** On a reply: the comment above it, and the user whom it answers. */
  pid?: number
  toUserId?: Id
  toUserDTO?: UserDTO
  /** On an answer to a reply: that reply. */
  replyId?: number
  /** Where a comment stands; only in the answer that opens it alone. */
  momentsDto?: Pick<Moment, 'id' | 'type' | 'productIds'>
}

/** An interaction as the server answers it. `community/comments` fills what it leaves out. */
export type FabulousAnswer = Pick<Fabulous, 'id' | 'type' | 'momentsId' | 'userId'> &
  Partial<Omit<Fabulous, 'plist'>> & { plist?: FabulousAnswer[] }

/** A new topic. `isExamine` 1: whoever names one that exists means that one. */
export type TopicDraft = {
  title: string
  subtitle?: string
  posterUrl?: string
  isExamine?: Flag
}

/** A poll, new or with the `id` of one that nobody has seen yet. */
export type PollDraft = Pick<QyPoll, 'title' | 'optionJson' | 'endTime'> & {
  id?: Id
}
export type Vote = {
  pollId: Id
  pollOptionCode: number
}

/** A like, a collect or a comment; `pid` names the comment that is meant. */
export type FabulousDraft = {
  type: FabulousType
  momentsId: Id
  pid?: Id
  content?: string
  /** Set under a question. */
  momentsType?: MomentType
  replyId?: Id
  toUserId?: Id
}

/** What somebody reports about a moment; `type` 4 says that it is a report. */
export type ReportDraft = {
  type: 4
  formType?: string
  brief: string
  momentsId: Id
}
