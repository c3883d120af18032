import { beforeEach, expect, test, vi } from 'vitest'
import { api_merchant_settled_info, consultation_report, equipment_save, order_list } from '../types/endpoints'
import { connect, openApp, show, signedIn } from '../../tests/support/app'
import { isAppOver, setOwner } from './owner'
import { front, goBack, openedPages, reLaunchTo } from './pages'
import { call } from './http'
import { viewerId, isLogin, isLogins, keepAccount, keepUser } from './signIn'
import { getStorage, removeStorage, setStorage } from './storage'

const SIGN_IN = 'pages/applogin/index'

beforeEach(() => {
  localStorage.clear()
  reLaunchTo('pages/home/index')
})

test('somebody is signed in', async () => {
  signedIn()
  expect([await isLogin(), isLogins(true), viewerId()]).toEqual([true, true, 1])
  expect(openedPages).toEqual([])
})

test('nobody is signed in: the check alone opens nothing, otherwise the sign-in page opens once', async () => {
  expect([await isLogin(true), isLogins(), viewerId()]).toEqual([false, false, undefined])
  expect(openedPages).toEqual([])
  expect(await isLogin()).toBe(false)
  expect(getStorage('REDIRECT_URL')).toBe('/pages/home/index')
  expect([await isLogin(), isLogins(true)]).toEqual([undefined, false])
  expect(openedPages.map((it) => it.route)).toEqual([SIGN_IN])
})

test('a user record without an id satisfies only the quick check', async () => {
  setStorage('userInfo', { id: '', token: '' })
  expect([isLogins(), await isLogin(true)]).toEqual([true, false])
})

test('when the server has ended a sign-in, what is the user’s waits for them and goes when somebody else comes', async () => {
  const { line } = connect()
  keepUser({ id: 1, token: 'user-13800000001' })
  setStorage('openPayments', { order: { id: 7, since: 1 } })
  line.answers[order_list] = Response.json({ code: 10020 })
  await call('GET', order_list)
  expect([viewerId(), getStorage('AUTH_TOKEN')]).toEqual([undefined, ''])
  keepUser({ id: 1, token: 'user-13800000001~1' })
  expect(getStorage('openPayments')).toMatchObject({ order: { id: 7 } })
  await call('GET', order_list)
  keepUser({ id: 2, token: 'user-13800000002' })
  expect([viewerId(), getStorage('AUTH_TOKEN'), getStorage('openPayments')]).toEqual([2, 'user-13800000002', ''])
})

test('when somebody else signs in, nothing of the former user goes out any more; after a bound number all goes on', async () => {
  const { sent } = connect()
  keepUser({ id: 1, token: 'user-13800000001' })
  keepUser({ id: 1, token: 'user-13800000001~1' })
  keepAccount({ id: 7, token: 'user-13800000007' })
  await call('GET', order_list)
  expect([isAppOver.value, sent.length]).toEqual([false, 1])
  keepUser({ id: 2, token: 'user-13800000002' })
  void call('POST', consultation_report, { from: '' })
  void call('POST', equipment_save, { userType: 1, equipmentCode: 'phone-1' })
  await vi.waitFor(() => expect(sent.slice(1).map(({ path }) => path)).toEqual([equipment_save]))
  expect(isAppOver.value).toBe(true)
})

test('what the user before has left behind doesn’t end the app of the one who is signed in, or it would start for ever', async () => {
  const { sent } = connect()
  signedIn('13800000002', { id: 2 })
  setOwner(2)
  setStorage('lastUser', 1)
  void call('GET', order_list)
  await vi.waitFor(() => expect(sent).toHaveLength(1))
  expect(isAppOver.value).toBe(false)
})

test('who declines to sign in gets out; who signs in later finds the page filled', async () => {
  const app = await openApp('mine/order/order')
  expect(front.value!.route).toBe(SIGN_IN)
  goBack()
  await app.drawn()
  expect([front.value!.route, app.text()]).toEqual(['mine/order/order', expect.stringContaining('登录后即可查看')])

  await app.press('去登录')
  expect(front.value!.route).toBe(SIGN_IN)
  signedIn()
  const before = app.sentTo(order_list).length
  goBack()
  await app.drawn()
  expect(app.text()).toContain('待付款')
  expect([app.sentTo(order_list).length > before, app.app.findAll('.page:not(.covered) li').length > 0]).toEqual([
    true,
    true,
  ])
})

test('when a sign-in ends while a form loads, the form is there once the same user has signed in again', async () => {
  const line = connect()
  const seller = { id: 301 }
  signedIn('13800000002', seller)
  line.line.answers[api_merchant_settled_info] = Response.json({ code: 10020 })
  const app = await show(line, 'supplier/settleForm/index', { supplierId: 301 })
  expect(front.value!.route).toBe(SIGN_IN)
  line.line.answers = {}
  signedIn('13800000002', seller)
  goBack()
  await app.drawn()
  expect(app.text()).toContain('审核成功')
})

test('whose sign-in has ended leaves nothing to who signs in next, also after the app was closed in between', () => {
  connect()
  signedIn()
  setStorage('lastUser', 1)
  setStorage('HISTORYS', ['糖尿病'])
  removeStorage('userInfo')
  setOwner()
  keepUser({ id: 2, token: 'user-13800000002' })
  expect(getStorage('HISTORYS')).toBe('')
})

test('nothing goes out for somebody who has signed in in another tab a moment ago', async () => {
  const { sent } = connect()
  signedIn('13800000001', { id: 1 })
  setOwner(1)
  signedIn('13800000002', { id: 2 })
  void call('POST', consultation_report, { from: '' })
  await vi.waitFor(() => expect(isAppOver.value).toBe(true))
  expect(sent).toEqual([])
})
