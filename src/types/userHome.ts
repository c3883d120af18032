import type { Certifications, Flag, Id, UserProfile } from './account'
import type { RecordEntry, VersionPrice } from './catalogue'
import { FabulousType } from './moments'

/** Public profile on the user's community and shop pages. */
export interface UserDetail extends Pick<UserProfile, 'brief' | 'shopBrief' | 'interactImg' | 'shopImg' | 'params'> {
  id: Id
  nickName: string
  avatar?: string
  authenticationMsg?: Certifications
  count?: {
    fansNo?: number
    followNo?: number
    /** Number of likes for the user's moments. */
    praiseNo?: number
    /** Number of moments that the user has collected. */
    collectionNo?: number
    /** Average rating as a buyer. */
    avgScore?: number
  }
}

export interface PrivacySettings {
  /** 1: other users can't see the value of the user's records. */
  showOrHide?: Flag
  /** 1: other users can't see which records the user has. */
  showOrHideHave?: Flag
  /** 1: other users can't see which records the user wants. */
  showOrHideWant?: Flag
}

/** A user has two shelves: one lists the versions that the user has, the other one those that the user wants. */
export const ShelfKind = { have: FabulousType.have, want: FabulousType.want } as const
export type ShelfKind = (typeof ShelfKind)[keyof typeof ShelfKind]

/** Version on a user's shelf, with its sale prices. */
export interface HaveWantRow extends RecordEntry, VersionPrice {
  /** Average score. */
  score?: number
  /** Id of the entry on the shelf. */
  fabulousId?: Id
  /** 1: other users can see the version on the shelf. */
  fIsOthersSo?: Flag
}

export type ShelfQuery = {
  page: number
  limit: number
  type: ShelfKind
  userId?: Id
  /** 1: only versions that other users can see. */
  isOthersSo?: 1
  scoreSort?: 'asc' | 'desc'
  /** Sorts by artist. Only without `scoreSort`. */
  starSort?: 'asc'
  searchName?: string
  /** Where to search for `searchName`: 0 everywhere, 1 in the names of artists, 2 in the titles of records. */
  searchType?: 0 | 1 | 2
  libraryYear?: string
  /** Id from the dictionary `music_type`. */
  musicStyle?: number
  /** Id from the dictionary `album_properties`. */
  libraryLabel?: number
}
