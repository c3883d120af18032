import type { Hono } from 'hono'
import { encodeQR } from 'qr'
import { code_params, program_code } from '../../src/types/endpoints'
import type { Endpoints } from '../endpoints'
import { ApiError } from '../apiError'

/**
 * Program codes are QR codes that open a page of the app with a `scene` parameter. This function creates the parameter
 * from the id of the user who shares the page and the data for the page. As nothing is stored on the server, codes stay
 * valid after a restart.
 */
export const encodeScene = (userId: number, pageData: string) =>
  Buffer.from(`${userId}:${pageData}`).toString('base64url')

export function programCodeRoutes({ get }: Endpoints) {
  get(
    program_code,
    (request) =>
      `/pictures/code/${request.text('page')}/${encodeScene(request.requireUser().id, request.text('scene'))}.svg`,
  )
  // In the request, `scene` is the whole parameter; in the response, only the data for the page.
  get(code_params, (request) => {
    const [, userId, scene] = /^(\d+):(.*)$/s.exec(Buffer.from(request.text('scene'), 'base64url').toString()) ?? []
    if (!userId || scene === undefined) throw new ApiError('小程序码已失效')
    return { scene, userId: Number(userId) }
  })
}

/** Serves the pictures of program codes. They contain an ordinary link, so any phone can scan them. */
export function programCodePictureRoutes(app: Hono) {
  app.get('/pictures/code/:file{.+\\.svg}', (c) => {
    const [, page, scene] = /^([\w/]+)\/([\w-]+)\.svg$/.exec(c.req.param('file')) ?? []
    if (!page) return c.notFound()
    const link = `${new URL(c.req.url).origin}/#/${page}?scene=${scene}`
    // Posters draw the code on a canvas, which requires an explicit size and background.
    const picture = encodeQR(link, 'svg', { ecc: 'medium', border: 2 })
      .replace('<svg ', '<svg width="400" height="400" fill="#333" ')
      .replace('<path ', '<rect width="100%" height="100%" fill="#fff"/><path ')
    return c.body(picture, 200, { 'content-type': 'image/svg+xml' })
  })
}
