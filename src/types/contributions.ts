/** Contributions of users to the catalogue, and their review. */
import type { Flag, Id } from './account'
import type { ArtistFieldRow } from './catalogue'

/** Review state of records and versions. Only accepted entries are public. */
export const RecordReviewState = { accepted: 1, waiting: 2, refused: 3 } as const
export const ArtistReviewState = { waiting: 0, accepted: 1, refused: 2 } as const
/** Review state of articles and videos. */
export const ContentReviewState = { waiting: 1, accepted: 2, refused: 3 } as const

/**
 * Field of the form template for records and versions, one for each key of `fieldMap`. Forms send back all fields of
 * the template; fields with unknown keys are sent unchanged.
 */
export interface FormTemplateField {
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
  /** JSON text of a `ArtistRef[]`. */
  star: string
  /** JSON text of the artists' ids. */
  starId: string
  /** Albums only: introduction, HTML. Versions use the field `version_information`. */
  libraryDetails?: string
  isAnonymous: Flag
  fieldList: FormTemplateField[]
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

/** Additional fields if the draft is a proposed change to an accepted entry. */
type Proposal = {
  /** 1: the author of the change is anonymous. */
  isUpdateAnonymous?: Flag
  /** Description of the change. */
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

/** Numbers of articles by the user. */
export interface ArticleTotals {
  /** Calendar entries. */
  calendarNO?: number
  /** Music news and articles in the categories of the dictionary `deep_exploration`. */
  contributionNO?: number
  /** Wanted posts. */
  buyNo?: number
}
/** Numbers of catalogue entries by the user. */
export interface EntryTotals {
  /** Artists. */
  starNo?: number
  /** Albums. */
  recordNo?: number
  /** Versions. */
  recordEditionNo?: number
}

/** Artist by whom the records of the catalogue are grouped. */
export interface ArtistGroup {
  star: string
  url?: string
  /** Labels, comma-separated. */
  label?: string
}
