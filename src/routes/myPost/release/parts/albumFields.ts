import {
  companies,
  credits,
  genres,
  oneOf,
  plainText,
  releaseDate,
  someOf,
  tracks,
  type CreditRole,
  type FieldTable,
  type Pair,
  type ReleaseDate,
  type Track,
} from '@/catalogue/entryCodec'
import type { DictEntry, DictType } from '@/types/catalogue'

/** The dictionaries of which an album's form offers a choice, with the levels that it asks for. */
export const albumDictionaries = {
  record_years: 0,
  record_category: 0,
  recording_languages: 1,
  nationality: 1,
  music_type: 1,
  music_style: 1,
} as const satisfies Partial<Record<DictType, 0 | 1>>
export type AlbumDictionaries = Record<keyof typeof albumDictionaries, DictEntry[]>

export interface AlbumValues {
  chineseName: string
  englishName: string
  record_category?: DictEntry
  languages: DictEntry[]
  music_type: DictEntry[]
  music_style: DictEntry[]
  Issue_date: ReleaseDate
  region?: DictEntry
  release_labels: Pair[]
  year?: DictEntry
  credits: CreditRole[]
  song_List: Track[]
}

export const albumFields = (dictionaries: AlbumDictionaries): FieldTable<AlbumValues> => ({
  chineseName: plainText,
  englishName: plainText,
  record_category: oneOf(dictionaries.record_category),
  languages: someOf(dictionaries.recording_languages),
  music_type: genres,
  music_style: genres,
  Issue_date: { ...releaseDate, isRewritten: true },
  region: oneOf(dictionaries.nationality),
  release_labels: companies,
  year: oneOf(dictionaries.record_years),
  credits,
  song_List: tracks,
})
