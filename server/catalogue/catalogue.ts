import type { RecordEntry, Artist, StarRef } from '../../src/types/catalogue'
import { ArtistReviewState, RecordReviewState } from '../../src/types/contributions'
import { Entries } from './entries'

/** Stored entries always have a `fieldMap`, which is optional in the API types. */
export type StoredRecord = RecordEntry & Required<Pick<RecordEntry, 'fieldMap'>>
export type StoredArtist = Artist & Required<Pick<Artist, 'fieldMap'>>

/**
 * Albums, their versions, and artists. Albums and versions are both in `records`: a version's `pid` is its album's id,
 * an album's is 0.
 */
export class Catalogue {
  readonly records: Entries<StoredRecord>
  readonly artists: Entries<StoredArtist>
  /** Ids of recommended albums by `sugType`: 1 for recommendations by users, 2 for those by the operator. */
  readonly recommendedIds: Record<1 | 2, readonly number[]>

  constructor(original?: Catalogue) {
    this.records = new Entries(RecordReviewState, '该唱片不存在或已删除', original?.records)
    this.artists = new Entries(ArtistReviewState, '该艺术家不存在或已删除', original?.artists)
    this.recommendedIds = { 1: [], 2: [], ...original?.recommendedIds }
  }

  getRecord = (id: number) => this.records.getExisting(id)
  getArtist = (id: number) => this.artists.getExisting(id)
  versionsOf = (albumId: number) => [...this.records.values()].filter(({ pid }) => pid === albumId)
}

export const artistsOf = (record: RecordEntry): StarRef[] => JSON.parse(record.star || '[]') as StarRef[]
