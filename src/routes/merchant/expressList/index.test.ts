import { expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'
import { dialogs } from '@/kit/dialogs'
import { order_deliver_list, order_deliver_split } from '@/types/endpoints'

test('splits a parcel only once after a double tap or a dropped response', async () => {
  const connection = connect()
  signInUser('13800000002')
  const { list = [] } = await callServer('GET', order_deliver_list, { isSupplier: 1, state: 1 })
  const parcel = list.find(({ extendDTOList = [] }) => extendDTOList.length === 3)!
  const page = await openAppWith(connection, 'merchant/expressList/index', { id: parcel.orderId })
  const parcels = () => page.app.findAll('.page:not(.covered) section').map((it) => it.text().match(/×\d/g)!.join(' '))
  const button = (place: number) => page.app.findAll('.page:not(.covered) .btn.main')[place]!
  async function toggleSplit(place: number) {
    await page.app.findAll('[role="switch"]')[place]!.trigger('click')
    dialogs[0]?.answer(true)
    await page.rendered()
  }
  const countSplitRequests = () => connection.requestsTo(order_deliver_split).length
  expect(parcels()).toEqual(['×2 ×2 ×1'])

  await toggleSplit(0)
  await page.press('减少')
  await Promise.all([button(0).trigger('click'), button(0).trigger('click')])
  await page.rendered()
  expect(countSplitRequests()).toBe(1)
  expect(parcels()).toEqual(['×1', '×1 ×2 ×1'])

  // The request arrives, but its response is dropped, and the app can't check the result either.
  await toggleSplit(1)
  await page.press('减少')
  const { list: [, rest] = [] } = await callServer('GET', order_deliver_list, { orderId: parcel.orderId })
  const lines = rest!.extendDTOList!.map((it, place) => ({ ...it, currentQuantity: [0, 2, 1][place] }))
  await callServer('POST', order_deliver_split, { ...rest, extendDTOList: lines })
  connection.network.isDown = true
  await button(1).trigger('click')
  await page.rendered()
  connection.network.isDown = false
  await button(1).trigger('click')
  await page.rendered()
  expect(countSplitRequests()).toBe(3)
  expect(parcels()).toEqual(['×1', '×1', '×2 ×1'])
})
