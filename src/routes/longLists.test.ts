import { expect, test, vi } from 'vitest'
import { connect, openAppWith, signInUser } from '../../tests/support/app'
import { activePage, goBack, openPage } from '../kit/pages'
import {
  address_list,
  coupon_user,
  drug_user_list,
  footprint_products,
  wallet_logs,
  withdraw_list,
} from '../types/endpoints'

const LIMIT = 10

test.each([
  ['mine/address/address', address_list],
  ['mine/coupons/coupons', coupon_user],
  ['mine/footprint/footprint', footprint_products],
  ['prescription/drugUsersList/index', drug_user_list],
  ['promote/withdrawal/record/record', withdraw_list],
  ['wallet/detailed/detailed', wallet_logs],
])('%s keeps all loaded rows of a long list when the user returns from another page', async (route, path) => {
  const line = connect()
  signInUser()
  const ask = fetch
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    if (!url.includes(path)) return ask(url, init)
    const page = Number(new URLSearchParams(url.split('?')[1] ?? String(init.body)).get('page'))
    const data = Array.from({ length: LIMIT }, (_, at) => ({ id: page * LIMIT + at, orderId: page * LIMIT + at }))
    return Response.json({ code: 0, msg: '', data })
  })
  const { app, rendered } = await openAppWith(line, route)
  const box = activePage.value!.scrollContainer!
  vi.spyOn(box, 'scrollHeight', 'get').mockReturnValue(1000)
  vi.spyOn(box, 'clientHeight', 'get').mockReturnValue(800)
  box.dispatchEvent(new Event('scroll'))
  await rendered()
  const rows = () => app.findAll('.page:not(.covered) li:not([aria-hidden] *)').length
  expect(rows()).toBe(2 * LIMIT)
  openPage('pages/about/about')
  await rendered()
  goBack()
  await rendered()
  expect(rows()).toBe(2 * LIMIT)
})
