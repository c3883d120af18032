/** Helpers for end-to-end tests: taps, purchases, and direct requests to the server. */
import type { Page } from 'playwright-core'
import { SAMPLE_MOBILE } from '../../server/users/accounts'
import type { Address } from '../../src/types/checkout'
import type { Order } from '../../src/types/order'
import { activePage } from './browser'

/** Taps a button that isn't busy; busy buttons ignore taps. */
export const tap = (phone: Page, name: string | RegExp) =>
  activePage(phone).getByRole('button', { name }).and(phone.locator(':not([aria-busy=true])')).first().click()

/** Requests an SMS code and waits until it has been sent. The server rejects the code before that. */
export async function requestSmsCode(phone: Page) {
  await tap(phone, '获取验证码')
  await activePage(phone).getByText('秒后再获取').waitFor()
}

/** Taps a button of the payment provider's page, which the app's cashier shows in an iframe. */
export const tapInCashierFrame = (phone: Page, name: string) =>
  phone.frameLocator('iframe').getByRole('button', { name }).click()

/** Returns the amount due at the checkout, once it has loaded. */
export const readAmountDue = (phone: Page) => activePage(phone).locator('.foot .price', { hasText: /\d/ }).innerText()

/** Submits the order at the checkout. */
export async function submitOrder(phone: Page) {
  // The app rejects an order that is submitted before its amount has loaded.
  await readAmountDue(phone)
  await tap(phone, '提交订单')
}

/** Sends a request to the server as this user, without the app: POST if there are `fields`, otherwise GET. */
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

/** Returns the user's latest ten orders, the newest first. */
export const fetchOrders = (phone: Page, mobile: string) =>
  callApi<Order[]>(phone, mobile, '/api/order/list?page=1&limit=10')

/** Saves a copy of the sample user's address as the default delivery address of this buyer. */
export async function saveAddress(phone: Page, mobile: string) {
  const { id: _, ...address } = await callApi<Address>(phone, SAMPLE_MOBILE, '/api/address/get/default')
  const fields = Object.entries({ ...address, isDefault: 1 }).map(([name, value]) => [name, String(value)])
  await callApi(phone, mobile, '/api/address/save', Object.fromEntries(fields))
}
