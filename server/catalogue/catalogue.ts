import type { RecordEntry, SingerStar, StarRef } from '../../src/types/catalogue'
import { ArtistReviewState, RecordReviewState } from '../../src/types/contributions'
import { Entries } from './entries'

/** What the stand-in keeps is whole; the app must also bear what lacks its fields. */
export type StoredRecord = RecordEntry & Required<Pick<RecordEntry, 'fieldMap'>>
export type StoredArtist = SingerStar & Required<Pick<SingerStar, 'fieldMap'>>

/** Albums, their versions, and artists. */
export class Catalogue {
  readonly records: Entries<StoredRecord>
  readonly artists: Entries<StoredArtist>
  /** Albums that users (1) and the operator (2) recommend, the best first. */
  readonly picks: Record<1 | 2, readonly number[]>

  constructor(from?: Catalogue) {
    this.records = new Entries(RecordReviewState, '该唱片不存在或已删除', from?.records)
    this.artists = new Entries(ArtistReviewState, '该艺术家不存在或已删除', from?.artists)
    this.picks = { 1: [], 2: [], ...from?.picks }
  }

  record = (id: number) => this.records.entry(id)
  artist = (id: number) => this.artists.entry(id)
  versionsOf = (album: number) => [...this.records.values()].filter(({ pid }) => pid === album)
}

export const artistsOf = (record: RecordEntry): StarRef[] => JSON.parse(record.star || '[]') as StarRef[]
