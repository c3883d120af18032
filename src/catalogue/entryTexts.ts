/** Display texts for values that catalogue entries store as JSON. Malformed values count as empty. */
import type { DictEntry, RecordEntry } from '@/types/catalogue'
import { fromJson, listFromJson } from '@/utils/json'

type OptionalText = string | null | undefined

export const nonEmptyTexts = (texts: OptionalText[]): string[] => texts.flatMap((text) => text || [])
export const joinNonEmpty = (texts: OptionalText[], separator: string) => nonEmptyTexts(texts).join(separator)

/** "流行/Pop": both names of a dictionary item. */
export const formatBothNames = ({ dictName, remark }: DictEntry) => joinNonEmpty([dictName, remark], '/')

/**
 * Adds an optional parameter to a formatting function: a callback that also receives the text. If `format` returns
 * `undefined`, the text is empty and the callback isn't called.
 */
const withCallback =
  <Source>(format: (source: Source) => string | undefined) =>
  (source: Source, callback?: (text: string) => void): string => {
    const text = format(source)
    if (text !== undefined) callback?.(text)
    return text ?? ''
  }

const formatMainName = (item: DictEntry): OptionalText => item.dictName
const listNamesText = (json: OptionalText, formatItem = formatMainName) =>
  joinNonEmpty(listFromJson<DictEntry>(json).map(formatItem), '、')
/** Like `listNamesText`, but also accepts a single item instead of a list, and returns its main name. */
const itemOrListNamesText = (json: OptionalText, formatItem = formatMainName) =>
  listNamesText(json, formatItem) || (fromJson<Partial<DictEntry>>(json)?.dictName ?? '')

export const recordingLanguagesText = withCallback((json: OptionalText) => listNamesText(json))
export const musicTypeText = withCallback((json: OptionalText) => itemOrListNamesText(json, formatBothNames))
export const musicStyleText = musicTypeText
export const regionText = withCallback((json: OptionalText) => itemOrListNamesText(json))

/** Splits codes or companies, separated by "、", into lines. */
export const onePerLine = (text = '') => text.replaceAll('、', '\n')

export const isVinyl = ({ fieldMap }: Pick<RecordEntry, 'fieldMap'>) =>
  listNamesText(fieldMap?.album_properties).includes('黑胶')

type VersionEntry = Partial<Pick<RecordEntry, 'name' | 'fieldMap'>>

const issueDateText = (fields: RecordEntry['fieldMap']) => fields?.Issue_date?.replace(/-/g, '/')
/** Returns `[]` if there is no country, and `['']` if the stored country is malformed. */
const countryTexts = (fields: RecordEntry['fieldMap']) =>
  fields?.Issuing_country ? [itemOrListNamesText(fields?.Issuing_country)] : []
/** Returns "Red、Blue" for "红/Red、蓝/Blue". */
const colourText = (text = '') =>
  text
    .split('、')
    .map((it) => it.slice(it.indexOf('/') + 1))
    .join('、')

/** Texts that distinguish a version from others. `mainFacts` are its release date, country and format. */
export interface VersionFacts {
  mainFacts: string[]
  otherFacts: string[]
}
export function versionFacts({ fieldMap = {} }: VersionEntry): VersionFacts {
  return {
    mainFacts: [
      ...nonEmptyTexts([issueDateText(fieldMap)]),
      ...countryTexts(fieldMap),
      ...nonEmptyTexts([listNamesText(fieldMap.album_properties)]),
    ],
    otherFacts: nonEmptyTexts([
      listNamesText(fieldMap.record_library_label, (label) => label.remark),
      colourText(fieldMap.record_color),
      fieldMap.record_weight,
      fieldMap.catalog_code,
      fieldMap.ISBN_code,
    ]),
  }
}

/** All facts of a version in one line. */
export const versionInfoText = withCallback((version: VersionEntry) => {
  const { mainFacts, otherFacts } = versionFacts(version)
  return version.fieldMap && [...mainFacts, ...otherFacts].join(' - ')
})

/** Shorter text for the record picker, starting with the version's own name. */
export const versionInfoTexts = withCallback(({ name = '', fieldMap }: VersionEntry) => {
  if (!fieldMap) return undefined
  const parts = [
    name,
    ...nonEmptyTexts([issueDateText(fieldMap), listNamesText(fieldMap.album_properties)]),
    ...countryTexts(fieldMap),
    ...nonEmptyTexts([fieldMap.record_color]),
  ]
  return parts.join(' - ')
})
