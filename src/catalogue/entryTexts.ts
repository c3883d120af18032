/** Display texts for values that catalogue entries store as JSON. Malformed values count as empty. */
import type { DictEntry, RecordEntry } from '@/types/catalogue'
import { fromJson, listFromJson } from '@/utils/json'

type Text = string | null | undefined

export const joined = (names: Text[], separator: string) => names.filter(Boolean).join(separator)

/** "流行/Pop": a dictionary item with its second name. */
export const bothNames = ({ dictName, remark }: DictEntry) => joined([dictName, remark], '/')

/**
 * Wraps a text function so that it also passes the text to the optional callback `then`, before it returns. If `make`
 * returns `undefined`, the text is empty and `then` isn't called.
 */
const told =
  <Source>(make: (source: Source) => string | undefined) =>
  (source: Source, then?: (text: string) => void): string => {
    const text = make(source)
    if (text !== undefined) then?.(text)
    return text ?? ''
  }

const nameOf = (item: DictEntry): Text => item.dictName
const listNames = (json: Text, name = nameOf) => joined(listFromJson<DictEntry>(json).map(name), '、')
/** Like `listNames`, but also accepts a single stored item. */
const dictNames = (json: Text, name = nameOf) =>
  listNames(json, name) || (fromJson<Partial<DictEntry>>(json)?.dictName ?? '')

export const recordingLanguagesText = told((json: Text) => listNames(json))
export const musicTypeText = told((json: Text) => dictNames(json, bothNames))
export const musicStyleText = musicTypeText
export const regionText = told((json: Text) => dictNames(json))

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
const present = (...parts: Text[]) => parts.flatMap((it) => it || [])

/** Details that distinguish a version: release date, country and format first, then all others. */
export function versionFacts({ fieldMap = {} }: Described): { first: string[]; rest: string[] } {
  const labels = listNames(fieldMap.record_library_label, (it) => it.remark)
  return {
    first: [...present(issueDate(fieldMap)), ...country(fieldMap), ...present(listNames(fieldMap.album_properties))],
    rest: present(
      labels,
      colours(fieldMap.record_color),
      fieldMap.record_weight,
      fieldMap.catalog_code,
      fieldMap.ISBN_code,
    ),
  }
}

export const versionInfoText = told((version: Described) => {
  const { first, rest } = versionFacts(version)
  return version.fieldMap && [...first, ...rest].join(' - ')
})

/** Version details for search results, starting with the version's own name. */
export const versionInfoTexts = told(({ name = '', fieldMap }: Described) => {
  if (!fieldMap) return undefined
  const parts = [
    name,
    ...present(issueDate(fieldMap), listNames(fieldMap.album_properties)),
    ...country(fieldMap),
    ...present(fieldMap.record_color),
  ]
  return parts.join(' - ')
})
