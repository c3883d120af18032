/** Display texts for values that catalogue entries store as JSON. Malformed values count as empty. */
import type { DictEntry, RecordEntry } from '@/types/catalogue'
import { fromJson, listFromJson } from '@/utils/json'

type Text = string | null | undefined

export const joined = (names: Text[], separator: string) => names.filter(Boolean).join(separator)

/** "流行/Pop": a dictionary item with its second name. */
export const bothNames = ({ dictName, remark }: DictEntry) => joined([dictName, remark], '/')

/**
 * Wraps a text function so that it also passes the text to the optional callback `callback`, before it returns. If `format`
 * returns `undefined`, the text is empty and `callback` isn't called.
 */
const withCallback =
  <Source>(format: (source: Source) => string | undefined) =>
  (source: Source, callback?: (text: string) => void): string => {
    const text = format(source)
    if (text !== undefined) callback?.(text)
    return text ?? ''
  }

const nameOf = (item: DictEntry): Text => item.dictName
const listNames = (json: Text, name = nameOf) => joined(listFromJson<DictEntry>(json).map(name), '、')
/** Like `listNames`, but also accepts a single stored item. */
const dictNames = (json: Text, name = nameOf) =>
  listNames(json, name) || (fromJson<Partial<DictEntry>>(json)?.dictName ?? '')

export const recordingLanguagesText = withCallback((json: Text) => listNames(json))
export const musicTypeText = withCallback((json: Text) => dictNames(json, bothNames))
export const musicStyleText = musicTypeText
export const regionText = withCallback((json: Text) => dictNames(json))

/** Puts each of several codes or companies on its own line. */
export const byLine = (text = '') => text.replaceAll('、', '\n')

export const isVinyl = ({ fieldMap }: Pick<RecordEntry, 'fieldMap'>) =>
  listNames(fieldMap?.album_properties).includes('黑胶')

type Described = Partial<Pick<RecordEntry, 'name' | 'fieldMap'>>

const issueDate = (fields: RecordEntry['fieldMap']) => fields?.Issue_date?.replace(/-/g, '/')
/** A malformed country is kept as an empty text. */
const country = (fields: RecordEntry['fieldMap']) =>
  fields?.Issuing_country ? [dictNames(fields?.Issuing_country)] : []
/** "红/Red、蓝/Blue" is shown as "Red、Blue". */
const colours = (text = '') =>
  text
    .split('、')
    .map((it) => it.slice(it.indexOf('/') + 1))
    .join('、')
const nonEmpty = (...parts: Text[]) => parts.flatMap((it) => it || [])

/** Details that distinguish a version: release date, country and format first, then all others. */
export function versionFacts({ fieldMap = {} }: Described): { first: string[]; rest: string[] } {
  const labels = listNames(fieldMap.record_library_label, (it) => it.remark)
  return {
    first: [...nonEmpty(issueDate(fieldMap)), ...country(fieldMap), ...nonEmpty(listNames(fieldMap.album_properties))],
    rest: nonEmpty(
      labels,
      colours(fieldMap.record_color),
      fieldMap.record_weight,
      fieldMap.catalog_code,
      fieldMap.ISBN_code,
    ),
  }
}

export const versionInfoText = withCallback((version: Described) => {
  const { first, rest } = versionFacts(version)
  return version.fieldMap && [...first, ...rest].join(' - ')
})

/** Version details for search results, starting with the version's own name. */
export const versionInfoTexts = withCallback(({ name = '', fieldMap }: Described) => {
  if (!fieldMap) return undefined
  const parts = [
    name,
    ...nonEmpty(issueDate(fieldMap), listNames(fieldMap.album_properties)),
    ...country(fieldMap),
    ...nonEmpty(fieldMap.record_color),
  ]
  return parts.join(' - ')
})
