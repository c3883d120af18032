/** What the detail pages of the catalogue read out of an entry. */
import type { RecordEntry, Song } from '@/types/catalogue'
import { listFromJson } from '@/utils/json'

/** A fact beside a small drawing of the picture server. */
export interface Fact {
  icon: string
  text: string
}

/** Who wrote an entry and who changed it last; each may wish to stay unknown. */
export type Contributed = Pick<RecordEntry, 'creatorName' | 'isAnonymous' | 'updatorName' | 'isUpdateAnonymous'>

export interface Track {
  no: string
  name: string
  /** Its names in other languages. */
  others: string[]
  time: string
}

export const tracksOf = ({ fieldMap }: Pick<RecordEntry, 'fieldMap'>): Track[] =>
  listFromJson<Song>(fieldMap?.song_List).map(({ value0 = '', value1 = '', value2 = '', value3, value4 }) => ({
    no: String(value0),
    name: value1,
    others: [value3, value4].flatMap((it) => it || []),
    time: value2,
  }))
