import { beforeEach, expect, test } from 'vitest'
import { api_merchant_settled_info, order_list } from '../types/endpoints'
import { connect, openApp, show, signedIn } from '../../tests/support/app'
import { front, goBack, openedPages, openPage, pages, reLaunchTo } from './pages'
import { call } from './http'
import { isAuth, isLogin, isLogins, keepAccount, keepUser } from './signIn'
import { getStorage, setStorage } from './storage'

const SIGN_IN = 'pages/applogin/index'

beforeEach(() => {
  localStorage.clear()
  reLaunchTo('pages/home/index')
})

test('somebody is signed in', async () => {
  signedIn()
  expect([await isLogin(), isLogins(true), isAuth()]).toEqual([true, true, 1])
  expect(openedPages).toEqual([])
})

test('nobody is signed in: the check alone opens nothing, otherwise the sign-in page opens once', async () => {
  expect([await isLogin(true), isLogins(), isAuth()]).toEqual([false, false, undefined])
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
  expect([isAuth(), getStorage('AUTH_TOKEN')]).toEqual([undefined, ''])
  keepUser({ id: 1, token: 'user-13800000001~1' })
  expect(getStorage('openPayments')).toMatchObject({ order: { id: 7 } })
  await call('GET', order_list)
  keepUser({ id: 2, token: 'user-13800000002' })
  expect([isAuth(), getStorage('AUTH_TOKEN'), getStorage('openPayments')]).toEqual([2, 'user-13800000002', ''])
})

test('whoever signs in after somebody else finds none of their pages, while a bound number leaves all open', () => {
  const drawn = () => pages.value.map(({ route }) => route)
  keepUser({ id: 1, token: 'user-13800000001' })
  openPage('prescription/drugUsers/index')
  openPage(SIGN_IN)
  const all = drawn()
  keepUser({ id: 1, token: 'user-13800000001~1' })
  keepAccount({ id: 7, token: 'user-13800000007' })
  expect(drawn()).toEqual(all)
  // Who reads an agreement meanwhile goes on from there.
  openPage('pages/about/about')
  keepUser({ id: 2, token: 'user-13800000002' })
  expect(drawn()).toEqual([SIGN_IN, 'pages/about/about'])
  goBack(2)
  expect(front.value).toMatchObject({ route: 'prescription/drugUsers/index', isOver: true })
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
