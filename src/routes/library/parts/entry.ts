import type { RecordEntry, Song } from '@/types/catalogue'
import { nonEmptyTexts } from '@/catalogue/entryTexts'
import { listFromJson } from '@/utils/json'

/** A fact about an entry, such as its release date, shown with an icon. */
export interface Fact {
  /** Name of an icon on the picture server. */
  icon: string
  text: string
}

export type Contributors = Pick<RecordEntry, 'creatorName' | 'isAnonymous' | 'updatorName' | 'isUpdateAnonymous'>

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
    otherNames: nonEmptyTexts([value3, value4]),
    duration: value2,
  }))
