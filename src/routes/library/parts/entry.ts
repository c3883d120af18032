import type { RecordEntry, Song } from '@/types/catalogue'
import { listFromJson } from '@/utils/json'

/** A text with the name of its icon on the picture server. */
export interface Fact {
  icon: string
  text: string
}

export type Contributors = Pick<RecordEntry, 'creatorName' | 'isAnonymous' | 'updatorName' | 'isUpdateAnonymous'>

export interface ListedTrack {
  no: string
  name: string
  /** Names in other languages. */
  others: string[]
  time: string
}

export const tracksOf = ({ fieldMap }: Pick<RecordEntry, 'fieldMap'>): ListedTrack[] =>
  listFromJson<Song>(fieldMap?.song_List).map(({ value0 = '', value1 = '', value2 = '', value3, value4 }) => ({
    no: String(value0),
    name: value1,
    others: [value3, value4].flatMap((it) => it || []),
    time: value2,
  }))
