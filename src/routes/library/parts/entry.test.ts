import { expect, test } from 'vitest'
import { tracksOf } from './entry'

test('lists the tracks of a record, with empty texts for missing track numbers and durations', () => {
  const song_List = JSON.stringify([
    { value0: 'A1', value1: '雾号', value2: '4:40', value3: '', value4: 'Foghorn' },
    { value1: '晚安' },
  ])
  expect(tracksOf({ fieldMap: { song_List } })).toEqual([
    { number: 'A1', name: '雾号', otherNames: ['Foghorn'], duration: '4:40' },
    { number: '', name: '晚安', otherNames: [], duration: '' },
  ])
})
