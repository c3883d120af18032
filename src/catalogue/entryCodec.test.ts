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
import { pictureUrls, starFields } from './entryParts'

const japanese = { id: 5, dictName: '日语', remark: 'Japanese' }
const french = { id: 7, dictName: '法语', remark: 'French' }
const languages = [japanese, french]
const pop: DictEntry = { dictName: '流行', dictValue: '1', remark: 'Pop', id: 1 }
const roles = [
  { value0: '演唱', value1: 'Vocal', value2: '' },
  { value0: '作词', value1: 'Lyrics', value2: '' },
  { value0: '作曲', value1: 'Compose', value2: '' },
]

/** Reads a stored value into a form and writes it back. */
const again = <Value>({ parse, serialize }: EntryField<Value>) => ({
  write: (stored?: string) => serialize(parse(stored)),
})
const json = JSON.stringify

describe('a stored value that is read and written again', () => {
  test.each([
    [
      'a choice with its current name',
      again(dictItemField(languages)),
      json({ id: '7', dictName: '法文' }),
      json({ id: 7, dictName: '法语' }),
    ],
    [
      'a choice that was removed from the dictionary',
      again(dictItemField(languages)),
      json({ id: 9, dictName: '火星语' }),
      json({ id: 9, dictName: '火星语' }),
    ],
    [
      'choices in dictionary order, removed ones last',
      again(dictItemsField(languages)),
      json([{ id: 7 }, { id: 8 }, { id: 9, dictName: '火星语' }, { id: 5 }]),
      json([
        { id: 5, dictName: '日语' },
        { id: 7, dictName: '法语' },
        { id: 9, dictName: '火星语' },
      ]),
    ],
    ['choices with their English names', again(dictItemsField(languages, true)), json([{ id: 7 }]), json([french])],
    ['no choices', again(dictItemsField(languages)), undefined, '[]'],
    ['genres without the `isCheck` flag', again(genresField), json([{ ...pop, isCheck: true }]), json([pop])],
    ['a date separated by dots', again(releaseDateField), '2001.5.3', '2001-05-03'],
    ['a month', again(releaseDateField), '2001-5', '2001-05'],
    ['a year', again(releaseDateField), '2001', '2001'],
    [
      'songs',
      again(tracksField),
      json([{ value0: 'A1', value1: '夜', value4: 'Night' }]),
      [{ value0: 'A1', value1: '夜', value2: '', value4: 'Night' }],
    ],
    ['missing credits, replaced by the default roles', again(creditsField), undefined, roles],
    [
      'credits without a role, replaced by the default roles',
      again(creditsField),
      json([{ value0: '', value2: ['甲/1'] }]),
      roles,
    ],
    [
      'credits',
      again(creditsField),
      json([{ value0: '编曲', value1: 'Arrange', value2: ['AC/DC/12'] }]),
      [{ value0: '编曲', value1: 'Arrange', value2: ['AC/DC/12'] }],
    ],
    ['no companies', again(companiesField), undefined, [{ value0: '', value1: '' }]],
    ["text that isn't JSON", again(companiesField), '南窗唱片', [{ value0: '', value1: '' }]],
  ])('has the expected format: %s', (_, field, stored, written) => {
    expect(field.write(stored)).toEqual(written)
  })
})

describe('filling in a template', () => {
  const fields = {
    name: plainTextField,
    languages: dictItemsField(languages),
    songs: tracksField,
    Issue_date: releaseDateField,
  }
  const row = (fieldKey: string, fieldValue = '') => ({ groupId: 12, fieldKey, fieldValue, fieldType: 'text' })
  const template = ['name', 'languages', 'songs', 'Issue_date', 'source'].map((it) => row(it))
  const sent = (values: ReturnType<typeof parseFields<typeof start>>, stored?: Record<string, string>) =>
    Object.fromEntries(fillTemplate(template, fields, values, stored).map((it) => [it.fieldKey, it.fieldValue]))
  const start = parseFields(fields)

  test('sends an unchanged entry back as stored, including unknown, unreadable and missing fields', () => {
    const stored = {
      name: '夜航',
      languages: json([{ id: 23, dictName: '其他语言', dic: '冰岛语' }]),
      songs: json([{ value0: '1', value1: '序', isrc: 'X1' }]),
      source: '封套',
    }
    expect(sent(parseFields(fields, stored), stored)).toEqual({
      ...stored,
      songs: [{ value0: '1', value1: '序', isrc: 'X1' }],
      Issue_date: undefined,
    })
    const unreadable = { ...stored, songs: '序、细雨' }
    expect(sent(parseFields(fields, unreadable), unreadable).songs).toBe('序、细雨')
  })

  test('replaces the changed values of a stored entry, and fills in all values of a new one', () => {
    const stored = { name: '夜航', languages: '无', source: '封套' }
    const values = { ...parseFields(fields, stored), languages: [french] }
    expect(sent(values, stored)).toMatchObject({ name: '夜航', languages: json([{ id: 7, dictName: '法语' }]) })
    expect(sent(start)).toEqual({ name: '', languages: '[]', songs: [], Issue_date: '', source: '' })
  })

  test('keeps all other properties of a template row', () => {
    expect(fillTemplate([row('source', 'x')], fields, start)).toEqual([row('source', 'x')])
  })
})

test.each([
  ['two names', '红/Red、蓝/Blue', '/', 2],
  ['a name that contains the separator', '甲/A/B', '/', 1],
  ['a single name', '银谷压片厂', '/', 1],
  ['a code that contains a colon', '内圈:A:1', ':', 1],
])('version rows keep %s when read and written again', (_, text, separator, count) => {
  const rows = parsePairs(text, separator)
  expect(rows).toHaveLength(count)
  expect(serializePairs(rows, separator)).toBe(text)
})
test('leaves out empty version rows, and replaces a typed "、" with a comma', () => {
  const rows = [
    { value0: '红、蓝', value1: 'Red' },
    { value0: '', value1: '' },
  ]
  expect(serializePairs(rows, '/')).toBe('红,蓝/Red')
})

test.each([
  [{ pic: 'b', url: 'a,b,c' }, ['b', 'a', 'c']],
  [{ pic: 'b', url: '' }, ['b']],
  [{ pic: '', url: 'a,,c' }, ['a', 'c']],
  [{}, []],
])('lists the cover first: %o', (entry, pictures) => {
  expect(pictureUrls(entry)).toEqual(pictures)
})

test("stores only the ids and names of an entry's artists", () => {
  const { star, starId } = starFields([{ id: 501, starName: '北岸', pic: 'x' } as never])
  expect(star).toBe('[{"id":501,"starName":"北岸","artist_chinese_name":"","artist_english_name":""}]')
  expect(starId).toBe('[501]')
})
