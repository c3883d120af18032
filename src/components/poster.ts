/**
 * Draws posters: images to save and share, with a QR code that leads back to the app. `<PosterPopup>` shows and saves
 * them.
 *
 *     const { posterUrl, draw } = usePoster()
 *     const isDrawn = await draw({
 *       width: 400,
 *       height: 595,
 *       pictures: { code: codeUrl, avatar: [user.avatar, logo] },
 *       paint(pen, { code, avatar }) {
 *         pen.rectangle(0, 0, 400, 595, '#fff')
 *         pen.circularPicture(avatar, 15, 15, 50)
 *         pen.picture(code, 250, 445, 120)
 *       },
 *     })
 */
import { onScopeDispose, ref } from 'vue'
import { createPen, type Pen } from './posterPen'

/** URL of a picture, or several URLs, of which the first that loads is used. Without a URL, the picture is left out. */
type PictureSource = string | undefined | (string | undefined)[]

export interface PosterDesign<Name extends string> {
  width: number
  height: number
  /** If a picture has URLs but none of them loads, drawing fails. */
  pictures: Record<Name, PictureSource>
  paint: (pen: Pen, pictures: Record<Name, HTMLImageElement | undefined>) => void
}

/** Canvas pixels per unit of a `PosterDesign`, for high-density screens. */
const CANVAS_SCALE = 2
const PICTURE_TIMEOUT_MS = 15_000

async function loadPicture(url: string): Promise<HTMLImageElement | undefined> {
  const image = new Image()
  // Without CORS, a picture from another origin taints the canvas, which then can't be exported.
  image.crossOrigin = 'anonymous'
  image.src = url
  const timeout = new Promise<undefined>((resolve) => setTimeout(resolve, PICTURE_TIMEOUT_MS))
  const decoded = image.decode().then(
    () => image,
    () => undefined,
  )
  return Promise.race([decoded, timeout])
}

async function loadFirstAvailable(candidates: PictureSource): Promise<HTMLImageElement | undefined> {
  const urls = [candidates].flat().flatMap((it) => it || [])
  for (const url of urls) {
    const image = await loadPicture(url)
    if (image) return image
  }
  if (urls.length > 0) throw new Error(`No picture at ${urls.join(', ')}`)
  return undefined
}

async function renderPoster<Name extends string>({
  width,
  height,
  pictures,
  paint,
}: PosterDesign<Name>): Promise<Blob> {
  const names = Object.keys(pictures) as Name[]
  const loadedPictures = await Promise.all(
    names.map(async (name) => [name, await loadFirstAvailable(pictures[name])] as const),
  )
  const canvas = document.createElement('canvas')
  canvas.width = width * CANVAS_SCALE
  canvas.height = height * CANVAS_SCALE
  const context = canvas.getContext('2d')!
  context.scale(CANVAS_SCALE, CANVAS_SCALE)
  paint(createPen(context), Object.fromEntries(loadedPictures) as Record<Name, HTMLImageElement | undefined>)
  return new Promise((resolve, reject) => {
    canvas.toBlob((file) => (file ? resolve(file) : reject(new Error('The poster could not be exported'))))
  })
}

/** Draws posters for a page or sheet and holds the latest one until the page or sheet is unmounted. */
export function usePoster() {
  const posterUrl = ref<string>()
  let latestDrawingNumber = 0

  function replacePoster(newUrl?: string) {
    if (posterUrl.value) URL.revokeObjectURL(posterUrl.value)
    posterUrl.value = newUrl
  }
  onScopeDispose(() => {
    latestDrawingNumber = NaN // discards a drawing still in progress
    replacePoster()
  })

  /**
   * Draws a poster that replaces the previous one. Returns false if that fails, or if another poster has been started
   * or the page has closed meanwhile.
   */
  async function draw<Name extends string>(design: PosterDesign<Name>): Promise<boolean> {
    const drawingNumber = ++latestDrawingNumber
    const file = await renderPoster(design).catch(() => undefined)
    if (!file || drawingNumber !== latestDrawingNumber) return false
    replacePoster(URL.createObjectURL(file))
    return true
  }

  return { posterUrl, draw }
}
