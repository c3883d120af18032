/**
 * Geometry of the picture cropper: which part of a picture is visible in the frame, and how gestures change it. Lengths
 * are in picture pixels.
 */

export interface Size {
  width: number
  height: number
}
/** Visible part of the picture: its top left corner and width. The height follows from the frame's aspect ratio. */
export interface Part {
  x: number
  y: number
  width: number
}
/** Midpoint between the fingers, as a fraction of the frame's width and height, and their distance. */
export interface Grip {
  x: number
  y: number
  spread: number
}

/** Maximum zoom factor. */
export const CLOSEST = 4

const clamp = (value: number, least: number, most: number) => Math.min(Math.max(value, least), most)
const widest = ({ width, height }: Size, ratio: number) => Math.min(width, height * ratio)

/** Returns the largest part that fits the frame, centred. */
export function wholePart(picture: Size, ratio: number): Part {
  const width = widest(picture, ratio)
  return { x: (picture.width - width) / 2, y: (picture.height - width / ratio) / 2, width }
}

/** Moves and zooms the visible part with the fingers, without leaving the picture. */
export function movedPart(picture: Size, ratio: number, part: Part, from: Grip, to: Grip): Part {
  const most = widest(picture, ratio)
  const width = clamp((part.width * from.spread) / to.spread, most / CLOSEST, most)
  const x = part.x + from.x * part.width - to.x * width
  const y = part.y + (from.y * part.width - to.y * width) / ratio
  return {
    x: clamp(x, 0, picture.width - width),
    y: clamp(y, 0, picture.height - width / ratio),
    width,
  }
}

/** Returns the grip of one or two fingers at these screen positions. */
export function gripOf(
  fingers: { x: number; y: number }[],
  frame: Pick<DOMRect, 'left' | 'top' | 'width' | 'height'>,
): Grip {
  const [first, last] = [fingers[0]!, fingers[fingers.length - 1]!]
  return {
    x: ((first.x + last.x) / 2 - frame.left) / frame.width,
    y: ((first.y + last.y) / 2 - frame.top) / frame.height,
    spread: Math.hypot(first.x - last.x, first.y - last.y) || 1,
  }
}
