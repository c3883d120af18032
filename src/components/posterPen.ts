import { breakLines } from './posterLines'

const FONT = "'PingFang SC', 'Noto Sans CJK SC', 'Noto Sans SC', sans-serif"

interface Lettering {
  size: number
  colour: string
}
/** Text in a row. Starts at `x`, or after the previous text if that reaches further. */
export interface TextRun extends Lettering {
  text: string
  x: number
  isStruckThrough?: boolean
}

/**
 * Drawing functions for posters. The origin is the top left corner; for texts, `y` is the baseline. Undefined images
 * are skipped.
 */
export function penOn(canvas: CanvasRenderingContext2D) {
  function measure(words: string, size: number): number {
    canvas.font = `${size}px ${FONT}`
    return canvas.measureText(words).width
  }

  /** Condenses texts wider than `room`. */
  function write(words: string, x: number, y: number, { size, colour }: Lettering, room?: number) {
    canvas.font = `${size}px ${FONT}`
    canvas.fillStyle = colour
    canvas.fillText(words, x, y, room)
  }

  return {
    rectangle(x: number, y: number, width: number, height: number, colour: string, radius = 0) {
      const [right, bottom] = [x + width, y + height]
      canvas.beginPath()
      canvas.moveTo(x + radius, y)
      canvas.arcTo(right, y, right, bottom, radius)
      canvas.arcTo(right, bottom, x, bottom, radius)
      canvas.arcTo(x, bottom, x, y, radius)
      canvas.arcTo(x, y, right, y, radius)
      canvas.fillStyle = colour
      canvas.fill()
    },

    /** Fits an image into the frame, centred, with its aspect ratio. */
    picture(image: HTMLImageElement | undefined, x: number, y: number, width: number, height = width) {
      if (!image) return
      const scale = Math.min(width / image.naturalWidth, height / image.naturalHeight)
      const [wide, high] = [image.naturalWidth * scale, image.naturalHeight * scale]
      canvas.drawImage(image, x + (width - wide) / 2, y + (height - high) / 2, wide, high)
    },

    stretchedPicture(image: HTMLImageElement | undefined, x: number, y: number, width: number, height: number) {
      if (image) canvas.drawImage(image, x, y, width, height)
    },

    /** Crops an image to a circle; for avatars and logos. */
    circularPicture(image: HTMLImageElement | undefined, x: number, y: number, size: number) {
      if (!image) return
      const { naturalWidth: wide, naturalHeight: high } = image
      const side = Math.min(wide, high)
      canvas.save()
      canvas.beginPath()
      canvas.arc(x + size / 2, y + size / 2, size / 2, 0, 2 * Math.PI)
      canvas.clip()
      canvas.drawImage(image, (wide - side) / 2, (high - side) / 2, side, side, x, y, size, size)
      canvas.restore()
    },

    /** Draws texts one after another, up to `end`. Struck-through texts that don't fit are left out. */
    textRow(y: number, end: number, runs: TextRun[]) {
      let nextX = 0
      for (const { text, x, isStruckThrough, ...lettering } of runs) {
        const start = Math.max(x, nextX)
        const width = measure(text, lettering.size)
        if (isStruckThrough && start + width > end) continue
        write(text, start, y, lettering, end - start)
        if (isStruckThrough) canvas.fillRect(start, y - 5, width, 1)
        nextX = start + width + 3
      }
    },

    /** Draws a text in at most `most` lines. Returns the baseline of the last line. */
    textLines(
      words: string,
      x: number,
      y: number,
      {
        width,
        maxLines = 1,
        lineHeight = 22,
        ...lettering
      }: Lettering & { width: number; maxLines?: number; lineHeight?: number },
    ): number {
      const lines = breakLines(words, width, maxLines, (text) => measure(text, lettering.size))
      lines.forEach((line, at) => write(line, x, y + at * lineHeight, lettering))
      return y + (lines.length - 1) * lineHeight
    },

    centredText(words: string, middle: number, y: number, lettering: Lettering) {
      write(words, middle - measure(words, lettering.size) / 2, y, lettering)
    },
  }
}

export type Pen = ReturnType<typeof penOn>
