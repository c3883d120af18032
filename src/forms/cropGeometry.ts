/** Geometry of the picture cropper: which area of a picture is visible in the frame, and how gestures change it. */

export interface Size {
  width: number
  height: number
}
/**
 * Area of the picture that is visible in the frame: its top left corner and width, in pixels of the picture. The height
 * follows from the frame's aspect ratio.
 */
export interface CropArea {
  x: number
  y: number
  width: number
}
/** Position of the fingers on the frame. */
export interface Grip {
  /** Midpoint between the fingers, as a fraction of the frame's width. */
  x: number
  /** Midpoint between the fingers, as a fraction of the frame's height. */
  y: number
  /** Distance between the fingers in screen pixels; 1 for a single finger. */
  distance: number
}

export const MAX_ZOOM = 4

const clamp = (value: number, min: number, max: number) => Math.min(Math.max(value, min), max)
const maxAreaWidth = ({ width, height }: Size, aspectRatio: number) => Math.min(width, height * aspectRatio)

/** Returns the largest area with the frame's aspect ratio, in the middle of the picture. */
export function largestCropArea(picture: Size, aspectRatio: number): CropArea {
  const width = maxAreaWidth(picture, aspectRatio)
  return { x: (picture.width - width) / 2, y: (picture.height - width / aspectRatio) / 2, width }
}

/** Returns the visible area after the fingers have moved. It always lies within the picture. */
export function moveCropArea(picture: Size, aspectRatio: number, area: CropArea, from: Grip, to: Grip): CropArea {
  const maxWidth = maxAreaWidth(picture, aspectRatio)
  const width = clamp((area.width * from.distance) / to.distance, maxWidth / MAX_ZOOM, maxWidth)
  const x = area.x + from.x * area.width - to.x * width
  const y = area.y + (from.y * area.width - to.y * width) / aspectRatio
  return {
    x: clamp(x, 0, picture.width - width),
    y: clamp(y, 0, picture.height - width / aspectRatio),
    width,
  }
}

/** Returns the grip of one or two fingers, whose positions on the screen are given. */
export function gripOf(
  fingers: { x: number; y: number }[],
  frame: Pick<DOMRect, 'left' | 'top' | 'width' | 'height'>,
): Grip {
  const [first, last] = [fingers[0]!, fingers[fingers.length - 1]!]
  return {
    x: ((first.x + last.x) / 2 - frame.left) / frame.width,
    y: ((first.y + last.y) / 2 - frame.top) / frame.height,
    distance: Math.hypot(first.x - last.x, first.y - last.y) || 1,
  }
}
