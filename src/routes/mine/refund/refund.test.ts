import { beforeEach, expect, test, vi } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'
import { dialogs } from '@/kit/dialogs'
import { toast } from '@/kit/toasts'
import { activePage, openPage } from '@/kit/pages'
import { setStorage } from '@/kit/storage'
import {
  api_orderRefund_page,
  order_detail,
  order_list,
  refund_detail,
  refund_reasons,
  refund_save,
} from '@/types/endpoints'
import { OrderState, type OrderProduct } from '@/types/order'
import { RefundMethod, RefundState, RefundType } from '@/types/refund'
import { refundParcels, refundableLines } from './applyRefund/parts/refundableGoods'

let connection: ReturnType<typeof connect>
beforeEach(() => {
  connection = connect()
  signInUser()
  setStorage('configRes', JSON.stringify({ is_open_multiple_refund: '1' }))
})

const [REFUND_ONLY, RETURN] = ['仅退款', '退货退款']
test.each<[number, string, string[], string]>([
  [2, '待商家确认', [REFUND_ONLY], 'opens the form'],
  [3, '待发货', [REFUND_ONLY, RETURN], 'opens the form'],
  [3, '部分发货', [REFUND_ONLY, RETURN], 'asks for confirmation'],
  [5, '待收货', [REFUND_ONLY, RETURN], 'asks for confirmation'],
  [30, '售后待审核', [REFUND_ONLY], '订单正在退款中'],
  [49, '售后已取消', [REFUND_ONLY], 'opens the form'],
])(
  'order in state %i "%s": the buyer can choose %j; tapping "仅退款" leads to: %s',
  async (state, stateName, refundTypes, result) => {
    connection.network.responses[order_detail] = { state, stateName }
    const page = await openAppWith(connection, 'mine/refund/refundType/refundType', { id: 7 })
    expect([REFUND_ONLY, RETURN].filter((it) => page.readText().includes(it))).toEqual(refundTypes)
    await page.press(/^仅退款/)
    if (result === 'asks for confirmation') {
      dialogs[0]!.answer(false)
      await page.rendered()
      expect(activePage.value?.route).toBe('mine/refund/refundType/refundType')
      await page.press(/^仅退款/)
      dialogs[0]!.answer(true)
      await page.rendered()
    }
    if (result === 'opens the form' || result === 'asks for confirmation')
      expect(activePage.value).toMatchObject({
        route: 'mine/refund/applyRefund/applyRefund',
        query: { id: '7', isrefund: '1' },
      })
    else expect(toast.value?.message).toBe(result)
  },
)

/** Returns the id of the sample user's completed order of two packs of sleeves (防静电唱片内袋) and a record. */
async function findSampleOrderId() {
  const orders = await callServer('GET', order_list, { state: OrderState.completed, limit: 100 })
  const isPairOfSleeves = ({ title, quantity }: OrderProduct) => title.includes('防静电') && quantity === 2
  return orders.reverse().find(({ products }) => products!.some(isPairOfSleeves))!.id
}
const refundRequestsOf = async (id: number) => (await callServer('GET', order_detail, { id })).orderRefundList!

test('submits a return request once despite repeated taps and dropped responses, and keeps the input', async () => {
  const id = await findSampleOrderId()
  const page = await openAppWith(connection, 'mine/orderDet/orderDet', { id })
  openPage('mine/refund/applyRefund/applyRefund', { id, isrefund: RefundType.goods })
  await page.rendered()
  const choose = async (cell: string, option: string) => {
    await page.press(new RegExp(`^${cell}`))
    await page.press(option)
    await page.press('确定')
  }
  const submitAndReadToast = async () => {
    await page.press('提交申请')
    return toast.value?.message
  }
  expect(await submitAndReadToast()).toBe('请您选择退款商品')
  await page.press(/防静电/)
  await page.press('增加')
  expect(page.readText()).toContain('退款金额:￥79.80')
  await page.press('增加')
  expect(toast.value?.message).toBe('非常的抱歉，不能超过可退数量')
  expect(await submitAndReadToast()).toBe('请您填写货物状态')
  await choose('货物状态', '已收货')
  expect(await submitAndReadToast()).toBe('请您填写退货方式')
  await choose('退货方式', '邮寄')
  expect(await submitAndReadToast()).toBe('请您填写退款原因')
  await choose('退款原因', '封套破损')
  await page.app.find('.page:not(.covered) [placeholder="选填"]').setValue('角上裂了')

  connection.network.responses[refund_save] = new Response('', { status: 502 })
  expect(await submitAndReadToast()).toBe('网络异常，请稍后重试')
  delete connection.network.responses[refund_save]
  // The server receives this request, but its response is dropped.
  connection.network.droppedPath = refund_save
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  void page.tap('提交申请')
  await page.press('提交申请')
  expect(toast.value?.message).toBe('售后申请提交成功')
  await page.press('提交申请')
  // The failed request, and the one whose response was dropped.
  expect(connection.requestsTo(refund_save)).toHaveLength(2)
  vi.advanceTimersByTime(2000)
  vi.useRealTimers()
  await page.rendered()
  expect(activePage.value?.route).toBe('mine/orderDet/orderDet')
  expect(page.readText()).toContain('您已提交退款申请，等待审核中')
  const requests = await refundRequestsOf(id)
  expect(requests).toHaveLength(1)
  const JACKET_DAMAGED = 2
  expect(requests[0]).toMatchObject({
    refundMoney: 79.8,
    refundReason: JACKET_DAMAGED,
    refundMethod: RefundMethod.byCourier,
    remarks: '角上裂了',
  })
})

test('requests a refund of the whole order if partial refunds are disabled', async () => {
  setStorage('configRes', '{}')
  const id = await findSampleOrderId()
  const page = await openAppWith(connection, 'mine/refund/applyRefund/applyRefund', { id, isrefund: RefundType.money })
  expect(page.readText()).not.toContain('可退数量')
  expect(page.readText()).toContain('退款金额:￥296.90')
  await page.press(/^退款原因/)
  await page.press('不想要了')
  await page.press('确定')
  await page.press('提交申请')
  expect(connection.requestsTo(refund_save)[0]!.fields).toMatchObject({
    refundMoney: '296.90',
    refundReason: '1',
    apiType: '1',
  })
  expect(connection.requestsTo(refund_save)[0]!.fields).not.toHaveProperty('jsonStr')
})

/** Returns the sample user's after-sales request with this state and return method. */
async function findRefundRequest(state: number, method?: number) {
  const requests = (await callServer('GET', api_orderRefund_page, { limit: 100 })).list!
  return requests.find((it) => it.refundState === state && it.refundMethod === method)!
}

test('after the approval of a return, the buyer enters its method and courier, and can track the parcel', async () => {
  const { id } = await findRefundRequest(RefundState.approved)
  const page = await openAppWith(connection, 'mine/refund/refundDetails/refundDetails', {
    id,
    isrefund: RefundType.goods,
  })
  const RETURN_ADDRESS = '慢转仓库'
  expect(page.readText()).toContain(RETURN_ADDRESS)
  await page.press('选择退货方式')
  await page.press('提交')
  expect(toast.value?.message).toBe('请您填写退货方式')
  await page.press(/^退货方式/)
  await page.press('邮寄')
  await page.press('确定')
  await page.press('提交')
  await page.press('填写物流信息')
  await page.press('确定')
  expect(toast.value?.message).toBe('请您选择快递公司')
  await page.press(/^快递公司/)
  await page.press('中通快递')
  await page.press('确定', '.sheet')
  await page.press('确定')
  expect(toast.value?.message).toBe('请您填写快递单号')
  await page.app.find('.page:not(.covered) input').setValue(' ZT123 ')
  await page.press('确定')
  expect(page.readText()).toMatch(/商品已寄回，等待卖家确认收货.*中通快递.*ZT123/)
  await page.press('查看快递')
  expect(page.readText()).toContain('包裹已寄出')
  expect(page.readText()).not.toContain('确认收货')
})

test('cancels an after-sales request, unless the seller has already received the returned goods', async () => {
  const receivedReturn = await findRefundRequest(RefundState.goodsReceived, RefundMethod.refusedAtDoor)
  const page = await openAppWith(connection, 'mine/refund/refundDetails/refundDetails', { id: receivedReturn.id })
  const cancelRequest = async () => {
    await page.press('取消售后申请')
    dialogs[0]!.answer(true)
    await page.rendered()
  }
  await cancelRequest()
  expect(toast.value?.message).toBe('卖家已收到退回的商品，不能取消')
  const { id } = await findRefundRequest(RefundState.requested)
  openPage('mine/refund/refundDetails/refundDetails', { id })
  await page.rendered()
  await cancelRequest()
  expect(toast.value?.message).toBe('售后申请取消成功')
  expect(page.readText()).not.toContain('取消售后申请')
  expect((await callServer('GET', refund_detail, { id })).refundState).toBe(RefundState.cancelled)
})

test('shows the reason for a refund, even if a reason for returns has the same code', async () => {
  const { id } = await findRefundRequest(RefundState.requested)
  connection.network.responses[refund_reasons] = {
    refund: [{ label: '退款的原因', value: 1 }],
    reason: [{ label: '退货的原因', value: '1' }],
  }
  const page = await openAppWith(connection, 'mine/refund/refundDetails/refundDetails', {
    id,
    isrefund: RefundType.money,
  })
  expect(page.readText()).toContain('退款的原因')
})

test.each([
  ['other items of the order', (productName: string) => !productName.includes('防静电')],
  ['a smaller quantity', (productName: string) => productName.includes('防静电')],
])(
  'reports a failed refund request as failed, although one for %s was made on another device',
  async (_, isInOtherRequest) => {
    const id = await findSampleOrderId()
    const page = await openAppWith(connection, 'mine/refund/applyRefund/applyRefund', {
      id,
      isrefund: RefundType.money,
    })
    await page.press(/防静电/)
    await page.press('增加')
    await page.press(/^退款原因/)
    await page.press('不想要了')
    await page.press('确定')
    const order = await callServer('GET', order_detail, { id })
    const otherLines = refundableLines(order).filter((it) => isInOtherRequest(it.line.productName))
    const jsonStr = JSON.stringify(refundParcels(otherLines.map((it) => ({ ...it, refundQuantity: 1 }))))
    await callServer('POST', refund_save, { orderId: id, refundType: RefundType.money, refundReason: 1, jsonStr })
    connection.network.responses[refund_save] = new Response('', { status: 502 })
    await page.press('提交申请')
    expect(toast.value?.message).toBe('网络异常，请稍后重试')
  },
)
