import { expect, test } from 'vitest'
import { OrderType, type CartLine } from '@/types/cart'
import { DeliveryMode, OtcFlag } from '@/types/shop'
import { toPurchase } from './purchase'
import { deliveryDays } from './deliveryDays'

const { pickup, mail, sameCity } = DeliveryMode
/** Creates a cart line for each value of `deliverWay`. */
const createLines = (...deliverWays: (string | undefined)[]) =>
  deliverWays.map((deliverWay) => ({ deliverWay }) as Partial<CartLine> as CartLine)

test.each<[string, CartLine[], number[]]>([
  ['only those that all goods support', createLines('[1,2]', '[2]'), [mail]],
  ['goods without delivery modes accept those of the others', createLines('[1]', undefined), [pickup]],
  ['goods without delivery modes on their own', createLines(undefined), [pickup, mail]],
  ['same-city goods together with goods that are mailed', createLines('[2,3]', '[2]'), [mail]],
  ['goods that share only pickup', createLines('[1,2]', '[1,3]'), [pickup]],
  ['same-city goods', createLines('[1,3]'), [pickup, sameCity]],
])('available delivery modes: %s', (_, lines, modes) => {
  expect(toPurchase(lines, OrderType.ordinary).commonModes).toEqual(modes)
})

test('goods from abroad are mailed, and change the order type to overseas except in activities and points orders', () => {
  const lines = [{ isOtc: OtcFlag.overseas } as Partial<CartLine> as CartLine]
  const { ordinary, communityGroup, bargain, points, overseas } = OrderType
  const mailed = { isOverseas: true, commonModes: [mail] }
  expect(toPurchase(lines, ordinary)).toMatchObject({ ...mailed, orderType: overseas })
  for (const orderType of [communityGroup, bargain, points])
    expect(toPurchase(lines, orderType)).toMatchObject({ ...mailed, orderType })
})

test.each([
  ['7:30', '（今天）', '9:00-10:00', 15],
  ['14:10', '（今天）', '15:00-16:00', 9],
  ['22:59', '（今天）', '23:00-24:00', 1],
  ['23:00', '（明天）', '9:00-10:00', 15],
])('at %s the first delivery window is %s %s, and that day has %i windows', (time, label, window, windowCount) => {
  const [hours, minutes] = time.split(':').map(Number)
  const [day] = deliveryDays(new Date(2026, 2, 7, hours, minutes))
  expect([day!.label, day!.windows[0], day!.windows.length]).toEqual([label, window, windowCount])
})
