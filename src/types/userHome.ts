import type { AuthenticationMsg, Flag, Id, UserProfile } from './account'
import type { RecordEntry, VersionPrice } from './catalogue'

/** Public profile on the user's community and shop pages. */
export interface UserDetail extends Pick<UserProfile, 'brief' | 'shopBrief' | 'interactImg' | 'shopImg' | 'params'> {
  id: Id
  nickName: string
  avatar?: string
  authenticationMsg?: AuthenticationMsg
  count?: {
    fansNo?: number
    followNo?: number
    /** Likes received by the user's moments, and moments collected by the user. */
    praiseNo?: number
    collectionNo?: number
    /** Average rating as a buyer. */
    avgScore?: number
  }
}

/**
 * What the user hides from others (1: hidden): the value of their records, and the lists of records they have and want.
 */
export interface PrivacySettings {
  showOrHide?: Flag
  showOrHideHave?: Flag
  showOrHideWant?: Flag
}

/** Types of marks on versions. */
export const HAVE_MARK = 6
export const WANT_MARK = 7
export type ShelfKind = typeof HAVE_MARK | typeof WANT_MARK

/** Version that a user has or wants, with its sale prices. */
export interface HaveWantRow extends RecordEntry, VersionPrice {
  score?: number
  /** Id of the mark, and whether other users can see it. */
  fabulousId?: Id
  fIsOthersSo?: Flag
}

export type ShelfQuery = {
  page: number
  limit: number
  type: ShelfKind
  userId?: Id
  /** 1: only marks visible to other users. */
  isOthersSo?: 1
  scoreSort?: 'asc' | 'desc'
  /** Sort by artist; used when `scoreSort` isn't set. */
  starSort?: 'asc'
  searchName?: string
  /** Fields to search: 0 all, 1 artists, 2 records. */
  searchType?: 0 | 1 | 2
  libraryYear?: string
  /** Ids from the dictionaries `music_type` and `album_properties`. */
  musicStyle?: number
  libraryLabel?: number
}
