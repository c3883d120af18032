/** Contributions of users to the catalogue, and their review. */
import type { Flag, Id } from './account'
import type { ArtistFieldRow } from './catalogue'

/** State of records and versions in the operator's review. Only accepted ones are public. */
export const RecordReviewState = { accepted: 1, waiting: 2, refused: 3 } as const
export const ArtistReviewState = { waiting: 0, accepted: 1, refused: 2 } as const
/** State of articles and videos in the operator's review. */
export const ContentReviewState = { waiting: 1, accepted: 2, refused: 3 } as const

/**
 * Field of a form template. The template for records, for example, lists the keys of their `fieldMap`. Forms fill in
 * the values and send back all fields of the template, even those that they don't show.
 */
export interface CmsContentField {
  /** The same for all fields of a template. */
  groupId: number
  fieldKey: string
  /**
   * Plain text, JSON text, or a list, which the server stores as JSON text. If it is absent, the server keeps the
   * stored value.
   */
  fieldValue?: string | unknown[]
  fieldType?: string
  type?: Id
}

/**
 * Album or, with `pid`, version in a request. Without `id` it is a new one. With the `id` of an accepted one, it is a
 * proposed change.
 */
export type RecordDraft = {
  id?: Id
  pid?: Id
  type: 2
  title: string
  pic: string
  /** Image URLs, comma-separated, cover first. */
  url: string
  /** JSON text of a `StarRef[]`. */
  star: string
  /** JSON text of the artists' ids. */
  starId: string
  /** Albums only: introduction, HTML. Versions use the field `version_information`. */
  libraryDetails?: string
  isAnonymous: Flag
  fieldList: CmsContentField[]
  /** `groupId` of the fields. */
  fieldGroup: number
} & Proposal

/** Artist in a request: a new one or, with `id`, a change to an existing one. */
export type ArtistDraft = {
  id?: Id
  starName: string
  pic: string
  imgUrl: string
  brief: string
  isAnonymous: Flag
  fieldList?: ArtistFieldRow[]
  /** Id of the form template. */
  fieldGroup?: number
} & Proposal

/** Additional fields if the draft is a proposed change to an accepted entry. */
type Proposal = {
  /** 1: the author of the change is anonymous. */
  isUpdateAnonymous?: Flag
  updateDescribe?: string
}

/** Numbers of the user's records or versions in each review state. Absent means 0. */
export interface RecordReviewCounts {
  pendingNo?: number
  reviewedNo?: number
  rejectNo?: number
}
/** Numbers of the user's artists or articles in each review state. Absent means 0. */
export interface ReviewCounts {
  checkingNo?: number
  checkSuccessNo?: number
  checkFailNo?: number
}
/** Numbers of the user's videos in each review state. Absent means 0. */
export interface VideoReviewCounts {
  waitCount?: number
  successCount?: number
  failCount?: number
}

/** How many articles the signed-in user has written. */
export interface ArticleTotals {
  /** Calendar entries. */
  calendarNO?: number
  /** Music news and articles in the categories of the dictionary `deep_exploration`. */
  contributionNO?: number
  /** Wanted posts. */
  buyNo?: number
}
/** How many catalogue entries the signed-in user has added. */
export interface EntryTotals {
  /** Artists. */
  starNo?: number
  /** Albums. */
  recordNo?: number
  /** Versions. */
  recordEditionNo?: number
}

/** Main artist of at least one record in the catalogue. */
export interface ArtistGroup {
  /** Name. */
  star: string
  url?: string
  /** Labels, comma-separated. */
  label?: string
}
