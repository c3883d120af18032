const LONGEST = 2000

async function redraw(file: File): Promise<File | undefined> {
  const image = new Image()
  image.src = URL.createObjectURL(file)
  try {
    await image.decode()
    const scale = Math.min(1, LONGEST / Math.max(image.naturalWidth, image.naturalHeight))
    const canvas = document.createElement('canvas')
    canvas.width = Math.round(image.naturalWidth * scale)
    canvas.height = Math.round(image.naturalHeight * scale)
    canvas.getContext('2d')!.drawImage(image, 0, 0, canvas.width, canvas.height)
    const drawn = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, file.type, 0.85))
    return drawn ? new File([drawn], file.name, { type: file.type }) : undefined
  } catch {
    return undefined
  } finally {
    URL.revokeObjectURL(image.src)
  }
}

let last: Promise<unknown> = Promise.resolve()

/**
 * A photo drawn anew: in the size that screens need, as phones take them ten times as large, and without what the phone
 * has written into it, above all the place where it was taken. Nothing when the file can't be read as a photo; other
 * pictures stay as they are. Photos wait for each other, as drawing one takes 50 MB, which a cheap phone doesn't have
 * nine times.
 */
export function photoToSend(file: File): Promise<File | undefined> {
  if (file.type !== 'image/jpeg') return Promise.resolve(file)
  const drawn = last.then(() => redraw(file))
  last = drawn
  return drawn
}
