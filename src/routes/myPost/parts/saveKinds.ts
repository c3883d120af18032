/** In what the forms of albums, versions and artists differ when they save. */
import { call, type Outcome } from '@/kit/http'
import type { Query } from '@/kit/pages'
import { viewerId } from '@/kit/signIn'
import type { Flag, Id } from '@/types/account'
import type { Endpoint } from '@/types/endpoint'
import { type ArtistDraft, ArtistReviewState, type RecordDraft, RecordReviewState } from '@/types/contributions'
import { library_info, library_list, library_save, singer_info, singer_list, singer_save } from '@/types/endpoints'

/** What all entries have that are reviewed. */
export interface Reviewed {
  id: Id
  pic: string
  state: number
  userId?: Id
  updator?: Id
  isAnonymous?: Flag
  isUpdateAnonymous?: Flag
}
export type Removal = { id: Id; isDeleted: 1 }

export interface SaveKind<Draft extends { pic: string }> {
  save: Endpoint<Id | null, Draft | Removal>
  info: Endpoint<Reviewed>
  /** The state in which an entry is closed for changes, and what users are told then. */
  waiting: number
  underReview: string
  /** The user's own entries of that name, among which an entry is looked for whose answer got lost. */
  findOwn: (draft: Draft) => Promise<Outcome<Reviewed[]>>
  /** The page on which a new entry ends. */
  notice: (id?: Id) => [route: string, query: Query]
}

const firstPage = { page: 1, limit: 10 }

/** Albums have the `pid` 0; -1 asks for the versions of all of them. */
const recordKind = (name: string, pid: 0 | -1, flag: 'isRelease' | 'isVersion'): SaveKind<RecordDraft> => ({
  save: library_save,
  info: library_info,
  waiting: RecordReviewState.waiting,
  underReview: `该${name}正在审核中，无法提交修改`,
  findOwn: ({ title }) => call('GET', library_list, { ...firstPage, pid, userId: viewerId(), search: title }),
  notice: (id) => ['library/addSuccess/addSuccess', { id, [flag]: flag === 'isRelease' ? 'true' : '1' }],
})

export const album = recordKind('唱片', 0, 'isRelease')
export const version = recordKind('唱片版本', -1, 'isVersion')
export const artist: SaveKind<ArtistDraft> = {
  save: singer_save,
  info: singer_info,
  waiting: ArtistReviewState.waiting,
  underReview: '该艺术家正在审核中，无法提交修改',
  findOwn: ({ starName }) => call('GET', singer_list, { ...firstPage, uid: viewerId(), search: starName }),
  notice: () => ['myPost/success/index', { type: 2 }],
}
