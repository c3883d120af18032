import { afterEach, expect, test, vi } from 'vitest'
import { deadlineText } from '@/orders/detail/deadlineText'
import { amountDue, orderTotal } from '@/orders/orderAmounts'
import { order_list } from '@/types/endpoints'
import { OrderType } from '@/types/cart'
import { AppraisalType } from '@/types/checkout'
import { OrderState, type Order } from '@/types/order'
import { DeliveryMode, OtcFlag } from '@/types/shop'
import { RefundState } from '@/types/refund'
import { formatMoney } from '@/utils/money'
import { connect, signInUser } from '../../../../../tests/support/app'
import { callServer } from '../../../../../tests/support/server'
import { priceBreakdown } from './priceBreakdown'
import { progressStepsOf } from './progress'

const paidOrder: Order = {
  id: 1,
  state: OrderState.toShip,
  stateName: '待发货',
  mode: DeliveryMode.mail,
  orderType: OrderType.ordinary,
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
  isAppraisal: AppraisalType.none,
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
  ['goods and shipping', {}, '商品总金额 ￥100.00 快递费 ￥10.00 实付金额 110.00', '110.00'],
  [
    'a coupon',
    { state: OrderState.unpaid, discountMoney: '5.5' },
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
    'both appraisals, whose postage is part of the shipping cost',
    {
      isAppraisal: AppraisalType.both,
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
    { orderType: OrderType.points, discountMoney: 100, money: 5, expressFee: 0 },
    '商品总金额 ￥5.00 使用积分 100 实付金额 5.00',
    '5.00',
  ],
  [
    'an unknown number of points',
    { orderType: OrderType.points, discountMoney: undefined, money: 5, expressFee: 0 },
    '商品总金额 ￥5.00 实付金额 5.00',
    '5.00',
  ],
  [
    'a fee for a purchase on behalf of the user',
    { recordLibraryId: 7, expressFee: 0, products: [product] },
    '代购手续费 ￥20.00 商品总金额 ￥100.00 实付金额 100.00',
    '100.00',
  ],
])('calculates the amounts of an order with %s', (_, fields, amounts, expectedAmountDue) => {
  const testedOrder = { ...paidOrder, ...fields }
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

// Steps that the order has reached are in brackets.
test.each<[string, Partial<Order>, string]>([
  ['unpaid', { state: OrderState.unpaid }, '[待付款] 待收货 已完成'],
  ['paid', {}, '[待付款] [待发货] 待收货 已完成'],
  [
    'being appraised',
    { isAppraisal: AppraisalType.defects, stateName: '待确认' },
    '[待付款] [鉴定中/待确认] 待收货 已完成',
  ],
  [
    'waiting for the courier',
    { mode: DeliveryMode.sameCity, state: OrderState.toPickUp },
    '[待付款] [待发货] [待收货] 已完成',
  ],
  ['completed', { state: OrderState.completed, stateName: '已完成' }, '[待付款] [待发货] [待收货] [已完成]'],
  ['ready for pickup', { mode: DeliveryMode.pickup, state: OrderState.toPickUp }, '[待付款] [待自提] 已自提'],
  ['picked up', { mode: DeliveryMode.pickup, state: OrderState.received }, '[待付款] [待自提] [已自提]'],
  [
    'waiting for a prescription',
    { isOtc: OtcFlag.prescription, state: OrderState.toPrescribe },
    '[待付款] [开处方] 处方审核 待发货 待收货 已完成',
  ],
  [
    'waiting for the review of its prescription',
    { isOtc: OtcFlag.prescription, state: OrderState.prescriptionInReview, stateName: '处方审核中' },
    '[待付款] [开处方] [处方审核] 处方审核中 待收货 已完成',
  ],
  [
    'refused a prescription',
    { isOtc: OtcFlag.prescription, state: OrderState.prescriptionFailed },
    '[待付款] [开处方] [开方失败] 重新开方 待发货 待收货 已完成',
  ],
  ['cancelled', { state: OrderState.cancelled }, ''],
  ['in after-sales', { state: RefundState.approved }, ''],
])('shows the progress steps of an order that is %s', (_, fields, steps) => {
  expect(
    progressStepsOf({ ...paidOrder, ...fields })
      .map(({ label, isReached }) => (isReached ? `[${label}]` : label))
      .join(' '),
  ).toBe(steps)
})

afterEach(() => void vi.useRealTimers())

const shippingTime = { deliverTime: '2025-03-02 10:05:00' }
test.each<[string, Partial<Order>, object, string | undefined]>([
  [
    '22 minutes left to pay',
    { state: OrderState.unpaid },
    { order_cancel_expire_time: '30' },
    '如未付款，该订单会在22分钟后自动取消',
  ],
  ['no time left to pay', { state: OrderState.unpaid }, { order_cancel_expire_time: 8 }, undefined],
  ['no time limit for the payment', { state: OrderState.unpaid }, {}, undefined],
  [
    'default number of days until completion',
    { state: OrderState.shipped, ...shippingTime },
    { after_shipment_order_completion_time: 0 },
    '该订单会在2025年3月17日10时5分0秒自动确认收货',
  ],
  [
    'configured number of days until completion',
    { state: OrderState.received, ...shippingTime },
    { after_shipment_order_completion_time: 30 },
    '该订单会在2025年4月1日10时5分0秒自动确认收货',
  ],
  ['order already completed', { state: OrderState.completed, ...shippingTime }, {}, undefined],
])('shows when an order is cancelled or completed automatically: %s', (_, fields, serverConfig, notice) => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2025, 2, 1, 10, 7, 10) })
  expect(deadlineText({ ...paidOrder, ...fields }, serverConfig)).toBe(notice)
})
