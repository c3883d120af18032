import { expect, test } from 'vitest'
import { creditsOf, factsOf } from './record'

/** Record with these values in `fieldMap`, which stores each of them as JSON. */
const recordWith = (values: Record<string, unknown>) => ({
  fieldMap: Object.fromEntries(Object.entries(values).map(([key, value]) => [key, JSON.stringify(value)])),
})

test.each([
  [
    'an artist name that contains "/"',
    { value0: '作曲', value1: 'Composed By', value2: ['A/B/12', '林雾/3'] },
    'Composed By',
    [
      { name: 'A/B', id: '12' },
      { name: '林雾', id: '3' },
    ],
  ],
  [
    "an artist who isn't in the catalogue",
    { value0: '母带', value1: 'Mastering', value2: ['林雾'] },
    'Mastering By',
    [{ name: '林雾' }],
  ],
  ['no English role and no artists', { value0: '和声', value1: '' }, '', []],
])('parses credits with %s', (_, credit, englishRole, artists) => {
  expect(creditsOf(recordWith({ credits: [credit] }))).toEqual([{ chineseRole: credit.value0, englishRole, artists }])
})

test.each([undefined, [], [{ value1: 'Vocal' }]])(
  'returns three default roles without artists if a record has no valid credits (%j)',
  (credits) => {
    expect(creditsOf(recordWith({ credits })).map((it) => [it.chineseRole, it.englishRole, it.artists.length])).toEqual(
      [
        ['演唱', 'Vocal By', 0],
        ['作词', 'Lyrics By', 0],
        ['作曲', 'Compose By', 0],
      ],
    )
  },
)

test('shows both names of a company but only one of a language, and leaves out empty facts', () => {
  const record = recordWith({
    region: { id: 1, dictName: '日本' },
    release_labels: [{ value0: '南窗唱片', value1: 'South Window' }, { value0: '', value1: 'Harbour' }, {}],
    languages: [
      { id: 1, dictName: '普通话', dic: '国语' },
      { id: 2, dictName: '', dic: '客语' },
    ],
    music_style: [],
  })
  expect(factsOf(record).map((fact) => fact.text)).toEqual(['日本', '南窗唱片/South Window、Harbour', '普通话、客语'])
})
