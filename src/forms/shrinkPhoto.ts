const LONGEST = 2000
const SMALL = 500_000

async function shrink(file: File): Promise<File> {
  const image = new Image()
  image.src = URL.createObjectURL(file)
  try {
    await image.decode()
    const scale = Math.min(1, LONGEST / Math.max(image.naturalWidth, image.naturalHeight))
    const canvas = document.createElement('canvas')
    canvas.width = Math.round(image.naturalWidth * scale)
    canvas.height = Math.round(image.naturalHeight * scale)
    canvas.getContext('2d')!.drawImage(image, 0, 0, canvas.width, canvas.height)
    const smaller = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, file.type, 0.85))
    return smaller && smaller.size < file.size ? new File([smaller], file.name, { type: file.type }) : file
  } catch {
    return file
  } finally {
    URL.revokeObjectURL(image.src)
  }
}

let last: Promise<unknown> = Promise.resolve()

/**
 * A photo in the size that screens need: phones take them ten times as large. What is small or no photo stays as it is.
 * Photos wait for each other, as drawing one takes 50 MB, which a cheap phone doesn't have nine times.
 */
export function shrinkPhoto(file: File): Promise<File> {
  if (file.type !== 'image/jpeg' || file.size < SMALL) return Promise.resolve(file)
  const smaller = last.then(() => shrink(file))
  last = smaller
  return smaller
}
