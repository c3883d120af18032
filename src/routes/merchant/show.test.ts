import { expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../tests/support/app'
import { callServer } from '../../../tests/support/server'
import { toast } from '@/kit/toasts'
import { activePage, openPage } from '@/kit/pages'
import {
  order_confirm,
  order_detail,
  parcel_detail,
  refund_of_order,
  store_orders,
  user_centre,
} from '@/types/endpoints'
import { OrderState, ShipmentState } from '@/types/order'
import { RefundState } from '@/types/refund'
import { DeliveryMode } from '@/types/shop'

const signInStoreStaff = () => signInUser('13800000003')

test.each([
  ['after a dropped response', 'dropped response', undefined],
  ['after a response without data', 'response without data', undefined],
  ['if a colleague has already handed over the order', 'handed over by colleague', '该订单已收货，不能提货'],
])('the button 已提货 disappears once the order has been handed over, even %s', async (_, situation, message) => {
  const connection = connect()
  signInStoreStaff()
  const { listMerchant } = await callServer('GET', user_centre)
  const merchantId = listMerchant![0]!.id
  const [order] = await callServer('GET', store_orders, { page: 1, limit: 1, merchantId, state: OrderState.toPickUp })
  const page = await openAppWith(connection, 'merchant/show', { merchantId, id: order!.id })
  if (situation === 'dropped response') connection.network.droppedPath = order_confirm
  // In the other situations, the server has already recorded that the order was handed over.
  else await callServer('POST', order_confirm, { id: order!.id, mode: '1' })
  if (situation === 'response without data') connection.network.responses[order_confirm] = null
  await page.press('已提货')
  expect(page.readText()).not.toContain('已提货')
  expect(toast.value?.message).toBe(message)
})

test('the order page tells store staff that a pickup code is missing, but shows sellers no pickup code at all', async () => {
  const connection = connect()
  signInStoreStaff()
  connection.network.responses = { [order_detail]: { id: 7, state: OrderState.toPickUp, mode: DeliveryMode.pickup } }
  const page = await openAppWith(connection, 'merchant/show', { id: 7 })
  expect(page.readText()).toContain('提货号码：无')
  openPage('supplier/orderDet/orderDet', { id: 7 })
  await page.rendered()
  expect(page.readText()).toContain('订单编号')
  expect(page.readText()).not.toContain('提货号码')
})

test('neither the order list nor the order page shows store staff appraisal results or planned shipping dates', async () => {
  const connection = connect()
  signInStoreStaff()
  const soldLine = { appraisalDeliverExtend: { outcomeName: '正品' }, estimatedDeliveryTime: '2999-01-01' }
  const order = {
    id: 7,
    state: OrderState.toShip,
    products: [{ title: '候船厅', ...soldLine }],
    deliverList: [{ id: 1, state: ShipmentState.notShipped, extendDTOList: [{ productName: '候船厅', ...soldLine }] }],
  }
  connection.network.responses = { [store_orders]: [order], [order_detail]: order }
  const page = await openAppWith(connection, 'merchant/order')
  expect(page.readText()).toContain('候船厅')
  expect(page.readText()).not.toMatch(/鉴定结果|前发货/)
  await page.press('7')
  expect(activePage.value?.route).toBe('merchant/show')
  expect(page.readText()).toContain('候船厅')
  expect(page.readText()).not.toMatch(/鉴定结果|前发货/)
})

test.each([
  ['the whole order', undefined],
  ['the second parcel', '2'],
])(
  'if shipping %s fails, the user sees an error, although the first parcel was shipped earlier',
  async (_, deliverId) => {
    const connection = connect()
    signInStoreStaff()
    const deliverList = [
      { id: 1, state: ShipmentState.onItsWay },
      { id: 2, state: ShipmentState.notShipped },
    ]
    connection.network.responses = {
      [order_detail]: { id: 7, state: OrderState.toShip, deliverList },
      [order_confirm]: new Response('', { status: 502 }),
    }
    const page = await openAppWith(connection, 'merchant/express', { id: 7, deliverId })
    await page.press('自主配送')
    await page.app.find('[placeholder=请输入配送人姓名]').setValue('许晚')
    await page.app.find('[placeholder=请输入联系方式]').setValue('13800136021')
    await page.press('确定')
    await page.press('确认')
    expect([toast.value?.message, activePage.value?.route]).toEqual(['网络异常，请稍后重试', 'merchant/express'])
    expect(connection.requestsTo(order_confirm)[0]!.fields.deliverId).toBe(deliverId)
  },
)

test('if a colleague has shipped the parcel with another tracking number, the user reads that theirs was not sent', async () => {
  const connection = connect()
  signInStoreStaff()
  const createOrder = (parcelState: number) => ({
    id: 7,
    state: OrderState.toShip,
    deliverList: [{ id: 1, state: parcelState }],
  })
  connection.network.responses[order_detail] = createOrder(ShipmentState.notShipped)
  const page = await openAppWith(connection, 'merchant/express', { id: 7 })
  await page.press(/^快递公司/)
  await page.press('中通快递')
  await page.app.find('[placeholder=请输入快递单号]').setValue('ZT2')
  connection.network.responses = {
    [order_detail]: createOrder(ShipmentState.onItsWay),
    [parcel_detail]: { expressNo: 'ZT1' },
    [order_confirm]: new Response('', { status: 502 }),
  }
  await page.press('确定')
  await page.press('确认')
  expect(toast.value?.message).toBe('已在别处提交过，本次未提交')
})

test.each([
  ['no after-sales request', { state: OrderState.toShip, orderRefundList: [] }, 0],
  ['an after-sales request for the whole order', { state: RefundState.requested }, 1],
  ['an after-sales request for some items', { state: OrderState.toShip, orderRefundList: [{ id: 5 }] }, 1],
])('the order page requests after-sales details only if there are any: %s', async (_, order, requestCount) => {
  const connection = connect()
  signInStoreStaff()
  connection.network.responses = { [order_detail]: { id: 7, ...order } }
  await openAppWith(connection, 'merchant/show', { id: 7 })
  expect(connection.requestsTo(refund_of_order)).toHaveLength(requestCount)
})
