/** Hands and eyes of a buyer in a journey. */
import type { Page } from 'playwright-core'
import type { Address } from '../../src/types/checkout'
import type { Order } from '../../src/types/order'
import { front } from './browser'

/** A button that is still at work would take no tap. */
export const tap = (phone: Page, name: string | RegExp) =>
  front(phone).getByRole('button', { name }).and(phone.locator(':not([aria-busy=true])')).first().click()
/** Gets the code that proves a phone number. Before it is on its way it would prove nothing. */
export async function getCode(phone: Page) {
  await tap(phone, '获取验证码')
  await front(phone).getByText('秒后再获取').waitFor()
}
export const atCashier = (phone: Page, name: string) =>
  phone.frameLocator('iframe').getByRole('button', { name }).click()

/** What the checkout asks for. A dash stands there until it is known. */
export const toPay = (phone: Page) => front(phone).locator('.foot .price', { hasText: /\d/ }).innerText()
/** Places the order. Who taps before the sum is known may have to look at it, and tap again. */
export async function submitOrder(phone: Page) {
  await toPay(phone)
  await tap(phone, '提交订单')
}

/** What the server says to a buyer, beside the app. */
export async function ask<Answer>(
  phone: Page,
  mobile: string,
  path: string,
  form?: Record<string, string>,
): Promise<Answer> {
  const headers = { authorityToken: `user-${mobile}` }
  const answer = form ? await phone.request.post(path, { form, headers }) : await phone.request.get(path, { headers })
  return ((await answer.json()) as { data: Answer }).data
}
export const orders = (phone: Page, mobile: string) => ask<Order[]>(phone, mobile, '/api/order/list?page=1&limit=10')

/** Gives a new buyer the address of another. */
export async function giveAddress(phone: Page, mobile: string) {
  const known = await ask<Address>(phone, '13800000001', '/api/address/get/default')
  const { id: _, ...address } = known
  await ask(
    phone,
    mobile,
    '/api/address/save',
    Object.fromEntries(Object.entries({ ...address, isDefault: 1 }).map(([name, value]) => [name, String(value)])),
  )
}
