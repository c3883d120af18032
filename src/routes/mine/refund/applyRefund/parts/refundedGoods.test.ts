import { expect, test } from 'vitest'
import { api_orderRefund_page, order_detail, order_list, refund_save } from '@/types/endpoints'
import { ShipmentState, type Order } from '@/types/order'
import type { OrderRefund } from '@/types/refund'
import { toCents } from '@/utils/money'
import { connect, signInUser } from '../../../../../../tests/support/app'
import { callServer } from '../../../../../../tests/support/server'
import { refundParcels, refundableLines, refundInCents } from './refundedGoods'

const [REFUSED, PAID] = [32, 43]
interface Case {
  /** Prices of the items that can still be returned. */
  returnablePrices: number[]
  /** Total price of the items that were already returned. */
  returnedPrice?: number
  coupon?: number
  earlierRequest?: Partial<OrderRefund>
}
test.each<[string, Case, number[], number]>([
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
    { returnablePrices: [40], returnedPrice: 60, coupon: 10, earlierRequest: { refundState: PAID, refundMoney: 60 } },
    [40],
    30,
  ],
  [
    'the last item after a refund of 0.00: the whole payment',
    { returnablePrices: [49], returnedPrice: 51, coupon: 60, earlierRequest: { refundState: PAID, refundMoney: 0 } },
    [49],
    40,
  ],
  [
    'all items after a refunded price difference: the rest of the payment',
    { returnablePrices: [60, 40], earlierRequest: { refundType: 3, refundState: PAID, refundMoney: 8 } },
    [60, 40],
    92,
  ],
])(
  'calculates the refund amount (%s)',
  (_, { returnablePrices, returnedPrice = 0, coupon, earlierRequest }, chosen, expectedRefund) => {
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
    const lines = refundableLines(order).filter(({ line }) => chosen.includes(Number(line.money)))
    expect(
      refundInCents(
        order,
        lines.map((it) => ({ ...it, refundQuantity: 1 })),
      ),
    ).toBe(expectedRefund * 100)
  },
)

test('refunds what is left of the payment for a whole order, including balances', () => {
  const orderRefundList = [
    { refundState: PAID, refundMoney: 30 },
    { refundState: REFUSED, refundMoney: 50 },
  ]
  const order = { money: 100, payMoney: 60.5, balancePayMoney: 30, offlinePaymentMoney: 9.5, orderRefundList } as Order
  expect(refundInCents(order)).toBe(70_00)
})

test('shows the same refund amount as the server for every sample order, item by item', async () => {
  connect()
  signInUser()
  const orders = await callServer('GET', order_list, { limit: 100 })
  const refundableOrders = orders.filter((it) => it.isRefundStock)
  expect(refundableOrders.length).toBeGreaterThan(15)
  for (const { id } of refundableOrders) {
    let order = await callServer('GET', order_detail, { id })
    while (order.isRefundStock) {
      const chosen = refundableLines(order)
        .slice(0, 1)
        .map((it) => ({ ...it, refundQuantity: 1 }))
      const jsonStr = JSON.stringify(refundParcels(chosen))
      await callServer('POST', refund_save, { orderId: id, refundType: 1, refundReason: 1, jsonStr })
      const [refund] = (await callServer('GET', api_orderRefund_page)).list!
      expect([id, refundInCents(order, chosen)]).toEqual([id, toCents(refund!.refundMoney)])
      order = await callServer('GET', order_detail, { id })
    }
  }
})
