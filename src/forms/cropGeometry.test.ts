import { expect, test } from 'vitest'
import { gripOf, moveCropArea, largestCropArea } from './cropGeometry'

const picture = { width: 1200, height: 900 }
const aspectRatio = 2
/** Position on the screen. At first, the frame shows the picture at a third of its size. */
const frame = { left: 0, top: 500, width: 400, height: 200 }
/** Grip of fingers at these positions on the screen. */
const gripAt = (...positions: [x: number, y: number][]) =>
  gripOf(
    positions.map(([x, y]) => ({ x, y })),
    frame,
  )

const initialArea = largestCropArea(picture, aspectRatio)

test.each([
  ['dragging with one finger moves the picture', gripAt([200, 600]), gripAt([200, 650]), { x: 0, y: 0, width: 1200 }],
  ['dragging stops at the edge of the picture', gripAt([200, 600]), gripAt([300, 400]), { x: 0, y: 300, width: 1200 }],
  [
    'pinching zooms in and keeps the point between the fingers in place',
    gripAt([50, 600], [150, 600]),
    gripAt([0, 600], [200, 600]),
    { x: 150, y: 300, width: 600 },
  ],
  [
    'the maximum zoom factor is 4',
    gripAt([190, 600], [210, 600]),
    gripAt([0, 600], [400, 600]),
    { x: 450, y: 375, width: 300 },
  ],
  [
    'the picture never becomes smaller than the frame',
    gripAt([0, 600], [400, 600]),
    gripAt([190, 600], [210, 600]),
    initialArea,
  ],
])('picture cropper: %s', (_, from, to, visibleArea) => {
  expect(initialArea).toEqual({ x: 0, y: 150, width: 1200 })
  expect(moveCropArea(picture, aspectRatio, initialArea, from, to)).toEqual(visibleArea)
})
