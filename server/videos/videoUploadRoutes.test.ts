import { afterEach, expect, test, vi } from 'vitest'
import { connect, signInUser } from '../../tests/support/app'
import { callServer } from '../../tests/support/server'
import { vod_play_info, vod_refresh_auth, vod_upload_auth } from '../../src/types/endpoints'

afterEach(() => void vi.useRealTimers())

test('joins uploaded parts sent in any order, rejects expired credentials, and serves byte ranges of the video', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const { server } = connect()
  signInUser()
  const { videoId, uploadAddress, uploadAuth } = await callServer('GET', vod_upload_auth, { fileName: '第一面.mp4' })
  const send = async (method: string, path: string, body: string, authorization: string) =>
    (await server.request(uploadAddress + path, { method, body, headers: { authorization } })).status

  expect(await send('PUT', '/2', 'world', uploadAuth)).toBe(204)
  const hourMs = 3_600_000
  vi.setSystemTime(Date.now() + hourMs)
  expect(await send('PUT', '/1', 'hello ', uploadAuth)).toBe(403)
  const renewedAuth = (await callServer('GET', vod_refresh_auth, { videoId })).uploadAuth
  const joinParts = () => send('POST', '', '{"parts":2}', renewedAuth)
  expect(await joinParts()).toBe(409)
  expect(await send('PUT', '/1', 'hello ', renewedAuth)).toBe(204)
  expect(await callServer('GET', vod_play_info, { videoId })).toEqual({})
  expect(await joinParts()).toBe(204)

  const { playUrl } = await callServer('GET', vod_play_info, { videoId })
  expect(playUrl).toMatch(/\.mp4$/)
  expect(await (await server.request(playUrl!)).text()).toBe('hello world')
  const rangeResponse = await server.request(playUrl!, { headers: { range: 'bytes=6-' } })
  expect([rangeResponse.status, rangeResponse.headers.get('content-range'), await rangeResponse.text()]).toEqual([
    206,
    'bytes 6-10/11',
    'world',
  ])
})
