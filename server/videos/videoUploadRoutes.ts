import { readFile } from 'node:fs/promises'
import type { Hono } from 'hono'
import { vod_info, vod_play_info, vod_refresh_auth, vod_upload_auth } from '../../src/types/endpoints'
import type { Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import type { World } from '../world'
import { VIDEO_SERVICE_PATH } from './videoUploads'

const sampleVideoFolder = new URL('.', import.meta.url)

/** API endpoints for videos: upload credentials and playback addresses. */
export function videoUploadRoutes({ get }: Endpoints) {
  const toCredentialsResponse = ({ videoId, auth }: { videoId: string; auth: string }) => ({
    videoId,
    uploadAuth: auth,
    uploadAddress: `${VIDEO_SERVICE_PATH}/${videoId}`,
  })
  get(vod_info, () => ({ regionId: 'cn-standin', accountId: '1000000000000001' }))
  get(vod_upload_auth, (request) => {
    if (!request.text('fileName')) throw new ApiError('没有选择视频')
    return toCredentialsResponse(request.world.videoUploads.createUpload(request.requireUser().id))
  })
  get(vod_refresh_auth, (request) =>
    toCredentialsResponse(
      request.world.videoUploads.issueCredentials(request.text('videoId'), request.requireUser().id),
    ),
  )
  get(vod_play_info, (request) => {
    const videoId = request.text('videoId')
    const { videoUploads } = request.world
    return videoUploads.isReady(videoId, request.requireUser().id) ? videoUploads.playInfo(videoId) : {}
  })
}

/** Returns the video, or the bytes that the `range` header requests. Players send it at the start and after seeking. */
function toVideoResponse(video: Blob, range = ''): Response {
  const headers = { 'content-type': 'video/mp4', 'accept-ranges': 'bytes' }
  const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(range) ?? []
  if (!from) return new Response(video, { headers })
  const [start, end] = [Number(from), Math.min(Number(to || Infinity), video.size - 1)]
  if (start > end) return new Response(null, { status: 416, headers: { 'content-range': `bytes */${video.size}` } })
  return new Response(video.slice(start, end + 1), {
    status: 206,
    headers: { ...headers, 'content-range': `bytes ${start}-${end}/${video.size}` },
  })
}

/** Endpoints of the simulated video service, to which the app uploads videos and from which it plays them. */
export function videoServiceRoutes(app: Hono, { videoUploads }: World) {
  app.on(['PUT', 'POST'], [`${VIDEO_SERVICE_PATH}/:id`, `${VIDEO_SERVICE_PATH}/:id/:part`], async (c, next) => {
    const isAuthorised = videoUploads.hasValidCredentials(c.req.param('id'), c.req.header('authorization') ?? '')
    return isAuthorised ? next() : c.body(null, 403)
  })
  app.put(`${VIDEO_SERVICE_PATH}/:id/:part{\\d+}`, async (c) => {
    videoUploads.storePart(c.req.param('id'), Number(c.req.param('part')), await c.req.arrayBuffer())
    return c.body(null, 204)
  })
  app.post(`${VIDEO_SERVICE_PATH}/:id`, async (c) => {
    const { parts } = await c.req.json<{ parts: number }>()
    return c.body(null, videoUploads.joinParts(c.req.param('id'), parts) ? 204 : 409)
  })
  app.get(`${VIDEO_SERVICE_PATH}/:file{[\\w-]+\\.mp4}`, async (c) => {
    const file = c.req.param('file')
    const readSampleVideo = () =>
      readFile(new URL(file, sampleVideoFolder)).then(
        (bytes) => new Blob([bytes]),
        () => undefined,
      )
    const video = videoUploads.findVideo(file.slice(0, -'.mp4'.length)) ?? (await readSampleVideo())
    return video ? toVideoResponse(video, c.req.header('range')) : c.notFound()
  })
}
