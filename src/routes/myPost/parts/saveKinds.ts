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
/** The endpoint that saves a record or version can also delete it. */
export type DeletionPayload = { id: Id; isDeleted: 1 }

export interface SaveKind<Draft extends { pic: string }> {
  saveEndpoint: Endpoint<Id | null, Draft | DeletionPayload>
  infoEndpoint: Endpoint<SavedEntry>
  /** Value of `state` while an entry or a change to it is under review. No change can be proposed then. */
  inReviewState: number
  /** Shown if the user submits a proposal in that state. */
  inReviewMessage: string
  /** Loads the user's own entries with the same name, to find a draft whose response was dropped. */
  loadOwnEntries: (draft: Draft) => Promise<Outcome<SavedEntry[]>>
  /** Success page for a new entry. */
  successPage: (id?: Id) => [route: string, query: Query]
}

const firstPage = { page: 1, limit: 10 }

/** `pid` is 0 for albums and -1 for versions. The success page distinguishes them by `successQuery`. */
const recordSaveKind = (name: string, pid: 0 | -1, successQuery: Query): SaveKind<RecordDraft> => ({
  saveEndpoint: library_save,
  infoEndpoint: library_info,
  inReviewState: RecordReviewState.waiting,
  inReviewMessage: `该${name}正在审核中，无法提交修改`,
  loadOwnEntries: ({ title }) =>
    call('GET', library_list, { ...firstPage, pid, userId: signedInUserId(), search: title }),
  successPage: (id) => ['library/addSuccess/addSuccess', { id, ...successQuery }],
})

export const albumSaveKind = recordSaveKind('唱片', 0, { isRelease: 'true' })
export const versionSaveKind = recordSaveKind('唱片版本', -1, { isVersion: '1' })
export const artistSaveKind: SaveKind<ArtistDraft> = {
  saveEndpoint: singer_save,
  infoEndpoint: singer_info,
  inReviewState: ArtistReviewState.waiting,
  inReviewMessage: '该艺术家正在审核中，无法提交修改',
  loadOwnEntries: ({ starName }) => call('GET', singer_list, { ...firstPage, uid: signedInUserId(), search: starName }),
  // Type 2 stands for artists.
  successPage: () => ['myPost/success/index', { type: 2 }],
}
