const LONGEST = 2000
const SMALL_FILE = 50_000
const JPEG = 'image/jpeg'
/** Formats that cameras don't produce. Converting them to JPEG would lose animation, transparency or sharp lines. */
const DRAWINGS = ['image/gif', 'image/png', 'image/svg+xml']

async function redraw(file: File, maxSideLength: number): Promise<File | undefined> {
  const image = new Image()
  image.src = URL.createObjectURL(file)
  try {
    await image.decode()
    const scale = Math.min(1, maxSideLength / Math.max(image.naturalWidth, image.naturalHeight))
    const canvas = document.createElement('canvas')
    canvas.width = Math.round(image.naturalWidth * scale)
    canvas.height = Math.round(image.naturalHeight * scale)
    const pen = canvas.getContext('2d')!
    // JPEG has no transparency: transparent areas would turn black.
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
 * Re-encodes a photo of any format as JPEG, scaled down to screen size and without metadata such as the location.
 * Returns undefined if the browser can't read the file. `DRAWINGS` stay as they are, unless `maxSideLength` is given
 * and the file is large. Photos are processed one at a time: each takes about 50 MB of memory, too much for a cheap
 * phone to handle nine in parallel.
 */
export function preparePhoto(file: File, maxSideLength?: number): Promise<File | undefined> {
  const isLight = !maxSideLength || file.size <= SMALL_FILE
  if (DRAWINGS.includes(file.type) && isLight) return Promise.resolve(file)
  const drawn = last.then(() => redraw(file, maxSideLength ?? LONGEST))
  last = drawn
  return drawn
}
