import { expect, test } from 'vitest'
import { picturesOf, tracksOf } from './entry'

test.each([
  ['the main one first and once', 'b', 'a,b,c', ['b', 'a', 'c']],
  ['no main one', '', 'a,,c', ['a', 'c']],
  ['only the main one', 'b', '', ['b']],
  ['none', '', '', []],
])('pictures: %s', (_, main, all, expected) => {
  expect(picturesOf(main, all)).toEqual(expected)
})

test('tracks keep their numbers and times as stored, and only the names that they have', () => {
  const song_List = JSON.stringify([
    { value0: 'A1', value1: '雾号', value2: '4:40', value3: '', value4: 'Foghorn' },
    { value1: '晚安' },
  ])
  expect(tracksOf({ fieldMap: { song_List } })).toEqual([
    { no: 'A1', name: '雾号', others: ['Foghorn'], time: '4:40' },
    { no: '', name: '晚安', others: [], time: '' },
  ])
})
