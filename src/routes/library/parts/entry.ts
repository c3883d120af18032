import type { RecordEntry, Song } from '@/types/catalogue'
import { listFromJson } from '@/utils/json'

/** A fact about an entry, with the name of its icon on the picture server. */
export interface Fact {
  icon: string
  text: string
}

export type Contributors = Pick<RecordEntry, 'creatorName' | 'isAnonymous' | 'updatorName' | 'isUpdateAnonymous'>

/** Track for display in a track list. */
export interface ListedTrack {
  /** Track number, often a code such as "A1"; may be empty. */
  number: string
  name: string
  /** Names in other languages. */
  otherNames: string[]
  /** Format "4:40"; may be empty. */
  duration: string
}

export const tracksOf = ({ fieldMap }: Pick<RecordEntry, 'fieldMap'>): ListedTrack[] =>
  listFromJson<Song>(fieldMap?.song_List).map(({ value0 = '', value1 = '', value2 = '', value3, value4 }) => ({
    number: String(value0),
    name: value1,
    otherNames: [value3, value4].flatMap((it) => it || []),
    duration: value2,
  }))
