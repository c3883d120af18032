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
import { OrderType } from '@/types/cart'
import { OrderState, ShipmentState } from '@/types/order'
import { AuditNoticeType } from '@/types/userCentre'

const SELLER = { mobile: '13800000002', id: 301 }

async function openOrderList(query = {}) {
  const connection = connect()
  signInUser(SELLER.mobile, { id: SELLER.id })
  const page = await openAppWith(connection, 'supplier/order/order', query)
  const fieldsOfLastRequest = (path: string) => connection.requestsTo(path).at(-1)?.fields
  return { ...page, connection, fieldsOfLastRequest }
}

test('each tab sends its own request with only its own parameters', async () => {
  const { press, fieldsOfLastRequest } = await openOrderList({ orderType: OrderType.team })
  const pageFields = { page: '1', limit: '10' }
  const orderType = String(OrderType.team)
  expect(fieldsOfLastRequest(order_sell_list)).toEqual({ ...pageFields, isDisplay: '0', orderType })
  await press('待发货')
  expect(fieldsOfLastRequest(order_deliver_list)).toEqual({
    ...pageFields,
    isSupplier: '1',
    state: String(ShipmentState.notShipped),
    orderType,
  })
  await press('鉴定中')
  expect(fieldsOfLastRequest(order_appraisal_page)).toEqual({
    ...pageFields,
    inState: '1',
    userId: String(SELLER.id),
    orderType,
  })
  await press('待收货')
  expect(fieldsOfLastRequest(order_deliver_list)).toMatchObject({ state: String(ShipmentState.onItsWay) })
  await press('已完成')
  expect(fieldsOfLastRequest(order_sell_list)).toEqual({
    ...pageFields,
    isDisplay: '0',
    state: String(OrderState.completed),
    orderType,
  })
  await press('售后中心')
  await press('售后失败')
  const failedRequests = '2'
  expect(fieldsOfLastRequest(orderRefund_sell_page)).toEqual({ ...pageFields, refundStates: failedRequests })
})

test('returning to the list clears the search, and marks the notices of the selected tab as read', async () => {
  const { app, press, rendered, connection, fieldsOfLastRequest } = await openOrderList()
  const search = app.find<HTMLInputElement>('.page:not(.covered) input')
  await search.setValue('Kitchen')
  await app.find('.page:not(.covered) form').trigger('submit')
  await rendered()
  expect(fieldsOfLastRequest(order_sell_list)).toMatchObject({ search: 'Kitchen' })
  await app.find('.page:not(.covered) li.order a').trigger('click')
  await rendered()
  goBack()
  await rendered()
  expect(search.element.value).toBe('')
  expect(fieldsOfLastRequest(order_sell_list)).not.toHaveProperty('search')

  await press('待发货')
  await press('发货')
  goBack()
  await rendered()
  expect(connection.requestsTo(fabulous_auditUpdateIsSee).map(({ fields }) => fields.types)).toEqual([
    [AuditNoticeType.saleToShip],
    [AuditNoticeType.saleToShip],
  ])
})
