import {
  plainText,
  type EntryField,
  type FieldTable,
  type ReleaseDate,
  someOf,
  type Track,
  tracks,
} from '@/catalogue/entryCodec'
import { together } from '@/kit/together'
import type { DictEntry } from '@/types/catalogue'
import { askDictionary } from '@/utils/dictionaries'

/** The dictionaries of which a version's form offers a choice. */
export interface VersionDictionaries {
  officially_issued: DictEntry[]
  nationality: DictEntry[]
  album_properties: DictEntry[]
  format_label: DictEntry[]
  vinyl_record_size: DictEntry[]
  vinyl_record_speed: DictEntry[]
  channels: DictEntry[]
  record_quantity_unit: DictEntry[]
}
export const askVersionDictionaries = () =>
  together<VersionDictionaries>({
    officially_issued: askDictionary('officially_issued', 0),
    nationality: askDictionary('nationality', 0),
    album_properties: askDictionary('album_properties', 0),
    format_label: askDictionary('format_label', 0),
    vinyl_record_size: askDictionary('vinyl_record_size', 0),
    vinyl_record_speed: askDictionary('vinyl_record_speed', 0),
    channels: askDictionary('channels', 0),
    record_quantity_unit: askDictionary('record_quantity_unit', 0),
  })

export interface Weight {
  amount: string
  unit: string
}

/** What was never written is absent: then the server gets no value for it. */
export interface VersionValues {
  chineseName: string
  englishName: string
  officially_issued: DictEntry[]
  Issuing_country: DictEntry[]
  Issue_date: ReleaseDate
  version_information: string
  copyright_licensor?: string
  /** Companies joined by "、", each with its name in one language or in two, joined by "/". */
  publisher?: string
  manufacturer?: string
  album_properties: DictEntry[]
  record_library_label: DictEntry[]
  /** Rows joined by "、", here and below: "2×LP" … */
  record_quantity?: string
  /** … "红/Red" … */
  record_color?: string
  record_size: DictEntry[]
  record_speed: DictEntry[]
  record_weight: Weight
  package_weight: Weight
  channels: DictEntry[]
  /** … and "封底:6901234567890". */
  catalog_code?: string
  ISBN_code?: string
  manufacturing_code?: string
  song_List: Track[]
}

const text: EntryField<string | undefined> = { read: (stored) => stored, write: (written) => written }

/** A month of one digit keeps it until somebody confirms the date. */
const dateAsStored: EntryField<ReleaseDate> = {
  read(stored = '') {
    const [year = '', month, day] = stored.replaceAll('.', '-').split('-')
    return { year, month, day }
  },
  write: ({ year, month, day }) => [year, month, day].filter(Boolean).join('-'),
  isRewritten: true,
}

export const weightUnits = ['克/G', '千克/KG', '磅/Lb'] as const
/** "180克/G" */
const weight: EntryField<Weight> = {
  read: (stored = '') => ({
    amount: /^\d+(\.\d+)?/.exec(stored)?.[0] ?? '',
    unit: weightUnits.find((unit) => stored.replace(/^[\d.]+/, '') === unit) ?? weightUnits[0],
  }),
  write: ({ amount, unit }) => (Number(amount) ? amount + unit : ''),
}

export const versionFields = (dictionaries: VersionDictionaries): FieldTable<VersionValues> => ({
  chineseName: plainText,
  englishName: plainText,
  officially_issued: someOf(dictionaries.officially_issued),
  Issuing_country: someOf(dictionaries.nationality),
  Issue_date: dateAsStored,
  version_information: plainText,
  copyright_licensor: text,
  publisher: text,
  manufacturer: text,
  album_properties: someOf(dictionaries.album_properties),
  record_library_label: someOf(dictionaries.format_label, true),
  record_quantity: text,
  record_color: text,
  record_size: someOf(dictionaries.vinyl_record_size),
  record_speed: someOf(dictionaries.vinyl_record_speed),
  record_weight: weight,
  package_weight: weight,
  channels: someOf(dictionaries.channels),
  catalog_code: text,
  ISBN_code: text,
  manufacturing_code: text,
  song_List: tracks,
})

/** "非正式发行" has "正式发行" in it and says the opposite. */
export const isOfficial = ({ dictName }: DictEntry) => dictName.includes('正式发行') && !dictName.includes('非正式发行')

export const isVinyl = ({ album_properties }: VersionValues) =>
  album_properties.some(({ dictName }) => dictName.includes('黑胶'))

/** Whether all data are there that a version of its format has; not every one tells its channels. */
export function hasAllData(version: VersionValues): boolean {
  const { album_properties, record_library_label, record_size, record_speed } = version
  const needed = [
    album_properties.length,
    record_library_label.length,
    version.record_quantity,
    version.record_color,
    version.package_weight.amount,
    version.catalog_code,
    version.ISBN_code,
    version.manufacturing_code,
  ]
  const ofVinyl = [record_size.length, record_speed.length, version.record_weight.amount]
  return [...needed, ...(isVinyl(version) ? ofVinyl : [])].every(Boolean)
}
