import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { connect, signInUser } from '../../../tests/support/app'
import { callServer } from '../../../tests/support/server'
import { vod_play_info, vod_refresh_auth, vod_upload_auth } from '@/types/endpoints'
import { uploadVideo } from './videoUploader'

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }))
afterEach(() => void vi.useRealTimers())

const CONTENT = ['a'.repeat(1024 * 1024), 'b'.repeat(1024 * 1024), 'c']

/** Signs in a user and prepares a video of three parts. */
function prepare(name: string) {
  const server = connect()
  signInUser()
  const file = new File(CONTENT, name, { lastModified: 1 })
  const fetchCredentials = vi.fn((videoId?: string) =>
    videoId ? callServer('GET', vod_refresh_auth, { videoId }) : callServer('GET', vod_upload_auth, { fileName: name }),
  )
  const upload = () =>
    uploadVideo({
      file,
      service: { regionId: '', accountId: '' },
      fetchCredentials,
      signal: new AbortController().signal,
    })
  const partsSent = () =>
    server.sentRequests.filter(({ method }) => method === 'PUT').map(({ path }) => Number(path.split('/').pop()))
  async function played(videoId?: string) {
    const { playUrl } = await callServer('GET', vod_play_info, { videoId })
    return (await server.server.request(playUrl!)).text()
  }
  return { ...server, admit: fetchCredentials, upload, partsSent, played }
}

test('renews credentials that expire during the upload, once for all parts', async () => {
  const { settled, admit, upload, played } = prepare('long.mp4')
  admit.mockImplementationOnce(async () => {
    const first = await callServer('GET', vod_upload_auth, { fileName: 'long.mp4' })
    await callServer('GET', vod_refresh_auth, { videoId: first.videoId })
    return first
  })
  const uploaded = upload()
  await settled()
  vi.advanceTimersByTime(2000)
  const videoId = await uploaded
  expect(admit.mock.calls).toEqual([[undefined], [videoId]])
  expect(await played(videoId)).toBe(CONTENT.join(''))
})

test('retries a failed part three times; uploading the same video again resumes from that part', async () => {
  const { network, settled, admit, upload, partsSent, played } = prepare('broken.mp4')
  const credentials = await callServer('GET', vod_upload_auth, { fileName: 'broken.mp4' })
  admit.mockResolvedValueOnce(credentials)
  const second = `${credentials.uploadAddress}/2`
  network.responses[second] = new Response(null, { status: 500 })
  const broken = upload()
  for (let retry = 0; retry <= 3; retry++) {
    await settled()
    vi.advanceTimersByTime(2000)
  }
  expect([await broken, partsSent()]).toEqual([undefined, [1, 2, 3, 2, 2, 2]])

  delete network.responses[second]
  expect(await upload()).toBe(credentials.videoId)
  expect([admit.mock.lastCall, partsSent().slice(6)]).toEqual([[credentials.videoId], [2]])
  expect(await played(credentials.videoId)).toBe(CONTENT.join(''))
})
