import { breakLines } from './posterLines'

const FONT = "'PingFang SC', 'Noto Sans CJK SC', 'Noto Sans SC', sans-serif"

interface TextStyle {
  size: number
  colour: string
}
/** Part of a row of texts. Starts at `x`, or after the previous text if that reaches further. */
export interface TextRun extends TextStyle {
  text: string
  x: number
  isStruckThrough?: boolean
}

/**
 * Returns drawing functions for posters. The origin is the top left corner; for texts, `y` is the baseline. Pictures
 * that are undefined are skipped.
 */
export function createPen(context: CanvasRenderingContext2D) {
  function measure(text: string, size: number): number {
    context.font = `${size}px ${FONT}`
    return context.measureText(text).width
  }

  /** Condenses the text if it is wider than `maxWidth`. */
  function write(text: string, x: number, y: number, { size, colour }: TextStyle, maxWidth?: number) {
    context.font = `${size}px ${FONT}`
    context.fillStyle = colour
    context.fillText(text, x, y, maxWidth)
  }

  return {
    rectangle(x: number, y: number, width: number, height: number, colour: string, radius = 0) {
      const [right, bottom] = [x + width, y + height]
      context.beginPath()
      context.moveTo(x + radius, y)
      context.arcTo(right, y, right, bottom, radius)
      context.arcTo(right, bottom, x, bottom, radius)
      context.arcTo(x, bottom, x, y, radius)
      context.arcTo(x, y, right, y, radius)
      context.fillStyle = colour
      context.fill()
    },

    /** Draws a picture as large as fits into the frame, centred and undistorted. */
    picture(image: HTMLImageElement | undefined, x: number, y: number, width: number, height = width) {
      if (!image) return
      const scale = Math.min(width / image.naturalWidth, height / image.naturalHeight)
      const [wide, high] = [image.naturalWidth * scale, image.naturalHeight * scale]
      context.drawImage(image, x + (width - wide) / 2, y + (height - high) / 2, wide, high)
    },

    /** Draws a picture that fills the frame, even if that distorts it. */
    stretchedPicture(image: HTMLImageElement | undefined, x: number, y: number, width: number, height: number) {
      if (image) context.drawImage(image, x, y, width, height)
    },

    /** Draws a picture cropped to a circle; for avatars and logos. */
    circularPicture(image: HTMLImageElement | undefined, x: number, y: number, size: number) {
      if (!image) return
      const { naturalWidth: wide, naturalHeight: high } = image
      const side = Math.min(wide, high)
      context.save()
      context.beginPath()
      context.arc(x + size / 2, y + size / 2, size / 2, 0, 2 * Math.PI)
      context.clip()
      context.drawImage(image, (wide - side) / 2, (high - side) / 2, side, side, x, y, size, size)
      context.restore()
    },

    /**
     * Draws texts one after another. Texts that would extend beyond `maxX` are condensed, or left out if they are
     * struck through.
     */
    textRow(y: number, maxX: number, runs: TextRun[]) {
      let nextX = 0
      for (const { text, x, isStruckThrough, ...style } of runs) {
        const startX = Math.max(x, nextX)
        const width = measure(text, style.size)
        if (isStruckThrough && startX + width > maxX) continue
        write(text, startX, y, style, maxX - startX)
        if (isStruckThrough) context.fillRect(startX, y - 5, width, 1)
        nextX = startX + width + 3
      }
    },

    /** Draws a text, broken into at most `maxLines` lines. Returns the baseline of the last line. */
    textLines(
      text: string,
      x: number,
      y: number,
      {
        width,
        maxLines = 1,
        lineHeight = 22,
        ...style
      }: TextStyle & { width: number; maxLines?: number; lineHeight?: number },
    ): number {
      const lines = breakLines(text, width, maxLines, (line) => measure(line, style.size))
      lines.forEach((line, index) => write(line, x, y + index * lineHeight, style))
      return y + (lines.length - 1) * lineHeight
    },

    centredText(text: string, centreX: number, y: number, style: TextStyle) {
      write(text, centreX - measure(text, style.size) / 2, y, style)
    },
  }
}

export type Pen = ReturnType<typeof createPen>
