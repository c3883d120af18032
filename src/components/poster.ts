/**
 * Draws posters: images to save and share, with a QR code that leads back to the app. `<PosterPopup>` shows and saves
 * them.
 *
 *     const { poster, draw } = usePoster()
 *     const isDrawn = await draw({
 *       width: 400,
 *       height: 595,
 *       pictures: { code: codeUrl, face: [user.avatar, logo] },
 *       paint(pen, { code, face }) {
 *         pen.box(0, 0, 400, 595, '#fff')
 *         pen.disc(face, 15, 15, 50)
 *         pen.picture(code, 250, 445, 120)
 *       },
 *     })
 */
import { onScopeDispose, ref } from 'vue'
import { penOn, type Pen } from './posterPen'

/** An image URL, or several as fallbacks in this order. Without any URL, the picture is left out. */
type Source = string | undefined | (string | undefined)[]

export interface PosterDesign<Name extends string> {
  width: number
  height: number
  /** Drawing fails if any of these pictures can't be loaded. */
  pictures: Record<Name, Source>
  paint: (pen: Pen, pictures: Record<Name, HTMLImageElement | undefined>) => void
}

/** Canvas pixels per poster pixel, for high-density screens. */
const SHARPNESS = 2
const TIMEOUT = 15_000

async function load(address: string): Promise<HTMLImageElement | undefined> {
  const image = new Image()
  // Without CORS, a picture from another origin taints the canvas, which then can't be exported.
  image.crossOrigin = 'anonymous'
  image.src = address
  const timeout = new Promise<undefined>((resolve) => setTimeout(resolve, TIMEOUT))
  const arrived = image.decode().then(
    () => image,
    () => undefined,
  )
  return Promise.race([arrived, timeout])
}

async function loadFirst(source: Source): Promise<HTMLImageElement | undefined> {
  const addresses = [source].flat().flatMap((it) => it || [])
  for (const address of addresses) {
    const image = await load(address)
    if (image) return image
  }
  if (addresses.length > 0) throw new Error(`No picture at ${addresses.join(', ')}`)
  return undefined
}

async function renderPoster<Name extends string>({
  width,
  height,
  pictures,
  paint,
}: PosterDesign<Name>): Promise<Blob> {
  const names = Object.keys(pictures) as Name[]
  const loaded = await Promise.all(names.map(async (name) => [name, await loadFirst(pictures[name])] as const))
  const canvas = document.createElement('canvas')
  canvas.width = width * SHARPNESS
  canvas.height = height * SHARPNESS
  const context = canvas.getContext('2d')!
  context.scale(SHARPNESS, SHARPNESS)
  paint(penOn(context), Object.fromEntries(loaded) as Record<Name, HTMLImageElement | undefined>)
  return new Promise((resolve, reject) => {
    canvas.toBlob((file) => (file ? resolve(file) : reject(new Error('No room for the poster'))))
  })
}

/** Holds the latest poster of a page or sheet; releases it on unmount. */
export function usePoster() {
  /** Object URL of the image. */
  const posterUrl = ref<string>()
  let latest = 0

  function replacePoster(address?: string) {
    if (posterUrl.value) URL.revokeObjectURL(posterUrl.value)
    posterUrl.value = address
  }
  onScopeDispose(() => {
    latest = NaN // discards a drawing still in progress
    replacePoster()
  })

  /** Draws a poster and replaces the previous one. Returns false, and keeps the previous one, if that fails. */
  async function draw<Name extends string>(design: PosterDesign<Name>): Promise<boolean> {
    const drawingNumber = ++latest
    const file = await renderPoster(design).catch(() => undefined)
    if (!file || drawingNumber !== latest) return false
    replacePoster(URL.createObjectURL(file))
    return true
  }

  return { posterUrl, draw }
}
