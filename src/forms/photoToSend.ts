const LONGEST = 2000
const SMALL_FILE = 50_000
const JPEG = 'image/jpeg'
/** No camera writes them, and a photo would lose what they are for: motion, clear ground, sharp lines. */
const DRAWINGS = ['image/gif', 'image/png', 'image/svg+xml']

async function redraw(file: File, longest: number): Promise<File | undefined> {
  const image = new Image()
  image.src = URL.createObjectURL(file)
  try {
    await image.decode()
    const scale = Math.min(1, longest / Math.max(image.naturalWidth, image.naturalHeight))
    const canvas = document.createElement('canvas')
    canvas.width = Math.round(image.naturalWidth * scale)
    canvas.height = Math.round(image.naturalHeight * scale)
    const pen = canvas.getContext('2d')!
    // A photo has no clear ground: it would become black.
    pen.fillStyle = 'white'
    pen.fillRect(0, 0, canvas.width, canvas.height)
    pen.drawImage(image, 0, 0, canvas.width, canvas.height)
    const drawn = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, JPEG, 0.85))
    return drawn ? new File([drawn], file.name.replace(/(\.\w+)?$/, '.jpg'), { type: JPEG }) : undefined
  } catch {
    return undefined
  } finally {
    URL.revokeObjectURL(image.src)
  }
}

let last: Promise<unknown> = Promise.resolve()

/**
 * A photo of any format, drawn anew as JPEG: in the size that screens need, as phones take them ten times as large, and
 * without what the phone has written into it, above all the place where it was taken. Nothing when the browser can't read
 * the file. Drawings stay as they are, unless they are large and small ones are asked for. Photos wait for each other, as
 * drawing one takes 50 MB, which a cheap phone doesn't have nine times.
 */
export function photoToSend(file: File, longest?: number): Promise<File | undefined> {
  const isLight = !longest || file.size <= SMALL_FILE
  if (DRAWINGS.includes(file.type) && isLight) return Promise.resolve(file)
  const drawn = last.then(() => redraw(file, longest ?? LONGEST))
  last = drawn
  return drawn
}
