import {
  changedFields,
  genreOf,
  oneOf,
  plainText,
  type EntryField,
  type FieldTable,
  type Pair,
} from '@/catalogue/entryCodec'
import { together } from '@/kit/together'
import type { ArtistFieldRow, DictEntry, SingerStar } from '@/types/catalogue'
import type { ChosenArtist } from '@/types/catalogueForms'
import type { CmsContentField } from '@/types/contributions'
import { askDictionary } from '@/utils/dictionaries'
import { listFromJson } from '@/utils/json'

/** The dictionaries of which an artist's form offers a choice. */
export interface ArtistDictionaries {
  social_media: DictEntry[]
  recording_languages: DictEntry[]
  music_type: DictEntry[]
  music_style: DictEntry[]
  nationality: DictEntry[]
  sex: DictEntry[]
}
export const askArtistDictionaries = () =>
  together<ArtistDictionaries>({
    social_media: askDictionary('social_media'),
    recording_languages: askDictionary('recording_languages'),
    music_type: askDictionary('music_type'),
    music_style: askDictionary('music_style'),
    nationality: askDictionary('nationality'),
    sex: askDictionary('sex'),
  })

/** Where an artist can be found: an account on one of the `social_media`. */
export interface Account {
  value0: DictEntry['id']
  value1: string
  /** The icon of the medium; it isn't kept with the account. */
  value2?: string
}

interface OtherNames {
  artist_chinese_name: string
  artist_english_name: string
  other_translated_names: string
  artist_real_name: string
}
/** All names of an artist, that of the records first. */
export interface ArtistNames extends OtherNames {
  starName: string
}

export interface ArtistValues extends OtherNames {
  languages: DictEntry[]
  music_type: DictEntry[]
  music_style: DictEntry[]
  sex?: DictEntry
  region: DictEntry[]
  /** Each the name of a site and its address. */
  official_website: Pair[]
  social_media: Account[]
  associated_information: ChosenArtist[]
}

/** A list whose items have more in the form than the entry keeps. */
const listOf = <Item>(kept: (item: Item) => Partial<Item>): EntryField<Item[]> => ({
  read: listFromJson,
  write: (items) => items.map(kept),
})
const valueOf = ({ dictName, dictValue, id }: DictEntry): DictEntry => ({ dictName, dictValue, id })

export const artistFields = ({ sex }: Pick<ArtistDictionaries, 'sex'>): FieldTable<ArtistValues> => ({
  artist_chinese_name: plainText,
  artist_english_name: plainText,
  other_translated_names: plainText,
  artist_real_name: plainText,
  languages: listOf(genreOf),
  music_type: listOf(genreOf),
  music_style: listOf(genreOf),
  sex: { ...oneOf(sex), write: (item) => item && JSON.stringify(valueOf(item)) },
  region: listOf(valueOf),
  official_website: listOf(({ value0, value1 }) => ({ value0, value1 })),
  social_media: listOf(({ value0, value1 }) => ({ value0, value1 })),
  associated_information: {
    // Early entries kept something else there, which bears no names.
    read: (stored) => listFromJson<ChosenArtist>(stored).filter((it) => it.starName),
    write: (artists) => artists.map(({ id, pic, starName }) => ({ id, pic, starName })),
  },
})

/**
 * The rows that go out for an artist: not the whole template, as for records, but those that the entry has. What the form
 * has changed comes last, the others go back as they are stored.
 */
export function artistRows(
  template: CmsContentField[],
  dictionaries: ArtistDictionaries,
  values: ArtistValues,
  entry: Pick<SingerStar, 'fieldMap' | 'fieldList'> | null,
): ArtistFieldRow[] {
  const changed = changedFields(artistFields(dictionaries), values, entry?.fieldMap)
  const kept = (entry?.fieldList ?? []).filter(({ fieldKey }) => !changed.has(fieldKey))
  const written = Array.from(changed, ([fieldKey, fieldValue = '']): ArtistFieldRow => {
    const { fieldValue: name = '', fieldType = '', type = '' } = template.find((it) => it.fieldKey === fieldKey) ?? {}
    return { fieldKey, fieldName: String(name), fieldValue, fieldType, type }
  })
  return [
    ...kept.map(({ fieldKey, fieldName, fieldValue, fieldType, type }) => ({
      fieldKey,
      fieldName,
      fieldValue,
      fieldType,
      type,
    })),
    ...written,
  ]
}
