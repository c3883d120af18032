import { describe, expect, test } from 'vitest'
import type { DictEntry } from '@/types/catalogue'
import {
  companies,
  credits,
  fillTemplate,
  genres,
  oneOf,
  plainText,
  readFields,
  readPairs,
  releaseDate,
  someOf,
  tracks,
  writePairs,
  type EntryField,
} from './entryCodec'
import { picturesOf, starFields } from './entryParts'

const japanese = { id: 5, dictName: '日语', remark: 'Japanese' }
const french = { id: 7, dictName: '法语', remark: 'French' }
const languages = [japanese, french]
const pop: DictEntry = { dictName: '流行', dictValue: '1', remark: 'Pop', id: 1 }
const roles = [
  { value0: '演唱', value1: 'Vocal', value2: '' },
  { value0: '作词', value1: 'Lyrics', value2: '' },
  { value0: '作曲', value1: 'Compose', value2: '' },
]

/** Reads what is stored and writes it again, as a form does whose user confirms each value. */
const again = <Value>({ read, write }: EntryField<Value>) => ({ write: (stored?: string) => write(read(stored)) })
const json = JSON.stringify

describe('a stored value, read into a form and written anew', () => {
  test.each([
    ['a choice', again(oneOf(languages)), json({ id: '7', dictName: '法文' }), json({ id: 7, dictName: '法语' })],
    [
      'a choice that is gone',
      again(oneOf(languages)),
      json({ id: 9, dictName: '火星语' }),
      json({ id: 9, dictName: '火星语' }),
    ],
    [
      'choices, in the order of the dictionary, what is gone last',
      again(someOf(languages)),
      json([{ id: 7 }, { id: 8 }, { id: 9, dictName: '火星语' }, { id: 5 }]),
      json([
        { id: 5, dictName: '日语' },
        { id: 7, dictName: '法语' },
        { id: 9, dictName: '火星语' },
      ]),
    ],
    ['choices with their second names', again(someOf(languages, true)), json([{ id: 7 }]), json([french])],
    ['no choices', again(someOf(languages)), undefined, '[]'],
    ['genres, as they are stored', again(genres), json([{ ...pop, isCheck: true }]), json([pop])],
    ['an old date', again(releaseDate), '2001.5.3', '2001-05-03'],
    ['a month', again(releaseDate), '2001-5', '2001-05'],
    ['a year', again(releaseDate), '2001', '2001'],
    [
      'songs',
      again(tracks),
      json([{ value0: 'A1', value1: '夜', value4: 'Night' }]),
      [{ value0: 'A1', value1: '夜', value2: '', value4: 'Night' }],
    ],
    ['an album without credits', again(credits), undefined, roles],
    ['credits without a role', again(credits), json([{ value0: '', value2: ['甲/1'] }]), roles],
    [
      'credits',
      again(credits),
      json([{ value0: '编曲', value1: 'Arrange', value2: ['AC/DC/12'] }]),
      [{ value0: '编曲', value1: 'Arrange', value2: ['AC/DC/12'] }],
    ],
    ['no companies', again(companies), undefined, [{ value0: '', value1: '' }]],
    ['text that is no JSON', again(companies), '南窗唱片', [{ value0: '', value1: '' }]],
  ])('%s', (_, field, stored, written) => {
    expect(field.write(stored)).toEqual(written)
  })
})

describe('filling a template', () => {
  const fields = { name: plainText, languages: someOf(languages), songs: tracks, Issue_date: releaseDate }
  const row = (fieldKey: string, fieldValue = '') => ({ groupId: 12, fieldKey, fieldValue, fieldType: 'text' })
  const template = ['name', 'languages', 'songs', 'Issue_date', 'source'].map((it) => row(it))
  const sent = (values: ReturnType<typeof readFields<typeof start>>, stored?: Record<string, string>) =>
    Object.fromEntries(fillTemplate(template, fields, values, stored).map((it) => [it.fieldKey, it.fieldValue]))
  const start = readFields(fields)

  test('a stored entry goes back as it was, also what is unknown, unreadable or absent', () => {
    const stored = {
      name: '夜航',
      languages: json([{ id: 23, dictName: '其他语言', dic: '冰岛语' }]),
      songs: json([{ value0: '1', value1: '序', isrc: 'X1' }]),
      source: '封套',
    }
    expect(sent(readFields(fields, stored), stored)).toEqual({
      ...stored,
      songs: [{ value0: '1', value1: '序', isrc: 'X1' }],
      Issue_date: undefined,
    })
    const unreadable = { ...stored, songs: '序、细雨' }
    expect(sent(readFields(fields, unreadable), unreadable).songs).toBe('序、细雨')
  })

  test('what was changed replaces what is stored, a new entry gets all values', () => {
    const stored = { name: '夜航', languages: '无', source: '封套' }
    const values = { ...readFields(fields, stored), languages: [french] }
    expect(sent(values, stored)).toMatchObject({ name: '夜航', languages: json([{ id: 7, dictName: '法语' }]) })
    expect(sent(start)).toEqual({ name: '', languages: '[]', songs: [], Issue_date: '', source: '' })
  })

  test('rows keep all their other fields', () => {
    expect(fillTemplate([row('source', 'x')], fields, start)).toEqual([row('source', 'x')])
  })
})

test.each([
  ['two names', '红/Red、蓝/Blue', '/', 2],
  ['a name with the separator in it', '甲/A/B', '/', 1],
  ['one name alone', '银谷压片厂', '/', 1],
  ['a code with a colon', '内圈:A:1', ':', 1],
])('rows of a version keep %s', (_, text, separator, count) => {
  const rows = readPairs(text, separator)
  expect(rows).toHaveLength(count)
  expect(writePairs(rows, separator)).toBe(text)
})
test('rows left empty are no rows, and a typed "、" makes no second one', () => {
  const rows = [
    { value0: '红、蓝', value1: 'Red' },
    { value0: '', value1: '' },
  ]
  expect(writePairs(rows, '/')).toBe('红,蓝/Red')
})

test.each([
  [{ pic: 'b', url: 'a,b,c' }, ['b', 'a', 'c']],
  [{ pic: 'b', url: '' }, ['b']],
  [{ pic: '', url: 'a,,c' }, ['a', 'c']],
  [{}, []],
])('the cover comes first: %o', (entry, pictures) => {
  expect(picturesOf(entry)).toEqual(pictures)
})

test('an entry keeps the names of its artists and nothing else', () => {
  const { star, starId } = starFields([{ id: 501, starName: '北岸', pic: 'x' } as never])
  expect(star).toBe('[{"id":501,"starName":"北岸","artist_chinese_name":"","artist_english_name":""}]')
  expect(starId).toBe('[501]')
})
