import { expect, test } from 'vitest'
import {
  mainArtistText,
  bilingualArtistText,
  recordTitle,
  starObjText,
  artistsOf,
  fullArtistName,
  versionTitle,
} from './recordNames'

test.each([
  [{ englishName: 'Night', chineseName: '夜' }, ['Night', '夜'], ['Night']],
  [{ chineseName: '夜' }, ['夜'], ['夜']],
  [{ englishName: '' }, [], []],
  [undefined, [], []],
])(
  'returns the names that a record and a version show after their title: %j',
  (fieldMap, recordNames, versionNames) => {
    expect(recordTitle({ title: 'Nuit', fieldMap })).toEqual({ title: 'Nuit', otherNames: recordNames })
    expect(versionTitle({ title: 'Nuit', fieldMap })).toEqual({ title: 'Nuit', otherNames: versionNames })
  },
)

test.each([
  [
    'an English and a second Chinese name',
    { starName: '林夏', artist_english_name: 'Summer Lin', artist_chinese_name: '林小夏' },
    '林夏/Summer Lin',
    '林夏/Summer Lin',
    '林夏/Summer Lin/林小夏',
  ],
  [
    "a main name that isn't Chinese",
    { starName: 'Éva', artist_english_name: 'Eva', artist_chinese_name: '伊娃' },
    'Éva/Eva',
    'Éva/伊娃',
    'Éva/Eva/伊娃',
  ],
  ['no English name', { starName: '林夏', artist_chinese_name: '林小夏' }, '林夏/林小夏', '林夏', '林夏/林小夏'],
])('formats the names of an artist with %s', (_, names, listText, bilingualText, fullName) => {
  const star = { id: 1, ...names }
  const entry = { star: JSON.stringify([star, { id: 2, starName: '别人' }]) }
  expect([mainArtistText(entry), bilingualArtistText(entry), fullArtistName(star)]).toEqual([
    listText,
    bilingualText,
    fullName,
  ])
  expect(starObjText(artistsOf(entry))).toBe(`${listText}、别人`)
})

test('returns empty artist names for an entry without artists', () => {
  for (const star of ['[]', '', undefined])
    expect([mainArtistText({ star }), bilingualArtistText({ star })]).toEqual(['', ''])
})
