import type { RecordEntry, SingerStar, StarRef } from '../../src/types/catalogue'
import { Refusal } from '../answer'

/** Albums, their versions, and artists. */
export class Catalogue {
  readonly records = new Map<number, RecordEntry>()
  readonly artists = new Map<number, SingerStar>()
  /** Albums that users (1) and the operator (2) recommend, the best first. */
  readonly picks: Record<1 | 2, number[]> = { 1: [], 2: [] }

  record(id: number): RecordEntry {
    const record = this.records.get(id)
    if (!record) throw new Refusal('该唱片不存在或已删除')
    return record
  }
  artist(id: number): SingerStar {
    const artist = this.artists.get(id)
    if (!artist) throw new Refusal('该艺术家不存在或已删除')
    return artist
  }
  versionsOf = (album: number) => [...this.records.values()].filter(({ pid }) => pid === album)
}

export const artistsOf = (record: RecordEntry): StarRef[] => JSON.parse(record.star || '[]') as StarRef[]

/** A rejected or new entry is its author's matter; one with a proposed change goes on as it was. */
export const isPublic = ({ state, updator }: Pick<RecordEntry, 'state' | 'updator'>, waiting: number) =>
  state === 1 || (state === waiting && updator !== undefined)
