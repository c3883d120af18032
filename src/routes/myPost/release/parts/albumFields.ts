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
import { together } from '@/kit/together'
import type { DictEntry } from '@/types/catalogue'
import { askDictionary } from '@/utils/dictionaries'

/** The dictionaries of which an album's form offers a choice. */
export interface AlbumDictionaries {
  record_years: DictEntry[]
  record_category: DictEntry[]
  recording_languages: DictEntry[]
  nationality: DictEntry[]
  music_type: DictEntry[]
  music_style: DictEntry[]
}
export const askAlbumDictionaries = () =>
  together<AlbumDictionaries>({
    record_years: askDictionary('record_years', 0),
    record_category: askDictionary('record_category', 0),
    recording_languages: askDictionary('recording_languages'),
    nationality: askDictionary('nationality'),
    music_type: askDictionary('music_type'),
    music_style: askDictionary('music_style'),
  })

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
