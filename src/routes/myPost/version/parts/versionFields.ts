import {
  plainTextField,
  type EntryField,
  type FieldTable,
  type ReleaseDate,
  dictItemsField,
  type Track,
  tracksField,
} from '@/catalogue/entryCodec'
import { combineRequests } from '@/kit/combineRequests'
import type { DictEntry } from '@/types/catalogue'
import { ALL_LEVELS, createDictionaryLoader } from '@/utils/dictionaries'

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
export const createVersionDictionaryLoader = () =>
  combineRequests<VersionDictionaries>({
    officially_issued: createDictionaryLoader('officially_issued', ALL_LEVELS),
    nationality: createDictionaryLoader('nationality', ALL_LEVELS),
    album_properties: createDictionaryLoader('album_properties', ALL_LEVELS),
    format_label: createDictionaryLoader('format_label', ALL_LEVELS),
    vinyl_record_size: createDictionaryLoader('vinyl_record_size', ALL_LEVELS),
    vinyl_record_speed: createDictionaryLoader('vinyl_record_speed', ALL_LEVELS),
    channels: createDictionaryLoader('channels', ALL_LEVELS),
    record_quantity_unit: createDictionaryLoader('record_quantity_unit', ALL_LEVELS),
  })

export interface Weight {
  amount: string
  unit: string
}

/** Values of the version form. Optional ones that were never set are undefined, and aren't sent. */
export interface VersionValues {
  chineseName: string
  englishName: string
  officially_issued: DictEntry[]
  Issuing_country: DictEntry[]
  Issue_date: ReleaseDate
  version_information: string
  copyright_licensor?: string
  /** Companies joined by "、". Each consists of a Chinese name, an English name, or both joined by "/". */
  publisher?: string
  manufacturer?: string
  album_properties: DictEntry[]
  record_library_label: DictEntry[]
  /** Rows joined by "、": "2×LP". */
  record_quantity?: string
  /** Rows joined by "、": "红/Red". */
  record_color?: string
  record_size: DictEntry[]
  record_speed: DictEntry[]
  record_weight: Weight
  package_weight: Weight
  channels: DictEntry[]
  /** Rows joined by "、": "南窗唱片:NC-01". */
  catalog_code?: string
  /** Rows joined by "、": "封底:6901234567890". */
  ISBN_code?: string
  /** Rows joined by "、": position on the disc and code, separated by a colon. */
  manufacturing_code?: string
  song_List: Track[]
}

const optionalTextField: EntryField<string | undefined> = { parse: (stored) => stored, serialize: (text) => text }

/**
 * Release date whose month and day stay as they are stored, "3" or "03". `DateRow` pads them when the user confirms the
 * date.
 */
const unpaddedDateField: EntryField<ReleaseDate> = {
  parse(stored = '') {
    const [year = '', month, day] = stored.replaceAll('.', '-').split('-')
    return { year, month, day }
  },
  serialize: ({ year, month, day }) => [year, month, day].filter(Boolean).join('-'),
  isAlwaysSerialized: true,
}

export const weightUnits = ['克/G', '千克/KG', '磅/Lb'] as const
/** Stored as "180克/G". */
const weightField: EntryField<Weight> = {
  parse: (stored = '') => ({
    amount: /^\d*\.?\d+/.exec(stored)?.[0] ?? '',
    unit: weightUnits.find((unit) => stored.replace(/^[\d.]+/, '') === unit) ?? weightUnits[0],
  }),
  serialize: ({ amount, unit }) => (Number(amount) ? amount + unit : ''),
}

export const versionFields = (dictionaries: VersionDictionaries): FieldTable<VersionValues> => ({
  chineseName: plainTextField,
  englishName: plainTextField,
  officially_issued: dictItemsField(dictionaries.officially_issued),
  Issuing_country: dictItemsField(dictionaries.nationality),
  Issue_date: unpaddedDateField,
  version_information: plainTextField,
  copyright_licensor: optionalTextField,
  publisher: optionalTextField,
  manufacturer: optionalTextField,
  album_properties: dictItemsField(dictionaries.album_properties),
  record_library_label: dictItemsField(dictionaries.format_label, { storesRemark: true }),
  record_quantity: optionalTextField,
  record_color: optionalTextField,
  record_size: dictItemsField(dictionaries.vinyl_record_size),
  record_speed: dictItemsField(dictionaries.vinyl_record_speed),
  record_weight: weightField,
  package_weight: weightField,
  channels: dictItemsField(dictionaries.channels),
  catalog_code: optionalTextField,
  ISBN_code: optionalTextField,
  manufacturing_code: optionalTextField,
  song_List: tracksField,
})

/** Whether a release type is official. "非正式发行" (unofficial) also contains "正式发行" (official). */
export const isOfficial = ({ dictName }: DictEntry) => dictName.includes('正式发行') && !dictName.includes('非正式发行')

export const isVinyl = ({ album_properties }: VersionValues) =>
  album_properties.some(({ dictName }) => dictName.includes('黑胶'))

/** Vinyl has additional fields; `channels` is always optional. */
export function hasAllData(version: VersionValues): boolean {
  const { album_properties, record_library_label, record_size, record_speed } = version
  const commonData = [
    album_properties.length,
    record_library_label.length,
    version.record_quantity,
    version.record_color,
    version.package_weight.amount,
    version.catalog_code,
    version.ISBN_code,
    version.manufacturing_code,
  ]
  const vinylData = [record_size.length, record_speed.length, version.record_weight.amount]
  return [...commonData, ...(isVinyl(version) ? vinylData : [])].every(Boolean)
}
