import { readFile } from 'node:fs/promises'
import type { Hono } from 'hono'
import { banner, goods, photo, portrait, sleeve } from '../pictures/draw.mjs'
import type { World } from '../world'

const icons = new URL('../pictures/icons/', import.meta.url)
const KEEP = { 'cache-control': 'max-age=86400' }

/** Draws what an address names: /pictures/<kind>/<seed>.svg?title=…&artist=… */
const drawings: Record<string, (seed: string, title: string, more: string) => string> = {
  sleeve: (seed, title, artist) => sleeve(seed, title, artist),
  portrait: (seed, name) => portrait(seed, name),
  goods: (seed, title, kind) => goods(seed, kind, title),
  banner: (seed, text) => banner(seed, text),
  photo: (seed, _, kind) => photo(seed, kind),
}

/** The picture server: icons by their name, sample pictures drawn from their address, and what users have uploaded. */
export function pictureRoutes(app: Hono, world: World) {
  const svg = (text: string) => new Response(text, { headers: { 'content-type': 'image/svg+xml', ...KEEP } })

  app.get('/pictures/static/*', async (c) => {
    const name = decodeURIComponent(c.req.path).slice('/pictures/static/'.length)
    if (!/^[\w/-]+\.png$/.test(name)) return c.notFound()
    const drawing = await readFile(new URL(name.replace(/\.png$/, '.svg'), icons), 'utf8').catch(() => undefined)
    return drawing ? svg(drawing) : c.notFound()
  })
  app.get('/pictures/uploads/:name', async (c) => {
    const file = world.uploads.get(c.req.path)
    if (!file) return c.notFound()
    return new Response(await file.arrayBuffer(), { headers: { 'content-type': file.type, ...KEEP } })
  })
  app.get('/pictures/:kind/:seed', (c) => {
    const draw = drawings[c.req.param('kind')]
    return draw ? svg(draw(c.req.param('seed').replace(/\.svg$/, ''), c.req.query('title') ?? '', c.req.query('more') ?? '')) : c.notFound()
  })
}
