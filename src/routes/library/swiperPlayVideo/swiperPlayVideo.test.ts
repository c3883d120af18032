import { expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'
import { openVideoPlayer } from '../../../catalogue/playVideos'
import { activePage } from '../../../kit/pages'
import type { MaterialVideo } from '../../../types/catalogue'
import { application_public, material_library } from '../../../types/endpoints'

const PLAYER = 'library/swiperPlayVideo/swiperPlayVideo'
const RECORD = { recordLibraryId: 1, sortRules: 'news' }

/** Opens the player from a list that has loaded `count` videos, ten per page. */
async function openPlayer(count: number, index: number, createNextPage?: (list: MaterialVideo[]) => unknown) {
  const device = connect()
  signInUser()
  const { list = [] } = await callServer('GET', material_library, { ...RECORD, page: 1, limit: 60 })
  if (createNextPage) device.network.responses[material_library] = createNextPage(list)
  openVideoPlayer(list.slice(0, count), index, 10, RECORD)
  const player = { ...device, ...(await openAppWith(device, PLAYER, activePage.value!.query)) }
  const videoCount = () => player.app.findAll('.slides > i').length
  const requestedPages = () =>
    player
      .requestsTo(material_library)
      .slice(1)
      .map(({ fields }) => fields.page)
  return { ...player, list, videoCount, requestedPages }
}

test('plays all videos of the list that opened it, not only those around the tapped one', async () => {
  const { videoCount, requestedPages } = await openPlayer(40, 0)
  expect([videoCount(), requestedPages()]).toEqual([40, []])
})

test('reloads a page after a failed request without showing videos twice', async () => {
  const { network, list, videoCount, requestedPages, press } = await openPlayer(
    10,
    9,
    () => new Response('', { status: 502 }),
  )
  expect(videoCount()).toBe(10)
  network.responses[material_library] = { list: list.slice(9, 19) }
  await press('后面的视频加载失败，点击重试')
  expect([videoCount(), requestedPages()]).toEqual([19, ['2', '2']])
})

test('updates a like immediately, sends it once, and reverts it if the request fails', async () => {
  const { app, network, tap, settled, requestsTo } = await openPlayer(10, 0)
  const like = () => app.find('.page:not(.covered) [aria-label="点赞"]')
  const likeRequests = () =>
    requestsTo(application_public).filter(({ fields }) => fields.uri !== '/api/behavior/saveBrowse')

  await tap('点赞')
  expect(like().text()).toBe('1')
  await tap('点赞')
  await settled()
  expect([like().text(), likeRequests().length]).toEqual(['1', 1])

  network.isDown = true
  await tap('点赞')
  expect(like().text()).toBe('0')
  await settled()
  expect(like().text()).toBe('1')
})
