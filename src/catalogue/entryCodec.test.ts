import { describe, expect, test } from 'vitest'
import type { DictEntry } from '@/types/catalogue'
import {
  companiesField,
  creditsField,
  fillTemplate,
  genresField,
  dictItemField,
  plainTextField,
  parseFields,
  parsePairs,
  releaseDateField,
  dictItemsField,
  tracksField,
  serializePairs,
  type EntryField,
} from './entryCodec'

const japanese = { id: 5, dictName: '日语', remark: 'Japanese' }
const french = { id: 7, dictName: '法语', remark: 'French' }
const languages = [japanese, french]
const pop: DictEntry = { dictName: '流行', dictValue: '1', remark: 'Pop', id: 1 }
const roles = [
  { value0: '演唱', value1: 'Vocal', value2: '' },
  { value0: '作词', value1: 'Lyrics', value2: '' },
  { value0: '作曲', value1: 'Compose', value2: '' },
]

/** Returns a function that parses a stored value for a form and serializes it again. */
const roundTrip =
  <Value>({ parse, serialize }: EntryField<Value>) =>
  (stored?: string) =>
    serialize(parse(stored))
const json = JSON.stringify

describe('parsing and serializing a stored value', () => {
  test.each([
    [
      'an item with its current name in the dictionary',
      roundTrip(dictItemField(languages)),
      json({ id: '7', dictName: '法文' }),
      json({ id: 7, dictName: '法语' }),
    ],
    [
      'an item that was removed from the dictionary',
      roundTrip(dictItemField(languages)),
      json({ id: 9, dictName: '火星语' }),
      json({ id: 9, dictName: '火星语' }),
    ],
    [
      'items in dictionary order, removed ones last if their name is stored',
      roundTrip(dictItemsField(languages)),
      json([{ id: 7 }, { id: 8 }, { id: 9, dictName: '火星语' }, { id: 5 }]),
      json([
        { id: 5, dictName: '日语' },
        { id: 7, dictName: '法语' },
        { id: 9, dictName: '火星语' },
      ]),
    ],
    [
      'items with their English names',
      roundTrip(dictItemsField(languages, { storesRemark: true })),
      json([{ id: 7 }]),
      json([french]),
    ],
    ['an empty list if nothing is stored', roundTrip(dictItemsField(languages)), undefined, '[]'],
    ['genres without the `isCheck` flag', roundTrip(genresField), json([{ ...pop, isCheck: true }]), json([pop])],
    ['a date with dashes instead of dots', roundTrip(releaseDateField), '2001.5.3', '2001-05-03'],
    ['a month with two digits', roundTrip(releaseDateField), '2001-5', '2001-05'],
    ['a year', roundTrip(releaseDateField), '2001', '2001'],
    [
      'songs, with an empty text for a missing duration',
      roundTrip(tracksField),
      json([{ value0: 'A1', value1: '夜', value4: 'Night' }]),
      [{ value0: 'A1', value1: '夜', value2: '', value4: 'Night' }],
    ],
    ['the default roles if no credits are stored', roundTrip(creditsField), undefined, roles],
    [
      'the default roles if the stored credits have no role',
      roundTrip(creditsField),
      json([{ value0: '', value2: ['甲/1'] }]),
      roles,
    ],
    [
      'credits of an artist whose name contains a slash',
      roundTrip(creditsField),
      json([{ value0: '编曲', value1: 'Arrange', value2: ['AC/DC/12'] }]),
      [{ value0: '编曲', value1: 'Arrange', value2: ['AC/DC/12'] }],
    ],
    ['an empty company if none is stored', roundTrip(companiesField), undefined, [{ value0: '', value1: '' }]],
    [
      "an empty company if the stored text isn't JSON",
      roundTrip(companiesField),
      '南窗唱片',
      [{ value0: '', value1: '' }],
    ],
  ])('returns %s', (_, parseAndSerialize, stored, expected) => {
    expect(parseAndSerialize(stored)).toEqual(expected)
  })
})

describe('filling in a template', () => {
  const fields = {
    name: plainTextField,
    languages: dictItemsField(languages),
    songs: tracksField,
    Issue_date: releaseDateField,
  }
  const templateField = (fieldKey: string, fieldValue = '') => ({
    groupId: 12,
    fieldKey,
    fieldValue,
    fieldType: 'text',
  })
  const initialValues = parseFields(fields)
  const template = ['name', 'languages', 'songs', 'Issue_date', 'source'].map((it) => templateField(it))
  const valuesToSend = (values: typeof initialValues, stored?: Record<string, string>) =>
    Object.fromEntries(fillTemplate(template, fields, values, stored).map((it) => [it.fieldKey, it.fieldValue]))

  test('sends an unchanged entry back as stored, including fields that are malformed, missing or not in the form', () => {
    const stored = {
      name: '夜航',
      languages: json([{ id: 23, dictName: '其他语言', dic: '冰岛语' }]),
      songs: json([{ value0: '1', value1: '序', isrc: 'X1' }]),
      source: '封套',
    }
    expect(valuesToSend(parseFields(fields, stored), stored)).toEqual({
      ...stored,
      songs: [{ value0: '1', value1: '序', isrc: 'X1' }],
      Issue_date: undefined,
    })
    const malformed = { ...stored, songs: '序、细雨' }
    expect(valuesToSend(parseFields(fields, malformed), malformed).songs).toBe('序、细雨')
  })

  test('replaces only the changed values of a stored entry, but fills in all values of a new one', () => {
    const stored = { name: '夜航', languages: '无', source: '封套' }
    const values = { ...parseFields(fields, stored), languages: [french] }
    expect(valuesToSend(values, stored)).toMatchObject({ name: '夜航', languages: json([{ id: 7, dictName: '法语' }]) })
    expect(valuesToSend(initialValues)).toEqual({ name: '', languages: '[]', songs: [], Issue_date: '', source: '' })
  })

  test('keeps template fields that are not in the form', () => {
    expect(fillTemplate([templateField('source', 'x')], fields, initialValues)).toEqual([templateField('source', 'x')])
  })
})

test.each([
  ['two names', '红/Red、蓝/Blue', '/', 2],
  ['a name that contains the separator', '甲/A/B', '/', 1],
  ['a single name', '银谷压片厂', '/', 1],
  ['a code that contains a colon', '内圈:A:1', ':', 1],
])("parsing and serializing a version's text rows keeps %s", (_, text, separator, rowCount) => {
  const rows = parsePairs(text, separator)
  expect(rows).toHaveLength(rowCount)
  expect(serializePairs(rows, separator)).toBe(text)
})
test('leaves out empty text rows of a version, and replaces a typed "、" with a comma', () => {
  const rows = [
    { value0: '红、蓝', value1: 'Red' },
    { value0: '', value1: '' },
  ]
  expect(serializePairs(rows, '/')).toBe('红,蓝/Red')
})
