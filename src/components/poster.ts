/**
 * Posters: pictures that the app draws for people to keep and pass on, with the program code that leads back. Whoever has one
 * says what stands on it; `<PosterPopup>` shows and saves it.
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

/** An address, or several of which the first counts that can be had. Where there is none, nothing is drawn. */
type Source = string | undefined | (string | undefined)[]

export interface PosterDesign<Name extends string> {
  width: number
  height: number
  /** There is no poster without them. */
  pictures: Record<Name, Source>
  paint: (pen: Pen, pictures: Record<Name, HTMLImageElement | undefined>) => void
}

/** Screens show two or three dots for each of the poster's. */
const SHARPNESS = 2
const PATIENCE = 15_000

async function load(address: string): Promise<HTMLImageElement | undefined> {
  const image = new Image()
  // The canvas could not be read any more after a picture for which another server has not allowed that.
  image.crossOrigin = 'anonymous'
  image.src = address
  const late = new Promise<undefined>((resolve) => setTimeout(resolve, PATIENCE))
  const arrived = image.decode().then(
    () => image,
    () => undefined,
  )
  return Promise.race([arrived, late])
}

async function firstOf(source: Source): Promise<HTMLImageElement | undefined> {
  const addresses = [source].flat().flatMap((it) => it || [])
  for (const address of addresses) {
    const image = await load(address)
    if (image) return image
  }
  if (addresses.length > 0) throw new Error(`No picture at ${addresses.join(', ')}`)
  return undefined
}

async function drawn<Name extends string>({ width, height, pictures, paint }: PosterDesign<Name>): Promise<Blob> {
  const names = Object.keys(pictures) as Name[]
  const loaded = await Promise.all(names.map(async (name) => [name, await firstOf(pictures[name])] as const))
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

/** The poster of a page or sheet: the latest one, for as long as that is there. */
export function usePoster() {
  /** The address of the picture. */
  const poster = ref<string>()
  let latest = 0

  function keep(address?: string) {
    if (poster.value) URL.revokeObjectURL(poster.value)
    poster.value = address
  }
  onScopeDispose(() => {
    latest = NaN // so that none is the latest any more
    keep()
  })

  /** Draws a poster in place of the one before; false when that can't be done, and then the one before stays. */
  async function draw<Name extends string>(design: PosterDesign<Name>): Promise<boolean> {
    const mine = ++latest
    const file = await drawn(design).catch(() => undefined)
    if (!file || mine !== latest) return false
    keep(URL.createObjectURL(file))
    return true
  }

  return { poster, draw }
}
