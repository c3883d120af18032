/** What users send to add to the catalogue, and what the server answers about it. */
import type { Flag, Id } from './account'
import type { ArtistFieldRow } from './catalogue'

/** Where a record or a version stands. Only an accepted one is in the catalogue, and it changes by proposals. */
export const RecordReviewState = { accepted: 1, waiting: 2, refused: 3 } as const
/** The same for an artist. */
export const ArtistReviewState = { waiting: 0, accepted: 1, refused: 2 } as const
/** The same for an article and for a user's video. */
export const ContentReviewState = { waiting: 1, accepted: 2, refused: 3 } as const

/**
 * A row of the template from which records and versions are saved: one key of the entry's `fieldMap`. Forms send back all
 * rows that they got, those of unknown keys as they are stored.
 */
export interface CmsContentField {
  /** The same in all rows of a template. */
  groupId: number
  fieldKey: string
  /** Plain text, JSON text, or a list, which the server keeps as its JSON text. A row without it keeps what is stored. */
  fieldValue?: string | unknown[]
  fieldType?: string
  type?: Id
}

/** An album or, with `pid`, a version of one. With the `id` of an accepted entry it is a proposal to change it. */
export type RecordDraft = {
  id?: Id
  pid?: Id
  type: 2
  title: string
  pic: string
  /** All picture addresses joined by ",", the cover first. */
  url: string
  /** JSON text of a list of StarRef, and of the list of their ids. */
  star: string
  starId: string
  /** An album's introduction, HTML; a version's stands in its `version_information`. */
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

/** What only a proposal carries: whether its author stays unknown, and what they say they have changed. */
type Proposal = { isUpdateAnonymous?: Flag; updateDescribe?: string }

/** How many entries a user has in each state of review; what is absent is none. */
export interface RecordCount {
  pendingNo?: number
  reviewedNo?: number
  rejectNo?: number
}
/** The same for artists and for articles. */
export interface ReviewCount {
  checkingNo?: number
  checkSuccessNo?: number
  checkFailNo?: number
}
/** The same for videos. */
export interface VideoCount {
  waitCount?: number
  successCount?: number
  failCount?: number
}

/** How much a user has contributed: days of the calendar, articles and wanted posts … */
export interface ContentTotals {
  calendarNO?: number
  contributionNO?: number
  buyNo?: number
}
/** … and artists, records and versions. */
export interface EntryTotals {
  starNo?: number
  recordNo?: number
  recordEditionNo?: number
}

/** A performing artist as the catalogue groups its records. */
export interface ArtistGroup {
  star: string
  /** A picture. */
  url?: string
  /** Labels joined by ",". */
  label?: string
}
