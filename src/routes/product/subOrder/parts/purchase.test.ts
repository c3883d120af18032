import { expect, test } from 'vitest'
import type { CartLine } from '@/types/cart'
import { DeliveryMode } from '@/types/shop'
import { toPurchase } from './purchase'
import { deliveryDays } from './deliveryDays'

const { pickup, mail, sameCity } = DeliveryMode
const lines = (...deliverWays: (string | undefined)[]) =>
  deliverWays.map((deliverWay) => ({ deliverWay }) as Partial<CartLine> as CartLine)

test.each<[string, CartLine[], number[]]>([
  ['only those that all goods support', lines('[1,2]', '[2]'), [mail]],
  ['goods without delivery methods accept those of the others', lines('[1]', undefined), [pickup]],
  ['goods without delivery methods on their own', lines(undefined), [pickup, mail]],
  ['same-city goods together with goods that are mailed', lines('[2,3]', '[2]'), [mail]],
  ['goods that share only pickup', lines('[1,2]', '[1,3]'), [pickup]],
  ['same-city goods', lines('[1,3]'), [pickup, sameCity]],
])('available delivery methods: %s', (_, goods, modes) => {
  expect(toPurchase(goods, 1).commonModes).toEqual(modes)
})

test('goods from abroad change the order type to overseas, except in bargains and points orders', () => {
  const goods = [{ isOtc: 5 } as Partial<CartLine> as CartLine]
  expect([toPurchase(goods, 1), toPurchase(goods, 7, true), toPurchase(goods, 11)]).toMatchObject([
    { orderType: 10, isOverseas: true },
    { orderType: 7, isOverseas: true },
    { orderType: 11, isOverseas: true },
  ])
})

test.each([
  ['7:30', '（今天）', '9:00-10:00', 15],
  ['14:10', '（今天）', '15:00-16:00', 9],
  ['22:59', '（今天）', '23:00-24:00', 1],
  ['23:00', '（明天）', '9:00-10:00', 15],
])('at %s the first delivery window is %s %s', (time, label, window, windowCount) => {
  const [hours, minutes] = time.split(':').map(Number)
  const [day] = deliveryDays(new Date(2026, 2, 7, hours, minutes))
  expect([day!.label, day!.windows[0], day!.windows.length]).toEqual([label, window, windowCount])
})
