import { beforeEach, expect, test, vi } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { dialogs } from '@/kit/dialogs'
import { toast } from '@/kit/toasts'
import { activePage } from '@/kit/pages'
import { getStorage, setStorage } from '@/kit/storage'
import { api_merchant_settled_info, cancellation, logout, pay_split_apply_info } from '@/types/endpoints'

const [SELLER_MOBILE, SELLER_ID] = ['13800000002', '301']
const createExpiredSessionResponse = () => Response.json({ code: 10020, msg: '登录已过期' })

let connection: ReturnType<typeof connect>
beforeEach(() => {
  connection = connect()
  signInUser()
})

async function openSettings(mobile?: string) {
  signInUser(mobile)
  const page = await openAppWith(connection, 'mine/set/index')
  const confirm = async () => {
    dialogs[0]!.answer(true)
    await page.rendered()
  }
  return { ...page, confirm }
}

test("doesn't open an empty application form if the seller's existing application fails to load", async () => {
  connection.network.responses[api_merchant_settled_info] = new Response('', { status: 504 })
  const settings = await openSettings(SELLER_MOBILE)
  for (const row of ['商家信息', '分账信息']) await settings.press(new RegExp(row))
  expect(activePage.value?.route).toBe('mine/set/index')
  expect(settings.readText()).toContain('加载失败，点击重试')
  delete connection.network.responses[api_merchant_settled_info]
  await settings.press(/商家信息/)
  expect(settings.readText()).toMatch(/已进件.*已开通/)
  expect(connection.requestsTo(pay_split_apply_info)[0]!.fields).toEqual({ supplierId: SELLER_ID })
})

test.each([
  ['the server confirms the request', undefined],
  ['the session has already expired', createExpiredSessionResponse()],
])('signing out clears all data of the user when %s', async (_, response) => {
  const settings = await openSettings()
  setStorage('officeList', [])
  setStorage('orderCoupon', [])
  if (response) connection.network.responses[logout] = response
  await settings.press('退出登录')
  await settings.confirm()
  expect(toast.value?.message).toBe('退出成功')
  expect([getStorage('userInfo'), getStorage('officeList'), getStorage('orderCoupon')]).toEqual(['', '', ''])
  await vi.waitFor(() => expect(activePage.value?.route).not.toBe('mine/set/index'), 3000)
  expect(activePage.value?.route).not.toContain('login')
})

test('keeps the user signed in when the sign-out request fails', async () => {
  const settings = await openSettings()
  connection.network.isDown = true
  await settings.press('退出登录')
  await settings.confirm()
  expect(toast.value?.message).toBe('网络异常，请稍后重试')
  expect(getStorage('userInfo')).toBeTruthy()
})

test('reports an account as deleted if the session has expired on the second attempt after a network failure', async () => {
  const settings = await openSettings()
  const deleteAccount = async () => {
    await settings.press(/注销账号/)
    await settings.confirm()
  }
  connection.network.isDown = true
  await deleteAccount()
  expect(getStorage('userInfo')).toBeTruthy()
  connection.network.isDown = false
  connection.network.responses[cancellation] = createExpiredSessionResponse()
  await deleteAccount()
  expect(toast.value?.message).toBe('账号已注销')
  await vi.waitFor(() => expect(activePage.value?.route).toBe('pages/home/index'), 3000)
})
