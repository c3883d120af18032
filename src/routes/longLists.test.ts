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

const PAGE_SIZE = 10

/** Makes the server respond with a full page of rows to every request to this endpoint, so that the list never ends. */
function simulateEndlessList(endpoint: string) {
  const originalFetch = fetch
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    if (!url.includes(endpoint)) return originalFetch(url, init)
    const pageNumber = Number(new URLSearchParams(url.split('?')[1] ?? String(init.body)).get('page'))
    const rows = Array.from({ length: PAGE_SIZE }, (_, index) => {
      const id = pageNumber * PAGE_SIZE + index
      return { id, orderId: id }
    })
    return Response.json({ code: 0, msg: '', data: rows })
  })
}

/** Makes the active page load the next rows, as it does when the user scrolls close to the end of the list. */
function scrollToEnd() {
  const scrollContainer = activePage.value!.scrollContainer!
  vi.spyOn(scrollContainer, 'scrollHeight', 'get').mockReturnValue(1000)
  vi.spyOn(scrollContainer, 'clientHeight', 'get').mockReturnValue(800)
  scrollContainer.dispatchEvent(new Event('scroll'))
}

test.each([
  ['mine/address/address', address_list],
  ['mine/coupons/coupons', coupon_user],
  ['mine/footprint/footprint', footprint_products],
  ['prescription/drugUsersList/index', drug_user_list],
  ['promote/withdrawal/record/record', withdraw_list],
  ['wallet/detailed/detailed', wallet_logs],
])('%s keeps all loaded rows of a long list when the user returns from another page', async (route, endpoint) => {
  const connection = connect()
  signInUser()
  simulateEndlessList(endpoint)
  const { app, rendered } = await openAppWith(connection, route)
  scrollToEnd()
  await rendered()
  const countRows = () => app.findAll('.page:not(.covered) li:not([aria-hidden] *)').length
  expect(countRows()).toBe(2 * PAGE_SIZE)
  openPage('pages/about/about')
  await rendered()
  goBack()
  await rendered()
  expect(countRows()).toBe(2 * PAGE_SIZE)
})
