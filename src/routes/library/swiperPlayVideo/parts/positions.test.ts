import { expect, test } from 'vitest'
import { getStorage } from '@/kit/storage'
import { formatPosition } from '@/utils/dates'
import { storePosition, resumePosition } from './positions'

test.each([
  { left: [0], resumed: undefined },
  { left: [60], resumed: undefined },
  { left: [61], resumed: 61 },
  { left: [75, 61.5], resumed: 61.5 },
  { left: [75, 900], resumed: 75 },
])('a 900-second video left at $left seconds resumes at $resumed', ({ left, resumed }) => {
  localStorage.clear()
  for (const position of left) storePosition(1, position, 900)
  expect(resumePosition(1)).toBe(resumed)
})

test('keeps the positions of the latest 100 videos', () => {
  for (let id = 1; id <= 101; id++) storePosition(id, 70, 900)
  expect((getStorage('videoProcess') || []).map(({ id }) => id)).toEqual(Array.from({ length: 100 }, (_, at) => at + 2))
})

test('formats positions as mm:ss, and as hh:mm:ss from one hour on', () => {
  expect([125, 3599, 3725].map(formatPosition)).toEqual(['02:05', '59:59', '01:02:05'])
})
