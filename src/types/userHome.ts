import type { AuthenticationMsg, Flag, Id, UserProfile } from './account'
import type { RecordEntry, VersionPrice } from './catalogue'

/** What everybody can read about a user, on the user's pages in the shop and in the community. */
export interface UserDetail extends Pick<UserProfile, 'brief' | 'shopBrief' | 'interactImg' | 'shopImg' | 'params'> {
  id: Id
  nickName: string
  avatar?: string
  authenticationMsg?: AuthenticationMsg
  count?: {
    fansNo?: number
    followNo?: number
    /** Likes that the user has received, and moments that the user has collected. */
    praiseNo?: number
    collectionNo?: number
    /** How sellers have rated the user as a buyer. */
    avgScore?: number
  }
}

/** What a user hides from others: what the own records are worth, and the lists of those that the user has and wants. */
export interface HiddenParts {
  showOrHide?: Flag
  showOrHideHave?: Flag
  showOrHideWant?: Flag
}

/** The marks of versions that users have, or want. */
export const HAVE = 6
export const WANT = 7
export type ShelfKind = typeof HAVE | typeof WANT

/** A version that a user has or wants, with what it sells for. */
export interface HaveWantRow extends RecordEntry, VersionPrice {
  score?: number
  /** The mark itself, and whether others may see it. */
  fabulousId?: Id
  fIsOthersSo?: Flag
}

/** How a user's list of marks is narrowed and ordered. */
export type ShelfQuery = {
  page: number
  limit: number
  type: ShelfKind
  userId?: Id
  /** 1: only what others may see. */
  isOthersSo?: 1
  scoreSort?: 'asc' | 'desc'
  /** By artist, where no score is asked for. */
  starSort?: 'asc'
  searchName?: string
  /** In what the words are looked for: everything, artists or records. */
  searchType?: 0 | 1 | 2
  libraryYear?: string
  /** Items of the dictionaries `music_type` and `album_properties`. */
  musicStyle?: number
  libraryLabel?: number
}
