import { expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'
import { dialogs } from '@/kit/dialogs'
import { order_deliver_list, order_deliver_split } from '@/types/endpoints'
import { ShipmentState } from '@/types/order'

test('a parcel is split only once if the user taps twice, or again after a dropped response', async () => {
  const connection = connect()
  signInUser('13800000002')
  const { list = [] } = await callServer('GET', order_deliver_list, { isSupplier: 1, state: ShipmentState.notShipped })
  const parcel = list.find(({ extendDTOList = [] }) => extendDTOList.length === 3)!
  const page = await openAppWith(connection, 'merchant/expressList/index', { id: parcel.orderId })
  /** For each parcel, the quantities of its products. */
  const quantities = () =>
    page.app.findAll('.page:not(.covered) section').map((section) => section.text().match(/×\d/g)!.join(' '))
  const submitButton = (parcelIndex: number) => page.app.findAll('.page:not(.covered) .btn.main')[parcelIndex]!
  /** Starts splitting a parcel, and accepts the warning that appears the first time. */
  async function startSplit(parcelIndex: number) {
    await page.app.findAll('[role="switch"]')[parcelIndex]!.trigger('click')
    dialogs[0]?.answer(true)
    await page.rendered()
  }
  const countSplitRequests = () => connection.requestsTo(order_deliver_split).length
  expect(quantities()).toEqual(['×2 ×2 ×1'])

  await startSplit(0)
  await page.press('减少')
  await Promise.all([submitButton(0).trigger('click'), submitButton(0).trigger('click')])
  await page.rendered()
  expect(countSplitRequests()).toBe(1)
  expect(quantities()).toEqual(['×1', '×1 ×2 ×1'])

  await startSplit(1)
  await page.press('减少')
  // Simulates a split that reaches the server without a response: the test sends it, and the app's own request fails.
  const { list: [, secondParcel] = [] } = await callServer('GET', order_deliver_list, { orderId: parcel.orderId })
  const lines = secondParcel!.extendDTOList!.map((line, index) => ({ ...line, currentQuantity: [0, 2, 1][index] }))
  await callServer('POST', order_deliver_split, { ...secondParcel, extendDTOList: lines })
  connection.network.isDown = true
  await submitButton(1).trigger('click')
  await page.rendered()
  connection.network.isDown = false
  await submitButton(1).trigger('click')
  await page.rendered()
  // The first split, the test's own request and the failed one. The last tap has sent none.
  expect(countSplitRequests()).toBe(3)
  expect(quantities()).toEqual(['×1', '×1', '×2 ×1'])
})
