import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { connect, signInUser } from '../../../tests/support/app'
import { callServer } from '../../../tests/support/server'
import { vod_play_info, vod_refresh_auth, vod_upload_auth } from '@/types/endpoints'
import { uploadVideo } from './videoUploader'

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }))
afterEach(() => void vi.useRealTimers())

/** Content of a video with three parts: two of 1 MiB, the size of a part, and a short one. */
const PARTS = ['a'.repeat(1024 * 1024), 'b'.repeat(1024 * 1024), 'c']

/** Signs in a user and prepares the upload of a video. */
function prepareUpload(name: string) {
  const connection = connect()
  signInUser()
  const file = new File(PARTS, name, { lastModified: 1 })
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
    connection.sentRequests.filter(({ method }) => method === 'PUT').map(({ path }) => Number(path.split('/').pop()))
  async function downloadVideo(videoId?: string) {
    const { playUrl } = await callServer('GET', vod_play_info, { videoId })
    return (await connection.server.request(playUrl!)).text()
  }
  return { ...connection, fetchCredentials, upload, sentPartNumbers, downloadVideo }
}

test('credentials that expire during an upload are renewed once, not for each part', async () => {
  const { settled, fetchCredentials, upload, downloadVideo } = prepareUpload('long.mp4')
  fetchCredentials.mockImplementationOnce(async () => {
    const credentials = await callServer('GET', vod_upload_auth, { fileName: 'long.mp4' })
    // Invalidates the credentials by requesting new ones.
    await callServer('GET', vod_refresh_auth, { videoId: credentials.videoId })
    return credentials
  })
  const uploadResult = upload()
  await settled()
  vi.advanceTimersByTime(2000)
  const videoId = await uploadResult
  expect(fetchCredentials.mock.calls).toEqual([[undefined], [videoId]])
  expect(await downloadVideo(videoId)).toBe(PARTS.join(''))
})

test('after a part has failed four times, uploading the same video again sends only that part', async () => {
  const { network, settled, fetchCredentials, upload, sentPartNumbers, downloadVideo } = prepareUpload('broken.mp4')
  const credentials = await callServer('GET', vod_upload_auth, { fileName: 'broken.mp4' })
  fetchCredentials.mockResolvedValueOnce(credentials)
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
  expect([fetchCredentials.mock.lastCall, sentPartNumbers().slice(6)]).toEqual([[credentials.videoId], [2]])
  expect(await downloadVideo(credentials.videoId)).toBe(PARTS.join(''))
})
