import { expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { goBack } from '@/kit/pages'
import {
  fabulous_auditUpdateIsSee,
  order_appraisal_page,
  order_deliver_list,
  order_sell_list,
  orderRefund_sell_page,
} from '@/types/endpoints'

async function openSales(query = {}) {
  const connection = connect()
  signInUser('13800000002', { id: 301 })
  const page = await openAppWith(connection, 'supplier/order/order', query)
  return { ...page, line: connection, lastFields: (path: string) => connection.requestsTo(path).at(-1)?.fields }
}

test('each tab sends its own request with only its own parameters', async () => {
  const { press, lastFields } = await openSales({ orderType: 4 })
  const pageFields = { page: '1', limit: '10' }
  expect(lastFields(order_sell_list)).toEqual({ ...pageFields, isDisplay: '0', orderType: '4' })
  await press('待发货')
  expect(lastFields(order_deliver_list)).toEqual({ ...pageFields, isSupplier: '1', state: '1', orderType: '4' })
  await press('鉴定中')
  expect(lastFields(order_appraisal_page)).toEqual({ ...pageFields, inState: '1', userId: '301', orderType: '4' })
  await press('待收货')
  expect(lastFields(order_deliver_list)).toMatchObject({ state: '2' })
  await press('已完成')
  expect(lastFields(order_sell_list)).toEqual({ ...pageFields, isDisplay: '0', state: '7', orderType: '4' })
  await press('售后中心')
  await press('售后失败')
  expect(lastFields(orderRefund_sell_page)).toEqual({ ...pageFields, refundStates: '2' })
})

test('going back clears the search, and marks the notifications of the current tab as read', async () => {
  const { app, press, rendered, line, lastFields } = await openSales()
  const search = app.find<HTMLInputElement>('.page:not(.covered) input')
  await search.setValue('Kitchen')
  await app.find('.page:not(.covered) form').trigger('submit')
  await rendered()
  expect(lastFields(order_sell_list)).toMatchObject({ search: 'Kitchen' })
  await app.find('.page:not(.covered) li.order a').trigger('click')
  await rendered()
  goBack()
  await rendered()
  expect(search.element.value).toBe('')
  expect(lastFields(order_sell_list)).not.toHaveProperty('search')

  await press('待发货')
  await press('发货')
  goBack()
  await rendered()
  expect(line.requestsTo(fabulous_auditUpdateIsSee).map(({ fields }) => fields.types)).toEqual([[25], [25]])
})
