/** Helpers for tests that act as a buyer. */
import type { Page } from 'playwright-core'
import type { Address } from '../../src/types/checkout'
import type { Order } from '../../src/types/order'
import { activePage } from './browser'

/** Taps a button that isn't busy; busy buttons ignore taps. */
export const tap = (phone: Page, name: string | RegExp) =>
  activePage(phone).getByRole('button', { name }).and(phone.locator(':not([aria-busy=true])')).first().click()
/** Requests a verification code and waits until it has been sent. Codes aren't valid earlier. */
export async function requestCode(phone: Page) {
  await tap(phone, '获取验证码')
  await activePage(phone).getByText('秒后再获取').waitFor()
}
export const tapInCashierFrame = (phone: Page, name: string) =>
  phone.frameLocator('iframe').getByRole('button', { name }).click()

/** Amount due at the checkout. Waits until the placeholder has been replaced. */
export const readAmountDue = (phone: Page) => activePage(phone).locator('.foot .price', { hasText: /\d/ }).innerText()
/** Submits the order. Waits for the amount first, because a tap before that may only ask for confirmation. */
export async function submitOrder(phone: Page) {
  await readAmountDue(phone)
  await tap(phone, '提交订单')
}

/** Calls the API directly as this user. */
export async function callApi<Data>(
  phone: Page,
  mobile: string,
  path: string,
  fields?: Record<string, string>,
): Promise<Data> {
  const headers = { authorityToken: `user-${mobile}` }
  const response = fields
    ? await phone.request.post(path, { form: fields, headers })
    : await phone.request.get(path, { headers })
  return ((await response.json()) as { data: Data }).data
}
export const fetchOrders = (phone: Page, mobile: string) =>
  callApi<Order[]>(phone, mobile, '/api/order/list?page=1&limit=10')

/** Saves a delivery address for a new buyer. */
export async function saveAddress(phone: Page, mobile: string) {
  const sampleAddress = await callApi<Address>(phone, '13800000001', '/api/address/get/default')
  const { id: _, ...address } = sampleAddress
  await callApi(
    phone,
    mobile,
    '/api/address/save',
    Object.fromEntries(Object.entries({ ...address, isDefault: 1 }).map(([name, value]) => [name, String(value)])),
  )
}
