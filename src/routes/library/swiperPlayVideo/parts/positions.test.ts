import { expect, test } from 'vitest'
import { getStorage } from '@/kit/storage'
import { formatPosition } from '@/utils/dates'
import { storePosition, getResumePosition } from './positions'

test.each([
  { positions: [0], resumePoint: undefined },
  { positions: [60], resumePoint: undefined },
  { positions: [61], resumePoint: 61 },
  { positions: [75, 61.5], resumePoint: 61.5 },
  { positions: [75, 900], resumePoint: 75 },
])('a 900-second video left at $positions seconds resumes at $resumePoint', ({ positions, resumePoint }) => {
  localStorage.clear()
  for (const position of positions) storePosition(1, position, 900)
  expect(getResumePosition(1)).toBe(resumePoint)
})

test('keeps the positions of the latest 100 videos', () => {
  for (let id = 1; id <= 101; id++) storePosition(id, 70, 900)
  expect((getStorage('videoProcess') || []).map(({ id }) => id)).toEqual(
    Array.from({ length: 100 }, (_, index) => index + 2),
  )
})

test('formats positions as mm:ss, and as hh:mm:ss from one hour on', () => {
  expect([125, 3599, 3725].map(formatPosition)).toEqual(['02:05', '59:59', '01:02:05'])
})
