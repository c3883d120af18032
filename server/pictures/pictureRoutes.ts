import type { Hono } from 'hono'
import { readFile } from 'node:fs/promises'
import { artistsOf } from '../catalogue/catalogue'
import { dictionaries } from '../catalogue/dictionaries'
import { banners } from '../operator/banners'
import type { World } from '../world'
import { avatar, badge, banner, disc, goods, GOODS_KINDS, photo, PHOTO_KINDS, portrait, sign, sleeve } from './draw.mjs'

const iconFolder = new URL('icons/', import.meta.url)
const CACHE_HEADERS = { 'cache-control': 'max-age=86400' }
/**
 * Headers for uploads. An uploaded file may contain a script, which must not access the app's storage when the file is
 * opened directly. It may also show an identity document, which the browser must not cache.
 */
const UPLOAD_HEADERS = {
  'content-security-policy': 'sandbox',
  'x-content-type-options': 'nosniff',
  'cache-control': 'no-store',
}

/**
 * Functions that draw the SVG pictures at `/pictures/<kind>/<name>.svg` or `/pictures/<kind>/<name>-<suffix>.svg`, by
 * kind. They return undefined if there is no such picture. The URLs contain neither "?" nor ",", because the app
 * appends a size after "?" and joins URLs with ",".
 */
const drawings: Record<string, (world: World, name: string, suffix?: string) => string | undefined> = {
  sleeve({ catalogue }, id, design) {
    const record = catalogue.records.get(Number(id))
    return record && sleeve(design ?? id, record.title, artistsOf(record)[0]?.starName)
  },
  portrait({ catalogue }, id) {
    const artist = catalogue.artists.get(Number(id))
    return artist && portrait(id, artist.starName)
  },
  avatar({ accounts }, id) {
    const account = accounts.byId(Number(id))
    return account && avatar(id, account.nickName)
  },
  banner(_, group, index) {
    const bannerData = banners[group]?.[Number(index)]
    return bannerData && banner(String(bannerData.design), bannerData.text)
  },
  medium(_, id) {
    const socialMedium = dictionaries.social_media.find((it) => it.id === Number(id))
    return socialMedium && badge(id, socialMedium.dictName)
  },
  sign({ stores }, id) {
    const store = stores.byId(Number(id))
    return store && sign(id, store.title)
  },
  disc: (_, id) => disc(id),
  photo: (_, kind, id) => (PHOTO_KINDS.includes(kind) && id ? photo(id, kind) : undefined),
  goods: ({ catalogue }, kind, id) =>
    GOODS_KINDS.includes(kind) && id ? goods(id, kind, catalogue.records.get(Number(id))?.title) : undefined,
}

export function pictureRoutes(app: Hono, world: World) {
  const svgResponse = (text: string) =>
    new Response(text, { headers: { 'content-type': 'image/svg+xml', ...CACHE_HEADERS } })

  // The app requests these pictures as PNG or JPG files. The server has them as SVG files.
  app.get('/pictures/static/*', async (c) => {
    const name = decodeURIComponent(c.req.path).slice('/pictures/static/'.length)
    if (!/^[\w/-]+\.(png|jpg)$/.test(name)) return c.notFound()
    const drawing = await readFile(new URL(name.replace(/\.\w+$/, '.svg'), iconFolder), 'utf8').catch(() => undefined)
    return drawing ? svgResponse(drawing) : c.notFound()
  })
  app.get('/pictures/uploads/:name', async (c) => {
    const file = world.uploads.get(c.req.path)?.file
    if (!file) return c.notFound()
    return new Response(await file.arrayBuffer(), { headers: { 'content-type': file.type, ...UPLOAD_HEADERS } })
  })
  app.get('/pictures/:kind/:file{[a-z0-9]+(?:-\\d+)?\\.svg}', (c) => {
    const [name = '', suffix] = c.req.param('file').slice(0, -'.svg'.length).split('-')
    const drawing = drawings[c.req.param('kind')]?.(world, name, suffix)
    return drawing ? svgResponse(drawing) : c.notFound()
  })
}
