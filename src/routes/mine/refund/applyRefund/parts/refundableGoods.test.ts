import { expect, test } from 'vitest'
import { api_orderRefund_page, order_detail, order_list, refund_save } from '@/types/endpoints'
import { ShipmentState, type Order } from '@/types/order'
import { RefundState, RefundType, type OrderRefund } from '@/types/refund'
import { toCents } from '@/utils/money'
import { connect, signInUser } from '../../../../../../tests/support/app'
import { callServer } from '../../../../../../tests/support/server'
import { refundParcels, refundableLines, refundInCents } from './refundableGoods'

const { refused: REFUSED, refunded: REFUNDED } = RefundState
interface OrderCase {
  /** Prices of the items that can still be returned. */
  returnablePrices: number[]
  /** Total price of the items that were already returned. */
  returnedPrice?: number
  coupon?: number
  earlierRequest?: Partial<OrderRefund>
}
test.each<[title: string, OrderCase, selectedPrices: number[], expectedRefund: number]>([
  ['one item without a coupon: its price', { returnablePrices: [60, 40] }, [60], 60],
  ['one item with a coupon: its price, if the payment covers it', { returnablePrices: [50, 49], coupon: 10 }, [50], 50],
  ['all items: their price minus the coupon', { returnablePrices: [60, 40], coupon: 10 }, [60, 40], 90],
  [
    'an item above the amount paid: the payment minus the item kept',
    { returnablePrices: [95, 5], coupon: 10 },
    [95],
    85,
  ],
  [
    'after a refused request: as if there had been none',
    { returnablePrices: [60, 40], coupon: 10, earlierRequest: { refundState: REFUSED, refundMoney: 60 } },
    [60],
    60,
  ],
  [
    'the last item after a refund: the rest of the payment',
    {
      returnablePrices: [40],
      returnedPrice: 60,
      coupon: 10,
      earlierRequest: { refundState: REFUNDED, refundMoney: 60 },
    },
    [40],
    30,
  ],
  [
    'the last item after a refund of 0.00: the whole payment',
    {
      returnablePrices: [49],
      returnedPrice: 51,
      coupon: 60,
      earlierRequest: { refundState: REFUNDED, refundMoney: 0 },
    },
    [49],
    40,
  ],
  [
    'all items after a refunded price difference: the rest of the payment',
    {
      returnablePrices: [60, 40],
      earlierRequest: { refundType: RefundType.difference, refundState: REFUNDED, refundMoney: 8 },
    },
    [60, 40],
    92,
  ],
])(
  'calculates the refund amount (%s)',
  (_, { returnablePrices, returnedPrice = 0, coupon, earlierRequest }, selectedPrices, expectedRefund) => {
    const order = {
      money: returnablePrices.reduce((total, it) => total + it, returnedPrice),
      difference: coupon,
      orderRefundList: earlierRequest && [earlierRequest],
      deliverList: [
        {
          id: 1,
          state: ShipmentState.onItsWay,
          isRefundStock: 1,
          extendDTOList: returnablePrices.map((money) => ({ money, shouldQuantity: 1 })),
        },
      ],
    } as Order
    const lines = refundableLines(order).filter(({ line }) => selectedPrices.includes(Number(line.money)))
    expect(
      refundInCents(
        order,
        lines.map((it) => ({ ...it, refundQuantity: 1 })),
      ),
    ).toBe(expectedRefund * 100)
  },
)

test('refunds a whole order: what was paid online, offline and from the balance, minus earlier refunds', () => {
  const orderRefundList = [
    { refundState: REFUNDED, refundMoney: 30 },
    { refundState: REFUSED, refundMoney: 50 },
  ]
  const order = { money: 100, payMoney: 60.5, balancePayMoney: 30, offlinePaymentMoney: 9.5, orderRefundList } as Order
  expect(refundInCents(order)).toBe(70_00)
})

test('calculates the same amount as the server when the items of the sample orders are refunded one by one', async () => {
  connect()
  signInUser()
  const orders = await callServer('GET', order_list, { limit: 100 })
  const refundableOrders = orders.filter((it) => it.isRefundStock)
  expect(refundableOrders.length).toBeGreaterThan(15)
  for (const { id } of refundableOrders) {
    let order = await callServer('GET', order_detail, { id })
    while (order.isRefundStock) {
      const selectedLines = refundableLines(order)
        .slice(0, 1)
        .map((it) => ({ ...it, refundQuantity: 1 }))
      const jsonStr = JSON.stringify(refundParcels(selectedLines))
      await callServer('POST', refund_save, { orderId: id, refundType: RefundType.money, refundReason: 1, jsonStr })
      const [refund] = (await callServer('GET', api_orderRefund_page)).list!
      expect([id, refundInCents(order, selectedLines)]).toEqual([id, toCents(refund!.refundMoney)])
      order = await callServer('GET', order_detail, { id })
    }
  }
})
