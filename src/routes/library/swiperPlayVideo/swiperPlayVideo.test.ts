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
async function openFrom(count: number, index: number, next?: (list: MaterialVideo[]) => unknown) {
  const device = connect()
  signInUser()
  const { list = [] } = await callServer('GET', material_library, { ...RECORD, page: 1, limit: 60 })
  if (next) device.network.responses[material_library] = next(list)
  openVideoPlayer(list.slice(0, count), index, 10, RECORD)
  const player = { ...device, ...(await openAppWith(device, PLAYER, activePage.value!.query)) }
  const shown = () => player.app.findAll('.slides > i').length
  const asked = () =>
    player
      .requestsTo(material_library)
      .slice(1)
      .map(({ fields }) => fields.page)
  return { ...player, list, shown, asked }
}

test('plays all videos of the list that opened it, not only those around the tapped one', async () => {
  const { shown, asked } = await openFrom(40, 0)
  expect([shown(), asked()]).toEqual([40, []])
})

test('reloads a page after a failed request without showing videos twice', async () => {
  const { network, list, shown, asked, press } = await openFrom(10, 9, () => new Response('', { status: 502 }))
  expect(shown()).toBe(10)
  network.responses[material_library] = { list: list.slice(9, 19) }
  await press('后面的视频加载失败，点击重试')
  expect([shown(), asked()]).toEqual([19, ['2', '2']])
})

test('updates a like immediately, sends it once, and reverts it if the request fails', async () => {
  const { app, network, tap, settled, requestsTo } = await openFrom(10, 0)
  const like = () => app.find('.page:not(.covered) [aria-label="点赞"]')
  const sent = () => requestsTo(application_public).filter(({ fields }) => fields.uri !== '/api/behavior/saveBrowse')

  await tap('点赞')
  expect(like().text()).toBe('1')
  await tap('点赞')
  await settled()
  expect([like().text(), sent().length]).toEqual(['1', 1])

  network.isDown = true
  await tap('点赞')
  expect(like().text()).toBe('0')
  await settled()
  expect(like().text()).toBe('1')
})
