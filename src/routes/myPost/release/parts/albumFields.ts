import {
  companiesField,
  creditsField,
  genresField,
  dictItemField,
  plainTextField,
  releaseDateField,
  dictItemsField,
  tracksField,
  type CreditRole,
  type FieldTable,
  type TextPair,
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
  release_labels: TextPair[]
  year?: DictEntry
  credits: CreditRole[]
  song_List: Track[]
}

export const albumFields = (dictionaries: AlbumDictionaries): FieldTable<AlbumValues> => ({
  chineseName: plainTextField,
  englishName: plainTextField,
  record_category: dictItemField(dictionaries.record_category),
  languages: dictItemsField(dictionaries.recording_languages),
  music_type: genresField,
  music_style: genresField,
  Issue_date: { ...releaseDateField, isAlwaysSerialized: true },
  region: dictItemField(dictionaries.nationality),
  release_labels: companiesField,
  year: dictItemField(dictionaries.record_years),
  credits: creditsField,
  song_List: tracksField,
})
