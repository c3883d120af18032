import { expect, test } from 'vitest'
import { openApp } from '../../../../tests/support/app'
import { encodeScene } from '../../../../server/operator/programCodeRoutes'
import { toast } from '../../../kit/toasts'
import { activePage } from '../../../kit/pages'
import { getStorage } from '../../../kit/storage'

const PAGE = 'pages/liveMiddle/liveMiddle'
const PLAYER = 'plugin-private://live-player-plugin/room'
const SHARER_ID = 301

test.each([
  { state: 'live', id: 7, buttonLabel: '进入直播间' },
  { state: 'planned', id: 8, buttonLabel: '直播未开始' },
  { state: 'in an unknown state', id: 11, buttonLabel: '进入直播间' },
  { state: 'missing from the room list', id: 77, buttonLabel: '进入直播间', isListed: false },
])('for a room that is $state, $buttonLabel opens the live player', async ({ id, buttonLabel, isListed = true }) => {
  const { readText, press } = await openApp(PAGE, { id })
  expect(readText().includes('分享海报')).toBe(isListed)
  await press(buttonLabel)
  expect(activePage.value).toMatchObject({
    route: PLAYER,
    query: { room_id: String(id), custom_params: '{"isShare":true}' },
  })
})

test('a program code opens its live room, whose recordings play one after the other', async () => {
  const roomId = '9'
  const { app, press } = await openApp(PAGE, { scene: encodeScene(SHARER_ID, roomId) })
  expect(getStorage('pidCode')).toBe(String(SHARER_ID))
  await press('查看回放')
  const video = () => app.find('.page:not(.covered) video')
  expect(video().attributes('src')).toBe('/partner/vod/sleeves.mp4')
  await video().trigger('ended')
  expect([video().attributes('src'), toast.value?.message]).toEqual(['/partner/vod/turntable.mp4', '播放下一个视频'])
})

test("shows 回放生成中 while the recordings of a room aren't ready", async () => {
  const { press } = await openApp(PAGE, { id: 10 })
  await press('查看回放')
  expect([activePage.value?.route, toast.value?.message]).toEqual([PAGE, '回放生成中'])
})
