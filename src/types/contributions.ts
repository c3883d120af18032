/** User contributions to the catalogue and their review. */
import type { Flag, Id } from './account'
import type { ArtistFieldRow } from './catalogue'

/**
 * Review state of records and versions. Only accepted entries are public; changes to them are reviewed as proposals.
 */
export const RecordReviewState = { accepted: 1, waiting: 2, refused: 3 } as const
export const ArtistReviewState = { waiting: 0, accepted: 1, refused: 2 } as const
/** Review state of articles and videos. */
export const ContentReviewState = { waiting: 1, accepted: 2, refused: 3 } as const

/**
 * Field of the form template for records and versions, one for each key of `fieldMap`. Forms send back all fields of
 * the template; fields with unknown keys are sent unchanged.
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

/** New album, or with `pid` a new version. With the `id` of an accepted entry, a proposed change to it. */
export type RecordDraft = {
  id?: Id
  pid?: Id
  type: 2
  title: string
  pic: string
  /** Image URLs, comma-separated, cover first. */
  url: string
  /** JSON text of a `StarRef[]`, and of the list of their ids. */
  star: string
  starId: string
  /** Albums only: introduction, HTML. Versions use the field `version_information`. */
  libraryDetails?: string
  isAnonymous: Flag
  fieldList: CmsContentField[]
  fieldGroup: number
} & Proposal

export type ArtistDraft = {
  id?: Id
  starName: string
  pic: string
  imgUrl: string
  brief: string
  isAnonymous: Flag
  fieldList?: ArtistFieldRow[]
  fieldGroup?: number
} & Proposal

/** Proposed changes only: whether the author is anonymous, and the description of the change. */
type Proposal = { isUpdateAnonymous?: Flag; updateDescribe?: string }

/** Number of the user's entries in each review state; absent means 0. */
export interface RecordReviewCounts {
  pendingNo?: number
  reviewedNo?: number
  rejectNo?: number
}
/** The same for artists and articles. */
export interface ReviewCounts {
  checkingNo?: number
  checkSuccessNo?: number
  checkFailNo?: number
}
export interface VideoReviewCounts {
  waitCount?: number
  successCount?: number
  failCount?: number
}

/** Number of calendar entries, articles and wanted posts by the user. */
export interface ArticleTotals {
  calendarNO?: number
  contributionNO?: number
  buyNo?: number
}
/** Number of artists, albums and versions by the user. */
export interface EntryTotals {
  starNo?: number
  recordNo?: number
  recordEditionNo?: number
}

/** Performing artist, as records are grouped in the catalogue. */
export interface ArtistGroup {
  star: string
  url?: string
  /** Comma-separated. */
  label?: string
}
