import { expect, test } from 'vitest'
import { summarize, type Adjustments } from './amounts'

const line = (quantity: number, price: number | string, fields = {}) => ({ quantity, price, ...fields })
const coupon = { couponFull: 100, couponAmount: '20.00' }

test.each<
  [
    title: string,
    lines: Parameters<typeof summarize>[0],
    adjustments: Adjustments,
    balance: number | string | undefined,
    summary: Partial<ReturnType<typeof summarize>>,
  ]
>([
  [
    'amounts as strings, and a negotiated price',
    [line(2, '39.90'), line(1, 268, { isBargaining: 1, negotiatePrice: '250.10' })],
    {},
    undefined,
    { count: 3, money: 329_90, payMoney: 329_90 },
  ],
  [
    'a coupon whose minimum is reached only with the freight',
    [line(1, 90)],
    { freight: { postMoney: 10 }, coupon },
    undefined,
    { money: 90_00, discount: 20_00, payMoney: 80_00 },
  ],
  [
    "a coupon whose minimum isn't reached",
    [line(1, 90)],
    { freight: { postMoney: 8 }, coupon },
    undefined,
    { discount: undefined, payMoney: 98_00 },
  ],
  [
    'appraisal with its own freight',
    [line(1, 100)],
    { appraisalFee: '30', freight: { postMoney: 10, appraisalPostMoney: 15 } },
    undefined,
    { money: 130_00, payMoney: 155_00 },
  ],
  ['a balance above the amount due', [line(1, 30)], {}, '50.00', { balancePayment: 30_00, payMoney: 0 }],
  [
    'a balance that covers part of the amount due',
    [line(1, 268)],
    {},
    128.5,
    { balancePayment: 128_50, payMoney: 139_50 },
  ],
  [
    'a coupon worth more than the order',
    [line(1, 5)],
    { coupon: { couponFull: 0, couponAmount: 20 } },
    50,
    { balancePayment: 0, payMoney: 0 },
  ],
  ['a quantity below 1, which counts as 0', [line(-3, 100), line(1, 10)], {}, undefined, { count: 1, payMoney: 10_00 }],
  ['points in addition to money', [line(2, 5, { integral: 100 })], {}, undefined, { points: 200, payMoney: 10_00 }],
  ['cents without floating-point errors', [line(3, 0.1), line(1, 0.2)], {}, undefined, { payMoney: 50 }],
])('calculates the order total: %s', (_, lines, adjustments, balance, summary) => {
  expect(summarize(lines, adjustments, balance)).toMatchObject(summary)
})
