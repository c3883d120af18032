import {
  changedValues,
  toStoredGenre,
  dictItemField,
  plainTextField,
  type EntryField,
  type FieldTable,
  type TextPair,
} from '@/catalogue/entryCodec'
import { combineRequests } from '@/kit/combineRequests'
import type { ArtistFieldRow, DictEntry, Artist } from '@/types/catalogue'
import type { ChosenArtist } from '@/types/catalogueForms'
import type { CmsContentField } from '@/types/contributions'
import { createDictionaryLoader } from '@/utils/dictionaries'
import { listFromJson } from '@/utils/json'

export interface ArtistDictionaries {
  social_media: DictEntry[]
  recording_languages: DictEntry[]
  music_type: DictEntry[]
  music_style: DictEntry[]
  nationality: DictEntry[]
  sex: DictEntry[]
}
export const createArtistDictionaryLoader = () =>
  combineRequests<ArtistDictionaries>({
    social_media: createDictionaryLoader('social_media'),
    recording_languages: createDictionaryLoader('recording_languages'),
    music_type: createDictionaryLoader('music_type'),
    music_style: createDictionaryLoader('music_style'),
    nationality: createDictionaryLoader('nationality'),
    sex: createDictionaryLoader('sex'),
  })

export interface SocialMediaAccount {
  /** Id of the network in the dictionary `social_media`. */
  value0: DictEntry['id']
  /** Account name. */
  value1: string
  /** Icon of the network. Not saved. */
  value2?: string
}

interface OtherNames {
  artist_chinese_name: string
  artist_english_name: string
  other_translated_names: string
  artist_real_name: string
}
/** `starName` is the original name. */
export interface ArtistNames extends OtherNames {
  starName: string
}

export interface ArtistValues extends OtherNames {
  languages: DictEntry[]
  music_type: DictEntry[]
  music_style: DictEntry[]
  sex?: DictEntry
  region: DictEntry[]
  /** `value0` is the name of a site, `value1` its URL. */
  official_website: TextPair[]
  social_media: SocialMediaAccount[]
  /** Groups that the artist belongs to, and other stage names. */
  associated_information: ChosenArtist[]
}

/** Field with a list of items. `toStored` reduces each item to the properties that are saved. */
const listField = <Item>(toStored: (item: Item) => Partial<Item>): EntryField<Item[]> => ({
  parse: listFromJson,
  serialize: (items) => items.map(toStored),
})
const toStoredItem = ({ dictName, dictValue, id }: DictEntry): DictEntry => ({ dictName, dictValue, id })

export const artistFields = ({ sex }: Pick<ArtistDictionaries, 'sex'>): FieldTable<ArtistValues> => ({
  artist_chinese_name: plainTextField,
  artist_english_name: plainTextField,
  other_translated_names: plainTextField,
  artist_real_name: plainTextField,
  // Languages are stored with the same properties as genres.
  languages: listField(toStoredGenre),
  music_type: listField(toStoredGenre),
  music_style: listField(toStoredGenre),
  // `dictItemField` would drop the `dictValue`, which artists store too.
  sex: { ...dictItemField(sex), serialize: (item) => item && JSON.stringify(toStoredItem(item)) },
  region: listField(toStoredItem),
  official_website: listField(({ value0, value1 }) => ({ value0, value1 })),
  social_media: listField(({ value0, value1 }) => ({ value0, value1 })),
  associated_information: {
    // Old entries contain items without names here.
    parse: (stored) => listFromJson<ChosenArtist>(stored).filter((it) => it.starName),
    serialize: (artists) => artists.map(({ id, pic, starName }) => ({ id, pic, starName })),
  },
})

/**
 * Returns the field rows for saving an artist: the stored rows that are unchanged, followed by those that the user has
 * changed. Fields of the template that have never been filled in are left out.
 */
export function createArtistRows(
  template: CmsContentField[],
  dictionaries: ArtistDictionaries,
  values: ArtistValues,
  entry: Pick<Artist, 'fieldMap' | 'fieldList'> | null,
): ArtistFieldRow[] {
  const changedFields = changedValues(artistFields(dictionaries), values, entry?.fieldMap)
  const unchangedRows = (entry?.fieldList ?? []).filter(({ fieldKey }) => !changedFields.has(fieldKey))
  const changedRows = Array.from(changedFields, ([fieldKey, fieldValue = '']): ArtistFieldRow => {
    // In the template of artists, `fieldValue` is the field's display name.
    const templateField = template.find((it) => it.fieldKey === fieldKey)
    const { fieldValue: fieldName = '', fieldType = '', type = '' } = templateField ?? {}
    return { fieldKey, fieldName: String(fieldName), fieldValue, fieldType, type }
  })
  return [
    ...unchangedRows.map(({ fieldKey, fieldName, fieldValue, fieldType, type }) => ({
      fieldKey,
      fieldName,
      fieldValue,
      fieldType,
      type,
    })),
    ...changedRows,
  ]
}
