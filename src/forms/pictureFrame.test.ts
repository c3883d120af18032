import { expect, test } from 'vitest'
import { gripOf, movedPart, wholePart } from './pictureFrame'

const picture = { width: 1200, height: 900 }
const ratio = 2
const frame = { left: 0, top: 500, width: 400, height: 200 }
const at = (...places: [x: number, y: number][]) =>
  gripOf(
    places.map(([x, y]) => ({ x, y })),
    frame,
  )

const start = wholePart(picture, ratio)

test.each([
  ['one finger moves it', at([200, 600]), at([200, 650]), { x: 0, y: 0, width: 1200 }],
  ['not beyond its edge', at([200, 600]), at([300, 400]), { x: 0, y: 300, width: 1200 }],
  [
    'two fingers bring it nearer, and what is between them stays there',
    at([50, 600], [150, 600]),
    at([0, 600], [200, 600]),
    { x: 150, y: 300, width: 600 },
  ],
  ['not nearer than four times', at([190, 600], [210, 600]), at([0, 600], [400, 600]), { x: 450, y: 375, width: 300 }],
  ['nor smaller than the frame', at([0, 600], [400, 600]), at([190, 600], [210, 600]), start],
])('the picture in its frame: %s', (_, from, to, part) => {
  expect(start).toEqual({ x: 0, y: 150, width: 1200 })
  expect(movedPart(picture, ratio, start, from, to)).toEqual(part)
})
