import { breakLines } from './posterLines'

const FONT = "'PingFang SC', 'Noto Sans CJK SC', 'Noto Sans SC', sans-serif"

interface TextStyle {
  size: number
  colour: string
}
/** One of several texts on a line. Starts at `x`, or after the previous text if that extends beyond `x`. */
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
  function measureWidth(text: string, size: number): number {
    context.font = `${size}px ${FONT}`
    return context.measureText(text).width
  }

  /** Draws a line of text, condensed if it is wider than `maxWidth`. */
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

    /** Draws the whole picture centred in the frame, as large as fits. */
    picture(image: HTMLImageElement | undefined, x: number, y: number, width: number, height = width) {
      if (!image) return
      const scale = Math.min(width / image.naturalWidth, height / image.naturalHeight)
      const scaledWidth = image.naturalWidth * scale
      const scaledHeight = image.naturalHeight * scale
      const left = x + (width - scaledWidth) / 2
      const top = y + (height - scaledHeight) / 2
      context.drawImage(image, left, top, scaledWidth, scaledHeight)
    },

    /** Draws a picture that fills the frame, even if that distorts it. */
    stretchedPicture(image: HTMLImageElement | undefined, x: number, y: number, width: number, height: number) {
      if (image) context.drawImage(image, x, y, width, height)
    },

    /** Draws a picture cropped to a circle; for avatars and logos. */
    circularPicture(image: HTMLImageElement | undefined, x: number, y: number, size: number) {
      if (!image) return
      const { naturalWidth, naturalHeight } = image
      const side = Math.min(naturalWidth, naturalHeight)
      context.save()
      context.beginPath()
      context.arc(x + size / 2, y + size / 2, size / 2, 0, 2 * Math.PI)
      context.clip()
      context.drawImage(image, (naturalWidth - side) / 2, (naturalHeight - side) / 2, side, side, x, y, size, size)
      context.restore()
    },

    /**
     * Draws texts on one line, from left to right. A text that would extend beyond `maxX` is condensed or, if it is
     * struck through, left out.
     */
    textRow(y: number, maxX: number, runs: TextRun[]) {
      let nextX = 0
      for (const { text, x, isStruckThrough, ...style } of runs) {
        const startX = Math.max(x, nextX)
        const width = measureWidth(text, style.size)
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
      const lines = breakLines(text, width, maxLines, (line) => measureWidth(line, style.size))
      lines.forEach((line, index) => write(line, x, y + index * lineHeight, style))
      return y + (lines.length - 1) * lineHeight
    },

    centredText(text: string, centreX: number, y: number, style: TextStyle) {
      write(text, centreX - measureWidth(text, style.size) / 2, y, style)
    },
  }
}

export type Pen = ReturnType<typeof createPen>
