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
  const sentPartNumbers = () =>
    server.sentRequests.filter(({ method }) => method === 'PUT').map(({ path }) => Number(path.split('/').pop()))
  async function downloadVideo(videoId?: string) {
    const { playUrl } = await callServer('GET', vod_play_info, { videoId })
    return (await server.server.request(playUrl!)).text()
  }
  return { ...server, admit: fetchCredentials, upload, sentPartNumbers, downloadVideo }
}

test('renews credentials that expire during the upload, once for all parts', async () => {
  const { settled, admit, upload, downloadVideo } = prepare('long.mp4')
  admit.mockImplementationOnce(async () => {
    const credentials = await callServer('GET', vod_upload_auth, { fileName: 'long.mp4' })
    await callServer('GET', vod_refresh_auth, { videoId: credentials.videoId })
    return credentials
  })
  const uploadResult = upload()
  await settled()
  vi.advanceTimersByTime(2000)
  const videoId = await uploadResult
  expect(admit.mock.calls).toEqual([[undefined], [videoId]])
  expect(await downloadVideo(videoId)).toBe(CONTENT.join(''))
})

test('retries a failed part three times; uploading the same video again resumes from that part', async () => {
  const { network, settled, admit, upload, sentPartNumbers, downloadVideo } = prepare('broken.mp4')
  const credentials = await callServer('GET', vod_upload_auth, { fileName: 'broken.mp4' })
  admit.mockResolvedValueOnce(credentials)
  const secondPart = `${credentials.uploadAddress}/2`
  network.responses[secondPart] = new Response(null, { status: 500 })
  const interruptedUpload = upload()
  for (let retry = 0; retry <= 3; retry++) {
    await settled()
    vi.advanceTimersByTime(2000)
  }
  expect([await interruptedUpload, sentPartNumbers()]).toEqual([undefined, [1, 2, 3, 2, 2, 2]])

  delete network.responses[secondPart]
  expect(await upload()).toBe(credentials.videoId)
  expect([admit.mock.lastCall, sentPartNumbers().slice(6)]).toEqual([[credentials.videoId], [2]])
  expect(await downloadVideo(credentials.videoId)).toBe(CONTENT.join(''))
})
