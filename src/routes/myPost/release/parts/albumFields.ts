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
import { combineRequests } from '@/kit/combineRequests'
import type { DictEntry } from '@/types/catalogue'
import { fetchDictionary } from '@/utils/dictionaries'

export interface AlbumDictionaries {
  record_years: DictEntry[]
  record_category: DictEntry[]
  recording_languages: DictEntry[]
  nationality: DictEntry[]
  music_type: DictEntry[]
  music_style: DictEntry[]
}
export const fetchAlbumDictionaries = () =>
  combineRequests<AlbumDictionaries>({
    record_years: fetchDictionary('record_years', 0),
    record_category: fetchDictionary('record_category', 0),
    recording_languages: fetchDictionary('recording_languages'),
    nationality: fetchDictionary('nationality'),
    music_type: fetchDictionary('music_type'),
    music_style: fetchDictionary('music_style'),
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
