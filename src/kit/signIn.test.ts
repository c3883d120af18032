import { beforeEach, expect, test, vi } from 'vitest'
import {
  api_merchant_settled_info,
  consultation_report,
  equipment_save,
  order_detail,
  order_list,
} from '../types/endpoints'
import { connect, openApp, openAppWith, signInUser } from '../../tests/support/app'
import { isRestarting, setOwner } from './owner'
import { activePage, goBack, openPage, pagesAboveTab, reLaunchTo } from './pages'
import { call } from './http'
import { signedInUserId, isLogin, isLogins, saveAccount, completeSignIn } from './signIn'
import { getStorage, removeStorage, removeUserData, setStorage } from './storage'
import { OrderState } from '@/types/order'
import { loginToNext } from '@/utils/login'

const SIGN_IN = 'pages/applogin/index'

beforeEach(() => {
  localStorage.clear()
  reLaunchTo('pages/home/index')
})

test("`isLogin` and `isLogins` don't open the sign-in page for a signed-in user", async () => {
  signInUser()
  expect([await isLogin(), isLogins(true), signedInUserId()]).toEqual([true, true, 1])
  expect(pagesAboveTab).toEqual([])
})

test('for a visitor, `isLogin()` opens the sign-in page, but only once; `isLogin(true)` and `isLogins()` never do', async () => {
  expect([await isLogin(true), isLogins(), signedInUserId()]).toEqual([false, false, undefined])
  expect(pagesAboveTab).toEqual([])
  expect(await isLogin()).toBe(false)
  expect(getStorage('REDIRECT_URL')).toBe('/pages/home/index')
  expect([await isLogin(), isLogins(true)]).toEqual([undefined, false])
  expect(pagesAboveTab.map((it) => it.route)).toEqual([SIGN_IN])
})

test('a stored user without an id passes `isLogins`, but not `isLogin`', async () => {
  setStorage('userInfo', { id: '', token: '' })
  expect([isLogins(), await isLogin(true)]).toEqual([true, false])
})

test("keeps a user's data on the device when their session expires, and deletes it when another user signs in", async () => {
  const { network } = connect()
  completeSignIn({ id: 1, token: 'user-13800000001' })
  setStorage('openPayments', { order: { id: 7, since: 1 } })
  network.responses[order_list] = Response.json({ code: 10020 })
  await call('GET', order_list)
  expect([signedInUserId(), getStorage('AUTH_TOKEN')]).toEqual([undefined, ''])
  completeSignIn({ id: 1, token: 'user-13800000001~1' })
  expect(getStorage('openPayments')).toMatchObject({ order: { id: 7 } })
  await call('GET', order_list)
  completeSignIn({ id: 2, token: 'user-13800000002' })
  expect([signedInUserId(), getStorage('AUTH_TOKEN'), getStorage('openPayments')]).toEqual([2, 'user-13800000002', ''])
})

test('sends only the device registration after another user has signed in; a new id of the same user changes nothing', async () => {
  const { sentRequests } = connect()
  completeSignIn({ id: 1, token: 'user-13800000001' })
  completeSignIn({ id: 1, token: 'user-13800000001~1' })
  // The user has bound a phone number.
  saveAccount({ id: 7, token: 'user-13800000007' })
  await call('GET', order_list)
  expect([isRestarting.value, sentRequests.length]).toEqual([false, 1])
  completeSignIn({ id: 2, token: 'user-13800000002' })
  void call('POST', consultation_report, { from: '' })
  void call('POST', equipment_save, { userType: 1, equipmentCode: 'phone-1' })
  await vi.waitFor(() => expect(sentRequests.slice(1).map(({ path }) => path)).toEqual([equipment_save]))
  expect(isRestarting.value).toBe(true)
})

test.each([
  ['a list', 'mine/order/order', order_list],
  ['a single response', 'mine/orderDet/orderDet', order_detail],
])('a page with %s never shows the data of one account to another', async (_, path, endpoint) => {
  const connection = connect()
  signInUser()
  const order = { id: 7, state: OrderState.unpaid, createDate: '2026-03-09 20:00:00', products: [{ title: '候船厅' }] }
  connection.network.responses[endpoint] = endpoint === order_list ? [order] : order
  const page = await openAppWith(connection, path, { id: 7 })
  expect(page.readText()).toContain('候船厅')
  // The user binds a phone number that belongs to another account.
  openPage('topic/bind/index')
  await page.rendered()
  saveAccount({ id: 2, token: 'user-13800000002' })
  connection.network.responses[endpoint] = new Response('', { status: 504 })
  goBack()
  await page.rendered()
  expect(page.readText()).not.toContain('候船厅')
  expect(page.readText()).toContain('重试')
})

test('keeps the text typed by a visitor who signs in with a temporary account and binds the number of another one', async () => {
  const page = await openApp('office/diary/diary')
  const titleField = () => page.app.find<HTMLInputElement>('.page:not(.covered) input')
  await titleField().setValue('候船厅')
  openPage(SIGN_IN)
  await page.rendered()
  const temporaryUser = { id: 5, token: 'chat-union-temporary', isTmpAccount: true }
  completeSignIn(temporaryUser)
  loginToNext(temporaryUser)
  await page.rendered()
  saveAccount({ id: 2, token: 'user-13800000002' })
  goBack()
  await page.rendered()
  expect(titleField().element.value).toBe('候船厅')
})

test('restarts if another user has signed in in another browser tab, also after a temporary account', async () => {
  const { sentRequests } = connect()
  const useTemporaryAccount = () => {
    isRestarting.value = false
    completeSignIn({ id: 5, token: 'chat-union-temporary', isTmpAccount: true })
  }
  useTemporaryAccount()
  setStorage('lastUser', 6)
  dispatchEvent(new StorageEvent('storage', { key: 'prd_lastUser' }))
  expect(isRestarting.value).toBe(true)

  // The app sends a request before the event arrives.
  useTemporaryAccount()
  setStorage('userInfo', { id: 6, token: 'user-13800000006' })
  void call('POST', consultation_report, { from: '' })
  await vi.waitFor(() => expect(isRestarting.value).toBe(true))
  expect(sentRequests).toEqual([])
})

test('restarts when another browser tab signs out a user who had signed in again there after their session expired', () => {
  connect()
  signInUser()
  dispatchEvent(new StorageEvent('storage', { key: 'prd_userInfo' }))
  expect(isRestarting.value).toBe(false)
  removeUserData()
  dispatchEvent(new StorageEvent('storage', { key: 'prd_lastUser' }))
  expect(isRestarting.value).toBe(true)
})

test('restarts a page that the browser has kept for back navigation if its user has signed out meanwhile', () => {
  const returnToPage = () => {
    dispatchEvent(Object.assign(new Event('pageshow'), { persisted: true }))
    return isRestarting.value
  }
  connect()
  signInUser()
  expect(returnToPage()).toBe(false)
  removeStorage('userInfo') // the session has expired
  expect(returnToPage()).toBe(false)
  removeUserData()
  expect(returnToPage()).toBe(true)
  // The user has left the page again before it has reloaded.
  const reload = vi.spyOn(location, 'reload').mockReturnValue()
  returnToPage()
  expect(reload).toHaveBeenCalledOnce()
})

test("an outdated `lastUser` in the storage doesn't restart the app", async () => {
  const { sentRequests } = connect()
  signInUser('13800000002', { id: 2 })
  setOwner(2)
  setStorage('lastUser', 1)
  void call('GET', order_list)
  await vi.waitFor(() => expect(sentRequests).toHaveLength(1))
  expect(isRestarting.value).toBe(false)
})

test('a visitor who goes back from the sign-in page sees a sign-in prompt, and after signing in the content of the page', async () => {
  const app = await openApp('mine/order/order')
  expect(activePage.value!.route).toBe(SIGN_IN)
  goBack()
  await app.rendered()
  expect([activePage.value!.route, app.readText()]).toEqual([
    'mine/order/order',
    expect.stringContaining('登录后即可查看'),
  ])

  await app.press('去登录')
  expect(activePage.value!.route).toBe(SIGN_IN)
  signInUser()
  const requestCount = app.requestsTo(order_list).length
  goBack()
  await app.rendered()
  expect(app.readText()).toContain('待付款')
  expect([
    app.requestsTo(order_list).length > requestCount,
    app.app.findAll('.page:not(.covered) li').length > 0,
  ]).toEqual([true, true])
})

test('a form whose request was refused because of an expired session loads when the same user has signed in again', async () => {
  const connection = connect()
  const seller = { id: 301 }
  signInUser('13800000002', seller)
  connection.network.responses[api_merchant_settled_info] = Response.json({ code: 10020 })
  const app = await openAppWith(connection, 'supplier/settleForm/index', { supplierId: 301 })
  expect(activePage.value!.route).toBe(SIGN_IN)
  connection.network.responses = {}
  signInUser('13800000002', seller)
  goBack()
  await app.rendered()
  expect(app.readText()).toContain('审核成功')
})

test('a sign-in also deletes the data of a previous user whose session had expired before the app was restarted', () => {
  connect()
  signInUser()
  setStorage('lastUser', 1)
  setStorage('HISTORYS', ['糖尿病'])
  removeStorage('userInfo')
  setOwner() // As after a restart.
  completeSignIn({ id: 2, token: 'user-13800000002' })
  expect(getStorage('HISTORYS')).toBe('')
})

test('sends no request after another user has signed in in another browser tab', async () => {
  const { sentRequests } = connect()
  signInUser('13800000001', { id: 1 })
  setOwner(1)
  signInUser('13800000002', { id: 2 })
  void call('POST', consultation_report, { from: '' })
  await vi.waitFor(() => expect(isRestarting.value).toBe(true))
  expect(sentRequests).toEqual([])
})
