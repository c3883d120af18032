import { expect, test } from 'vitest'
import { goBack, openPage, switchTab } from '@/kit/pages'
import { getStorage } from '@/kit/storage'
import { merchant_default_store } from '@/types/endpoints'
import { connect, openApp, show, signedIn } from '../../../../tests/support/app'

const SUGGEST = '/api/v3/recordLibrary/suggest'
const LIBRARY = 'pages/library/index'
const HOME = 'pages/home/index'

test('the first show asks in order and for each thing once, keeps the configuration and shows four picks', async () => {
  const { app, sent } = await openApp(HOME)
  expect(sent.map((it) => it.path)).toEqual([
    '/api/access_token',
    '/api/banner',
    '/api/config',
    merchant_default_store,
    SUGGEST,
    '/api/sys/dict/list',
  ])
  expect(JSON.parse(getStorage('configRes'))).toHaveProperty('Many_Store')
  expect(app.findAll('.tile')).toHaveLength(4)
})

test('a short list of picks stays on later shows; another language or kind asks anew', async () => {
  const line = connect()
  line.line.answers[SUGGEST] = { list: [{ id: 1, title: '唯一的一张', pic: '', star: '[]', fieldMap: {} }] }
  const { press, drawn, text } = await show(line, HOME)
  switchTab(LIBRARY)
  switchTab(HOME)
  await drawn()
  expect(line.sentTo(SUGGEST)).toHaveLength(1)
  expect(text()).toContain('10.0分')
  await press('粤语')
  await press('官方选送')
  expect(line.sentTo(SUGGEST).map((it) => it.fields.selectTypeList)).toEqual([
    '[{"type":"Issue_date"}]',
    expect.stringMatching(/^\[\{"type":"Issue_date"\},\{"type":"languages","value":\d+\}\]$/),
    '[{"type":"Issue_date"}]',
  ])
})

test('without a connection it offers another try, and a later show tries by itself', async () => {
  const line = connect()
  line.line.down = true
  const { press, text, drawn, app } = await show(line, HOME)
  expect(text()).toContain('加载失败')
  await press('重试')
  expect(text()).toContain('加载失败')
  line.line.down = false
  openPage('pages/about/about')
  await drawn()
  goBack()
  await drawn()
  expect(app.findAll('.page:not(.covered) .tile')).toHaveLength(4)
})

test.each(['深度探索', '平台规则说明', '唱片日历唱片发行预告'])('%s asks a visitor to sign in', async (door) => {
  const { press, text } = await openApp(HOME)
  await press(door)
  expect(text()).toContain('手机验证登录')
})

test('a signed-in user comes back to the home tab with their own picks', async () => {
  const line = connect()
  signedIn()
  const { app } = await show(line, HOME)
  expect(line.sent.every((it) => it.headers.authorityToken === 'user-13800000001')).toBe(true)
  expect(app.findAll('.tile')).toHaveLength(4)
})
