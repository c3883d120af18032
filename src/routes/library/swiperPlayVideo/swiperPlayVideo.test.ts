import { expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'
import { swiperVideoPlay } from '../../../catalogue/playVideos'
import { activePage } from '../../../kit/pages'
import { application_public, material_library } from '../../../types/endpoints'

const PLAYER = 'library/swiperPlayVideo/swiperPlayVideo'
const LIST_FILTER = { recordLibraryId: 1, sortRules: 'news' }

interface OpenedList {
  loadedVideoCount: number
  tappedIndex: number
  /** Replaces the server's response to the player's next request for videos. */
  nextResponse?: Response
}
/** Opens the player from a list with ten videos per page. */
async function openPlayer({ loadedVideoCount, tappedIndex, nextResponse }: OpenedList) {
  const server = connect()
  signInUser()
  const { list = [] } = await callServer('GET', material_library, { ...LIST_FILTER, page: 1, limit: 60 })
  if (nextResponse) server.network.responses[material_library] = nextResponse
  swiperVideoPlay(list.slice(0, loadedVideoCount), tappedIndex, 10, LIST_FILTER)
  const player = { ...server, ...(await openAppWith(server, PLAYER, activePage.value!.query)) }
  const videoCount = () => player.app.findAll('.slides > i').length
  /** Pages that the player has requested, without the request that `callServer` sends above. */
  const requestedPages = () =>
    player
      .requestsTo(material_library)
      .slice(1)
      .map(({ fields }) => fields.page)
  return { ...player, list, videoCount, requestedPages }
}

test('the player contains all videos of the list that opened it, not only those around the tapped one', async () => {
  const { videoCount, requestedPages } = await openPlayer({ loadedVideoCount: 40, tappedIndex: 0 })
  expect([videoCount(), requestedPages()]).toEqual([40, []])
})

test('retries loading the next page, and skips videos that the player already contains', async () => {
  const { network, list, videoCount, requestedPages, press } = await openPlayer({
    loadedVideoCount: 10,
    tappedIndex: 9,
    nextResponse: new Response('', { status: 502 }),
  })
  expect(videoCount()).toBe(10)
  // Starts with the last video of the previous page.
  network.responses[material_library] = { list: list.slice(9, 19) }
  await press('后面的视频加载失败，点击重试')
  expect([videoCount(), requestedPages()]).toEqual([19, ['2', '2']])
})

test('shows a like immediately, sends it only once for two taps, and reverts a change if its request fails', async () => {
  const { app, network, tap, settled, requestsTo } = await openPlayer({ loadedVideoCount: 10, tappedIndex: 0 })
  const like = () => app.find('.page:not(.covered) [aria-label="点赞"]')
  /** The player reports views to the same endpoint. */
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
