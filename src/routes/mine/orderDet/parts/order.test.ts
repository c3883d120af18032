import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { deadlineText } from '@/orders/detail/deadlineText'
import { amountDue, orderTotal } from '@/orders/orderAmounts'
import { order_list } from '@/types/endpoints'
import type { Order } from '@/types/order'
import { formatMoney } from '@/utils/money'
import { connect, signInUser } from '../../../../../tests/support/app'
import { callServer } from '../../../../../tests/support/server'
import { priceBreakdown } from './priceBreakdown'
import { progressStepsOf } from './progress'

const order: Order = {
  id: 1,
  state: 3,
  stateName: '待发货',
  mode: 2,
  orderType: 1,
  createDate: '2025-03-01 10:00:00',
  isReminder: 0,
  invoiceState: 0,
  isEvaluate: 0,
  isRefundStock: 1,
  merchantId: 1,
  merchantName: '静安店',
  address: '',
  name: '',
  phone: '',
  isAppraisal: 0,
  products: [],
  deliverList: [],
  orderRefundList: [],
  money: 100,
  expressFee: 10,
  appraisalFee: 0,
  appraisalPostMoney: 0,
  discountMoney: 0,
  balancePayMoney: 0,
  offlinePaymentMoney: 0,
  payMoney: 110,
}
const product = { id: 1, title: '', pic: '', salePrice: 80, quantity: 1, propertiesList: [] }

test.each<[string, Partial<Order>, string, string]>([
  ['goods and freight', {}, '商品总金额 ￥100.00 快递费 ￥10.00 实付金额 110.00', '110.00'],
  [
    'a coupon',
    { state: 1, discountMoney: '5.5' },
    '商品总金额 ￥100.00 快递费 ￥10.00 优惠券 -￥5.50 应付金额 104.50',
    '104.50',
  ],
  [
    'a coupon above the order total',
    { discountMoney: 120 },
    '商品总金额 ￥100.00 快递费 ￥10.00 优惠券 -￥120.00 实付金额 0.00',
    '0.00',
  ],
  [
    'balances',
    { balancePayMoney: 50.1, offlinePaymentMoney: 9.9 },
    '商品总金额 ￥100.00 快递费 ￥10.00 余额扣除 -￥50.10 线下余额扣除 -￥9.90 实付金额 110.00',
    '50.00',
  ],
  [
    'both appraisals, whose postage is included in the freight',
    {
      isAppraisal: 3,
      defectsAndVersionsMoney: 10,
      authenticityMoney: 20,
      appraisalFee: 30,
      appraisalPostMoney: 15,
      expressFee: 25,
    },
    '瑕疵鉴定费 ￥10.00 真伪鉴定费 ￥20.00 鉴定邮费 ￥15.00 商品总金额 ￥100.00 快递费 ￥25.00 实付金额 155.00',
    '155.00',
  ],
  [
    "points, which don't count as money",
    { orderType: 11, discountMoney: 100, money: 5, expressFee: 0 },
    '商品总金额 ￥5.00 使用积分 100 实付金额 5.00',
    '5.00',
  ],
  [
    'an unknown number of points',
    { orderType: 11, discountMoney: undefined, money: 5, expressFee: 0 },
    '商品总金额 ￥5.00 实付金额 5.00',
    '5.00',
  ],
  [
    'a fee for a purchase on behalf',
    { recordLibraryId: 7, expressFee: 0, products: [product] },
    '代购手续费 ￥20.00 商品总金额 ￥100.00 实付金额 100.00',
    '100.00',
  ],
])('calculates the amounts of an order with %s', (_, fields, amounts, expectedAmountDue) => {
  const testedOrder = { ...order, ...fields }
  expect(
    [...priceBreakdown(testedOrder), orderTotal(testedOrder)].map(({ label, text }) => `${label} ${text}`).join(' '),
  ).toBe(amounts)
  expect(amountDue(testedOrder)).toBe(expectedAmountDue)
})

test('calculates the same amount due as the server for every sample order', async () => {
  connect()
  signInUser()
  const orders = await callServer('GET', order_list, { limit: 100 })
  expect(orders.length).toBeGreaterThan(20)
  expect(orders.map(amountDue)).toEqual(orders.map((it) => formatMoney(it.payMoney)))
})

test.each<[string, Partial<Order>, string]>([
  ['unpaid', { state: 1 }, '[待付款] 待收货 已完成'],
  ['paid', {}, '[待付款] [待发货] 待收货 已完成'],
  ['being appraised', { isAppraisal: 1, stateName: '待确认' }, '[待付款] [鉴定中/待确认] 待收货 已完成'],
  ['waiting for the courier', { mode: 3, state: 4 }, '[待付款] [待发货] [待收货] 已完成'],
  ['completed', { state: 7, stateName: '已完成' }, '[待付款] [待发货] [待收货] [已完成]'],
  ['ready for pickup', { mode: 1, state: 4 }, '[待付款] [待自提] 已自提'],
  ['picked up', { mode: 1, state: 6 }, '[待付款] [待自提] [已自提]'],
  ['waiting for a prescription', { isOtc: 1, state: 20 }, '[待付款] [开处方] 处方审核 待发货 待收货 已完成'],
  ['refused a prescription', { isOtc: 1, state: 22 }, '[待付款] [开处方] [开方失败] 重新开方 待发货 待收货 已完成'],
  ['cancelled', { state: 8 }, ''],
  ['in after-sales', { state: 35 }, ''],
])('shows the progress steps of an order that is %s', (_, fields, steps) => {
  expect(
    progressStepsOf({ ...order, ...fields })
      .map(({ label, isReached }) => (isReached ? `[${label}]` : label))
      .join(' '),
  ).toBe(steps)
})

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }))
afterEach(() => void vi.useRealTimers())

const shipment = { deliverTime: '2025-03-02 10:05:00' }
test.each<[string, Partial<Order>, object, string | undefined]>([
  ['22 minutes left to pay', { state: 1 }, { order_cancel_expire_time: '30' }, '如未付款，该订单会在22分钟后自动取消'],
  ['no time left to pay', { state: 1 }, { order_cancel_expire_time: 8 }, undefined],
  ['no time limit', { state: 1 }, {}, undefined],
  [
    'default number of days',
    { state: 5, ...shipment },
    { after_shipment_order_completion_time: 0 },
    '该订单会在2025年3月17日10时5分0秒自动确认收货',
  ],
  [
    'configured number of days',
    { state: 6, ...shipment },
    { after_shipment_order_completion_time: 30 },
    '该订单会在2025年4月1日10时5分0秒自动确认收货',
  ],
  ['order already completed', { state: 7, ...shipment }, {}, undefined],
])('shows when an order is cancelled or completed automatically: %s', (_, fields, serverConfig, notice) => {
  vi.setSystemTime(new Date(2025, 2, 1, 10, 7, 10))
  expect(deadlineText({ ...order, ...fields }, serverConfig)).toBe(notice)
})
