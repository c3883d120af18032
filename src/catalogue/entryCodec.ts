/**
 * Converts an entry's `fieldMap` to form values and back. Each form has a table with an `EntryField` for every key that
 * it edits. The values of all other keys, and values that the user hasn't changed, are sent back as stored.
 */
import type { Credit, DictEntry, ReleaseLabel, Song } from '@/types/catalogue'
import type { ChosenSong } from '@/types/catalogueForms'
import type { CmsContentField } from '@/types/contributions'
import { fromJson, listFromJson } from '@/utils/json'

type FieldMap = Partial<Record<string, string>>

export interface EntryField<Value> {
  /** Returns the form's initial value if nothing is stored or the stored text is malformed. */
  parse: (storedText?: string) => Value
  /** Returns the value to send; `undefined` if the value was never set. */
  serialize: (value: Value) => CmsContentField['fieldValue']
  /** Sends the value in the current format even if the user hasn't changed it. */
  isAlwaysSerialized?: boolean
}
export type FieldTable<Values> = { [Key in keyof Values]: EntryField<Values[Key]> }

export function parseFields<Values extends object>(fields: FieldTable<Values>, storedFields: FieldMap = {}): Values {
  const values: Partial<Values> = {}
  for (const key in fields) values[key] = fields[key].parse(storedFields[key])
  return values as Values
}

const isChanged = <Value>(field: EntryField<Value>, value: Value, storedText?: string) =>
  JSON.stringify(field.serialize(value)) !== JSON.stringify(field.serialize(field.parse(storedText)))

/**
 * Value to send for a key of an existing entry. Unchanged values are sent as stored, unless `isAlwaysSerialized` is
 * set. The server stores all values as text, but expects some lists as arrays; their stored JSON text is parsed first.
 */
function valueToSend<Value>(
  field: EntryField<Value>,
  value: Value,
  storedText?: string,
): CmsContentField['fieldValue'] {
  const newValue = field.serialize(value)
  if (isChanged(field, value, storedText) || field.isAlwaysSerialized) return newValue
  const storedList = Array.isArray(newValue) ? fromJson(storedText) : undefined
  return Array.isArray(storedList) ? storedList : storedText
}

/** Fills the fields of a template with the form's values. Omit `storedFields` for a new entry. */
export function fillTemplate<Values extends object>(
  template: CmsContentField[],
  fields: FieldTable<Values>,
  values: Values,
  storedFields?: FieldMap,
): CmsContentField[] {
  const isFormKey = (key: PropertyKey): key is keyof Values => key in fields
  return template.map((templateField) => {
    const key = templateField.fieldKey
    if (!isFormKey(key)) return { ...templateField, fieldValue: storedFields?.[key] ?? templateField.fieldValue }
    const field = fields[key]
    const value = values[key]
    const fieldValue = storedFields
      ? valueToSend(field, value, storedFields[templateField.fieldKey])
      : field.serialize(value)
    return { ...templateField, fieldValue }
  })
}

/** Returns the values changed in the form, by key, for entries that don't send their whole template. */
export function changedValues<Values extends object>(
  fields: FieldTable<Values>,
  values: Values,
  storedFields: FieldMap = {},
): Map<string, CmsContentField['fieldValue']> {
  const changed = new Map<string, CmsContentField['fieldValue']>()
  for (const key in fields) {
    if (isChanged(fields[key], values[key], storedFields[key])) changed.set(key, fields[key].serialize(values[key]))
  }
  return changed
}

// ---- field types

export const plainTextField: EntryField<string> = { parse: (storedText = '') => storedText, serialize: (text) => text }

const isIncludedIn = (items: Pick<DictEntry, 'id'>[]) => (item: DictEntry) =>
  items.some(({ id }) => String(id) === String(item.id))

/**
 * Replaces stored items with the dictionary's current ones, in its order. Items missing from the dictionary are kept at
 * the end, so that saving the form doesn't drop them.
 */
const matchWithDictionary = (dictionary: DictEntry[], storedItems: DictEntry[]): DictEntry[] => [
  ...dictionary.filter(isIncludedIn(storedItems)),
  ...storedItems.filter((item) => item.dictName && !isIncludedIn(dictionary)(item)),
]

export const dictItemField = (dictionary: DictEntry[]): EntryField<DictEntry | undefined> => ({
  parse(storedText) {
    const item = fromJson<DictEntry>(storedText)
    return item && matchWithDictionary(dictionary, [item])[0]
  },
  serialize: (item) => item && JSON.stringify({ id: item.id, dictName: item.dictName }),
})

/** With `storesRemark`, the entry also stores the items' second names (`remark`). */
export const dictItemsField = (dictionary: DictEntry[], { storesRemark = false } = {}): EntryField<DictEntry[]> => ({
  parse: (storedText) => matchWithDictionary(dictionary, listFromJson(storedText)),
  serialize: (items) =>
    JSON.stringify(items.map(({ id, dictName, remark }) => ({ id, dictName, ...(storesRemark && { remark }) }))),
})

/**
 * Reduces a genre or style to the properties that entries store, which suffice to display it without the dictionary.
 */
export const toStoredGenre = ({ dictName, dictValue, remark, id }: DictEntry): DictEntry => ({
  dictName,
  dictValue,
  remark,
  id,
})
export const genresField: EntryField<DictEntry[]> = {
  parse: listFromJson,
  serialize: (items) => JSON.stringify(items.map(toStoredGenre)),
}

/** `day` is set only if `month` is. */
export interface ReleaseDate {
  year: string
  month?: string
  day?: string
}
const twoDigits = (text?: string) => (text ? text.padStart(2, '0') : undefined)

/** Format "2001-05-03", "2001-05" or "2001"; older entries use "2001.5.3". */
export const releaseDateField: EntryField<ReleaseDate> = {
  parse(storedText = '') {
    const [year = '', month, day] = storedText.replaceAll('.', '-').split('-')
    return { year, month: twoDigits(month), day: twoDigits(day) }
  },
  serialize: ({ year, month, day }) => [year, twoDigits(month), twoDigits(day)].filter(Boolean).join('-'),
}

/** Track in the form. Entries store it as a `Song`. */
export interface Track extends ChosenSong {
  musicChineseName?: string
  musicEnglishName?: string
}
export const tracksField: EntryField<Track[]> = {
  parse: (storedText) =>
    listFromJson<Song>(storedText).map((song) => ({
      musicCode: song.value0,
      musicName: song.value1,
      musicTime: song.value2,
      musicChineseName: song.value3,
      musicEnglishName: song.value4,
    })),
  serialize: (tracks) =>
    tracks.map(({ musicCode = '', musicName = '', musicTime = '', musicChineseName, musicEnglishName }) => ({
      value0: musicCode,
      value1: musicName,
      value2: musicTime,
      ...(musicChineseName && { value3: musicChineseName }),
      ...(musicEnglishName && { value4: musicEnglishName }),
    })),
}

export interface CreditRole {
  chineseName: string
  englishName: string
  /** Artists, each as "name/id"; an empty text if there are none. */
  value: string[] | ''
}
const defaultRoles = (): CreditRole[] => [
  { chineseName: '演唱', englishName: 'Vocal', value: '' },
  { chineseName: '作词', englishName: 'Lyrics', value: '' },
  { chineseName: '作曲', englishName: 'Compose', value: '' },
]
export const creditsField: EntryField<CreditRole[]> = {
  parse(storedText) {
    const credits = listFromJson<Credit>(storedText)
    if (!credits[0]?.value0) return defaultRoles()
    return credits.map(({ value0 = '', value1 = '', value2 }) => ({
      chineseName: value0,
      englishName: value1,
      value: Array.isArray(value2) ? value2 : '',
    }))
  },
  serialize: (roles) =>
    roles.map(({ chineseName, englishName, value }) => ({ value0: chineseName, value1: englishName, value2: value })),
}

/** Two related texts: a name in two languages, or a company and its catalogue number. */
export type TextPair = Required<ReleaseLabel>
export const emptyTextPair = (): TextPair => ({ value0: '', value1: '' })

/** The form always has at least one row to fill in. */
export const companiesField: EntryField<TextPair[]> = {
  parse(storedText) {
    const companies = listFromJson<ReleaseLabel>(storedText).map((it) => ({ ...emptyTextPair(), ...it }))
    return companies.length ? companies : [emptyTextPair()]
  },
  serialize: (rows) => rows.map(({ value0, value1 }) => ({ value0, value1 })),
}

// ---- text pairs that versions store as plain text instead of JSON

/** Splits a row such as "红/Red" at the first separator. Without a separator, the whole row is the first text. */
export function parsePair(row: string, separator: string): TextPair {
  const separatorIndex = row.indexOf(separator)
  return separatorIndex < 0
    ? { value0: row, value1: '' }
    : { value0: row.slice(0, separatorIndex), value1: row.slice(separatorIndex + separator.length) }
}
/** Parses rows such as "红/Red、蓝/Blue" or "南窗唱片:NC-01、…". */
export const parsePairs = (text: string | undefined, separator: string): TextPair[] =>
  (text ?? '')
    .split('、')
    .filter(Boolean)
    .map((row) => parsePair(row, separator))

/** Joins rows with "、" and skips empty ones. A "、" typed by the user becomes a ",", as it would split the row. */
export const serializePairs = (rows: TextPair[], separator: string): string =>
  rows
    .map(({ value0, value1 }) => [value0, value1].filter(Boolean).join(separator).replaceAll('、', ','))
    .filter(Boolean)
    .join('、')
