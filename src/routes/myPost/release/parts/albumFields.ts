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
import { ALL_LEVELS, createDictionaryLoader } from '@/utils/dictionaries'

export interface AlbumDictionaries {
  record_years: DictEntry[]
  record_category: DictEntry[]
  recording_languages: DictEntry[]
  nationality: DictEntry[]
  music_type: DictEntry[]
  music_style: DictEntry[]
}
export const createAlbumDictionaryLoader = () =>
  combineRequests<AlbumDictionaries>({
    record_years: createDictionaryLoader('record_years', ALL_LEVELS),
    record_category: createDictionaryLoader('record_category', ALL_LEVELS),
    recording_languages: createDictionaryLoader('recording_languages'),
    nationality: createDictionaryLoader('nationality'),
    music_type: createDictionaryLoader('music_type'),
    music_style: createDictionaryLoader('music_style'),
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
