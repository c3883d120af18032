import type { Certifications, Flag, Id } from './account'
import type { RecordEntry } from './catalogue'

/** Types of articles. The types 2 to 13 are the values (`dictValue`) in the dictionary `deep_exploration`. */
export const NewsKind = { calendar: 1, musicNews: 40, rankingSummary: 41, wanted: 42 } as const

/** What the author of a wanted post wants to buy. Value of `purchaseType`. */
export const WantedType = { record: 1, merchandise: 2 } as const

/** Article by a user. */
export interface News {
  id: number
  title: string
  pic: string
  /** One of `NewsKind`, or a category from 2 to 13. */
  type: number
  /** One of `ContentReviewState`. */
  state: number
  releaseTime?: string
  createDate: string
  browseCount: number
  /** Body, HTML. */
  details?: string
  /** Ranking summaries only: id of the ranking. */
  rankId?: number
  /** Id of the author. */
  uid?: Id
  /** Author. `id` is absent for anonymous articles by other users. */
  user?: { id?: Id; nickName?: string }
  authenticationMsg?: Certifications
  isAnonymous?: Flag
  typeName?: string
  /** Reason for the rejection. If it is empty, `failedMsg` contains the reason. */
  remarks?: string
  failedMsg?: string
  /** Calendar entries and wanted posts only: the record or version. */
  recordLibrary?: RecordEntry
  /** JSON text of a `DictEntry`: the language of the music. */
  languages?: string
  /** JSON text of a `DictEntry`: the genre of the music. */
  musicType?: string
  /** Wanted posts only: one of `WantedType`. */
  purchaseType?: number
  /** Wanted posts only: JSON text of a `GoodsCategory`. */
  productCategory?: string
  /** Wanted posts only: the price as the author has typed it. */
  idealPrice?: string
  /** Ranking summaries only: JSON text of an object with `rankId` and `rankTitle`. */
  params?: string
}

/** Day of the release calendar, with the number of releases. */
export interface CalendarDay {
  /** "2024-03-05" */
  dataTime: string
  count: number
  /** Whether the day is highlighted. This doesn't depend on `count`. */
  isDay: boolean
}

/** Category of the record or merchandise that a wanted post is about. */
export interface GoodsCategory {
  cateName: string
  categoryId: Id
}

/** Article in a request. For wanted posts, `state` must be `accepted`: they are published without a review. */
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
