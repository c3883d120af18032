import { expect, test } from 'vitest'
import type { StarRef } from '@/types/catalogue'
import { pictureUrls, starFields } from './entryParts'

test.each([
  [{ pic: 'b', url: 'a,b,c' }, ['b', 'a', 'c']],
  [{ pic: 'b', url: '' }, ['b']],
  [{ pic: '', url: 'a,,c' }, ['a', 'c']],
  [{}, []],
])('returns the pictures of an entry without duplicates, cover first: %o', (entry, urls) => {
  expect(pictureUrls(entry)).toEqual(urls)
})

test("stores only the ids and names of an entry's artists", () => {
  const artist = { id: 501, starName: '北岸', pic: 'x' } as StarRef
  const { star, starId } = starFields([artist])
  expect(star).toBe('[{"id":501,"starName":"北岸","artist_chinese_name":"","artist_english_name":""}]')
  expect(starId).toBe('[501]')
})
