/** Which part of a picture a frame of fixed proportions shows, and how fingers change that. Lengths are those of the picture. */

export interface Size {
  width: number
  height: number
}
/** The part in the frame: its corner and its width. Its height follows from the frame. */
export interface Part {
  x: number
  y: number
  width: number
}
/** Where the fingers are, as a share of the frame's width and height, and how far apart. */
export interface Grip {
  x: number
  y: number
  spread: number
}

/** How many times closer than the whole picture. */
export const CLOSEST = 4

const clamp = (value: number, least: number, most: number) => Math.min(Math.max(value, least), most)
const widest = ({ width, height }: Size, ratio: number) => Math.min(width, height * ratio)

/** As much as fits, from the middle. */
export function wholePart(picture: Size, ratio: number): Part {
  const width = widest(picture, ratio)
  return { x: (picture.width - width) / 2, y: (picture.height - width / ratio) / 2, width }
}

/** What was under the fingers stays there; the frame never shows more than the picture. */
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

/** How one or two fingers hold the picture that touch the screen at these places. */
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
