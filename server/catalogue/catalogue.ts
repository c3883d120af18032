import type { RecordEntry, SingerStar, StarRef } from '../../src/types/catalogue'
import { Refusal } from '../answer'

/** What the stand-in keeps is whole; the app must also bear what lacks its fields. */
export type StoredRecord = RecordEntry & Required<Pick<RecordEntry, 'fieldMap'>>
export type StoredArtist = SingerStar & Required<Pick<SingerStar, 'fieldMap'>>

/** Albums, their versions, and artists. A change puts a new entry in the place of the old one. */
export class Catalogue {
  readonly records: Map<number, Readonly<StoredRecord>>
  readonly artists: Map<number, Readonly<StoredArtist>>
  /** Albums that users (1) and the operator (2) recommend, the best first. */
  readonly picks: Record<1 | 2, readonly number[]>

  constructor(from?: Catalogue) {
    this.records = new Map(from?.records)
    this.artists = new Map(from?.artists)
    this.picks = { 1: [], 2: [], ...from?.picks }
  }

  record(id: number): StoredRecord {
    const record = this.records.get(id)
    if (!record) throw new Refusal('该唱片不存在或已删除')
    return record
  }
  artist(id: number): StoredArtist {
    const artist = this.artists.get(id)
    if (!artist) throw new Refusal('该艺术家不存在或已删除')
    return artist
  }
  versionsOf = (album: number) => [...this.records.values()].filter(({ pid }) => pid === album)
}

export const artistsOf = (record: RecordEntry): StarRef[] => JSON.parse(record.star || '[]') as StarRef[]

/** The states of entries: accepted ones have 1, those that await a review 2 (records) or 0 (artists). */
const WAITING = [0, 2]

/** New and rejected entries are their authors' matter; one with a proposed change goes on as it was. */
export const isPublic = ({ state, updator }: RecordEntry | SingerStar) =>
  state === 1 || (WAITING.includes(state) && updator !== undefined)
