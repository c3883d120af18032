/** Lines of text from what a catalogue entry keeps as JSON. What can't be read counts as empty. */
import type { DictEntry, RecordEntry } from '@/types/catalogue'
import { fromJson, listFromJson } from '@/utils/json'

type Text = string | null | undefined

/** Not every name exists in every language: absent ones leave no separator behind. */
export const joined = (names: Text[], separator: string) => names.filter(Boolean).join(separator)

/** "流行/Pop": a dictionary item with its second name. */
export const bothNames = ({ dictName, remark }: DictEntry) => joined([dictName, remark], '/')

/**
 * Gives a text back, and to `then` as well before it returns. Without anything to make a text of, `then` doesn't run
 * and the text is empty.
 */
const told =
  <Source>(make: (source: Source) => string | undefined) =>
  (source: Source, then?: (text: string) => void): string => {
    const text = make(source)
    if (text !== undefined) then?.(text)
    return text ?? ''
  }

const nameOf = (item: DictEntry): Text => item.dictName
/** The names in a stored list of dictionary items. */
const listNames = (json: Text, name = nameOf) => joined(listFromJson<DictEntry>(json).map(name), '、')
/** The same for a value that may be a single item as well. */
const dictNames = (json: Text, name = nameOf) =>
  listNames(json, name) || (fromJson<Partial<DictEntry>>(json)?.dictName ?? '')

export const recordingLanguagesText = told((json: Text) => listNames(json))
export const musicTypeText = told((json: Text) => dictNames(json, bothNames))
export const musicStyleText = musicTypeText
export const regionText = told((json: Text) => dictNames(json))

/** Codes and companies stand one below the other. */
export const byLine = (text = '') => text.replaceAll('、', '\n')

export const isVinyl = ({ fieldMap }: Pick<RecordEntry, 'fieldMap'>) =>
  listNames(fieldMap?.album_properties).includes('黑胶')

type Described = Partial<Pick<RecordEntry, 'name' | 'fieldMap'>>

const issueDate = (fields: RecordEntry['fieldMap']) => fields?.Issue_date?.replace(/-/g, '/')
/** A country that is there but can't be read keeps its empty place. */
const country = (fields: RecordEntry['fieldMap']) =>
  fields?.Issuing_country ? [dictNames(fields?.Issuing_country)] : []
/** "红/Red、蓝/Blue" is shown as "Red、Blue". */
const colours = (text = '') =>
  text
    .split('、')
    .map((it) => it.slice(it.indexOf('/') + 1))
    .join('、')
const present = (...parts: Text[]) => parts.flatMap((it) => it || [])

/** What tells one version from another: when, where and on what it came out, then everything else. */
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

/** The same in one line. */
export const versionInfoText = told((version: Described) => {
  const { first, rest } = versionFacts(version)
  return version.fieldMap && [...first, ...rest].join(' - ')
})

/** The same for search results, which start with the version's own name. */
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
