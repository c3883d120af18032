/** How albums, versions and artists are saved. */
import { call, type Outcome } from '@/kit/http'
import type { Query } from '@/kit/pages'
import { signedInUserId } from '@/kit/signIn'
import type { Flag, Id } from '@/types/account'
import type { Endpoint } from '@/types/endpoint'
import { type ArtistDraft, ArtistReviewState, type RecordDraft, RecordReviewState } from '@/types/contributions'
import { library_info, library_list, library_save, singer_info, singer_list, singer_save } from '@/types/endpoints'

export interface SavedEntry {
  id: Id
  pic: string
  state: number
  userId?: Id
  updator?: Id
  isAnonymous?: Flag
  isUpdateAnonymous?: Flag
}
export type DeletionPayload = { id: Id; isDeleted: 1 }

export interface SaveKind<Draft extends { pic: string }> {
  save: Endpoint<Id | null, Draft | DeletionPayload>
  info: Endpoint<SavedEntry>
  /** State in which no change to an entry can be proposed, and the message shown then. */
  waiting: number
  underReview: string
  /** Loads the user's own entries with the same name, to find a draft whose response was dropped. */
  findOwn: (draft: Draft) => Promise<Outcome<SavedEntry[]>>
  /** Success page for a new entry. */
  notice: (id?: Id) => [route: string, query: Query]
}

const firstPage = { page: 1, limit: 10 }

/** `pid` 0 lists albums, -1 lists versions. */
const recordKind = (name: string, pid: 0 | -1, flag: 'isRelease' | 'isVersion'): SaveKind<RecordDraft> => ({
  save: library_save,
  info: library_info,
  waiting: RecordReviewState.waiting,
  underReview: `该${name}正在审核中，无法提交修改`,
  findOwn: ({ title }) => call('GET', library_list, { ...firstPage, pid, userId: signedInUserId(), search: title }),
  notice: (id) => ['library/addSuccess/addSuccess', { id, [flag]: flag === 'isRelease' ? 'true' : '1' }],
})

export const album = recordKind('唱片', 0, 'isRelease')
export const version = recordKind('唱片版本', -1, 'isVersion')
export const artist: SaveKind<ArtistDraft> = {
  save: singer_save,
  info: singer_info,
  waiting: ArtistReviewState.waiting,
  underReview: '该艺术家正在审核中，无法提交修改',
  findOwn: ({ starName }) => call('GET', singer_list, { ...firstPage, uid: signedInUserId(), search: starName }),
  notice: () => ['myPost/success/index', { type: 2 }],
}
