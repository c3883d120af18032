import type { AuthenticationMsg, Flag, Id } from './account'
import type { RecordEntry } from './catalogue'

/** What an article is about. From 2 to 13 stand the categories of the dictionary `deep_exploration`, by their `dictValue`. */
export const NewsKind = { calendar: 1, musicNews: 40, rankingSummary: 41, wanted: 42 } as const

/** A content article. */
export interface News {
  id: number
  title: string
  pic: string
  /** See NewsKind. */
  type: number
  /** See ContentReviewState. */
  state: number
  releaseTime?: string
  createDate: string
  browseCount: number
  /** The body, HTML. */
  details?: string
  /** The ranking that a summary sums up. */
  rankId?: number
  uid?: Id
  /** Without an id where others have written anonymously. */
  user?: { id?: Id; nickName?: string }
  authenticationMsg?: AuthenticationMsg
  isAnonymous?: Flag
  /** The name of its category. */
  typeName?: string
  /** Why it was refused. */
  remarks?: string
  failedMsg?: string
  /** Of the calendar and of wanted records: the record or version. */
  recordLibrary?: RecordEntry
  /** JSON texts of one dictionary item each. */
  languages?: string
  musicType?: string
  /** Of wanted posts: 1 for a record, 2 for merchandise; the JSON text of a GoodsCategory; and the price as it was typed. */
  purchaseType?: number
  productCategory?: string
  idealPrice?: string
  /** Of ranking summaries: the JSON text of `rankId` and `rankTitle`. */
  params?: string
}

/** A day of the calendar of releases, and how many are announced for it. */
export interface CalendarDay {
  /** "2024-03-05" */
  dataTime: string
  count: number
  /** It stands out, with or without releases. */
  isDay: boolean
}

/** A shop category as forms keep it. */
export interface GoodsCategory {
  cateName: string
  categoryId: Id
}

/** An article as its form sends it. Wanted posts are published at once and say so in `state`. */
export type NewsDraft = {
  id?: Id
  recordLibraryId?: Id
  isAnonymous: Flag
} & Pick<News, 'type' | 'title' | 'pic'> &
  Partial<
    Pick<
      News,
      | 'details'
      | 'releaseTime'
      | 'languages'
      | 'musicType'
      | 'purchaseType'
      | 'productCategory'
      | 'idealPrice'
      | 'params'
      | 'state'
    >
  >
