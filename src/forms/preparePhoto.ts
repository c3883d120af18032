const MAX_SIDE_LENGTH_PX = 2000
const SMALL_FILE_BYTES = 50_000
const JPEG = 'image/jpeg'
/**
 * Formats of drawings and screenshots, not of camera photos. Converting them to JPEG would lose animation, transparency
 * or sharp lines.
 */
const KEPT_FORMATS = ['image/gif', 'image/png', 'image/svg+xml']

async function convertToJpeg(file: File, maxSideLength: number): Promise<File | undefined> {
  const image = new Image()
  image.src = URL.createObjectURL(file)
  try {
    await image.decode()
    const scale = Math.min(1, maxSideLength / Math.max(image.naturalWidth, image.naturalHeight))
    const canvas = document.createElement('canvas')
    canvas.width = Math.round(image.naturalWidth * scale)
    canvas.height = Math.round(image.naturalHeight * scale)
    const context = canvas.getContext('2d')!
    // JPEG has no transparency: transparent areas would turn black.
    context.fillStyle = 'white'
    context.fillRect(0, 0, canvas.width, canvas.height)
    context.drawImage(image, 0, 0, canvas.width, canvas.height)
    const jpeg = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, JPEG, 0.85))
    return jpeg ? new File([jpeg], file.name.replace(/(\.\w+)?$/, '.jpg'), { type: JPEG }) : undefined
  } catch {
    return undefined
  } finally {
    URL.revokeObjectURL(image.src)
  }
}

let previousConversion: Promise<unknown> = Promise.resolve()

/**
 * Converts a photo of any format to JPEG, scaled down to `maxSideLength` pixels and without metadata such as the
 * location. Returns undefined if the browser can't read the file. Files in `KEPT_FORMATS` stay as they are, unless
 * `maxSideLength` is given and the file is large. Photos are processed one at a time: each takes about 50 MB of memory,
 * too much for a cheap phone to handle nine in parallel.
 */
export function preparePhoto(file: File, maxSideLength?: number): Promise<File | undefined> {
  const mustScaleDown = Boolean(maxSideLength) && file.size > SMALL_FILE_BYTES
  if (KEPT_FORMATS.includes(file.type) && !mustScaleDown) return Promise.resolve(file)
  const conversion = previousConversion.then(() => convertToJpeg(file, maxSideLength ?? MAX_SIDE_LENGTH_PX))
  previousConversion = conversion
  return conversion
}
