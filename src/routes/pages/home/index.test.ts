import { expect, test } from 'vitest'
import { goBack, openPage, switchTab } from '@/kit/pages'
import { getStorage } from '@/kit/storage'
import { library_suggest, merchant_default_store } from '@/types/endpoints'
import { connect, openApp, openAppWith, signInUser } from '../../../../tests/support/app'

const LIBRARY = 'pages/library/index'
const HOME = 'pages/home/index'

test('the first visit sends each request once and in order, stores the configuration and shows four records', async () => {
  const { app, sentRequests } = await openApp(HOME)
  expect(sentRequests.map((it) => it.path)).toEqual([
    '/api/access_token',
    '/api/banner',
    '/api/config',
    merchant_default_store,
    library_suggest,
    '/api/sys/dict/list',
  ])
  expect(JSON.parse(getStorage('configRes'))).toHaveProperty('Many_Store')
  expect(app.findAll('.tile')).toHaveLength(4)
})

test('recommended records reload when the user selects a language or source, but not on return to the tab', async () => {
  const connection = connect()
  connection.network.responses[library_suggest] = {
    list: [{ id: 1, title: '唯一的一张', pic: '', star: '[]', fieldMap: {} }],
  }
  const { press, rendered, readText } = await openAppWith(connection, HOME)
  switchTab(LIBRARY)
  switchTab(HOME)
  await rendered()
  expect(connection.requestsTo(library_suggest)).toHaveLength(1)
  const scoreWithoutRatings = '10.0分'
  expect(readText()).toContain(scoreWithoutRatings)
  await press('粤语')
  await press('官方选送')
  expect(connection.requestsTo(library_suggest).map((it) => it.fields.selectTypeList)).toEqual([
    '[{"type":"Issue_date"}]',
    expect.stringMatching(/^\[\{"type":"Issue_date"\},\{"type":"languages","value":\d+\}\]$/),
    '[{"type":"Issue_date"}]',
  ])
})

test('offers a retry while offline, and reloads when the page is shown again', async () => {
  const connection = connect()
  connection.network.isDown = true
  const { press, readText, rendered, app } = await openAppWith(connection, HOME)
  expect(readText()).toContain('加载失败')
  await press('重试')
  expect(readText()).toContain('加载失败')
  connection.network.isDown = false
  openPage('pages/about/about')
  await rendered()
  goBack()
  await rendered()
  expect(app.findAll('.page:not(.covered) .tile')).toHaveLength(4)
})

test.each(['深度探索', '平台规则说明', '唱片日历唱片发行预告'])('the link %s requires signing in', async (label) => {
  const { press, readText } = await openApp(HOME)
  await press(label)
  expect(readText()).toContain('手机验证登录')
})

test('sends the token of a signed-in user with every request from the start', async () => {
  const connection = connect()
  signInUser()
  const { app } = await openAppWith(connection, HOME)
  expect(connection.sentRequests.every((it) => it.headers.authorityToken === 'user-13800000001')).toBe(true)
  expect(app.findAll('.tile')).toHaveLength(4)
})
