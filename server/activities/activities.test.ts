import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { toast } from '../../src/kit/toasts'
import type { ActivityProduct } from '../../src/types/activities'
import { ActivityType, OrderType } from '../../src/types/cart'
import {
  activity_detail,
  activity_list,
  address_get_default,
  coupons_for_lines,
  order_cancel,
  order_create,
  order_detail,
  purchase_add,
  purchase_buy,
  purchase_list,
} from '../../src/types/endpoints'
import { DeliveryMode } from '../../src/types/shop'
import { connect, signInUser } from '../../tests/support/app'
import { waivesFees } from '../shop/coupons'
import { callServer } from '../../tests/support/server'

// Ids of activities
const LIMIT_OF_TWO_ID = 201
/** Its price of 299 yuan is above the member price that the test user would otherwise pay. */
const RUNNING_ID = 202
/** Starts two minutes after the server, lasts three minutes and recurs every five. */
const STARTING_SOON_ID = 203
const SOLD_OUT_ID = 205
const SLEEVES_ID = 206
const ENDED_ID = 207
const NEW_CUSTOMERS_ONLY_ID = 401

const SECOND_MS = 1000

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  connect()
  signInUser()
})
afterEach(() => vi.useRealTimers())

const fetchActivity = async (id: number) => (await callServer('GET', activity_detail, { id })) as ActivityProduct
/** Adds an immediate purchase and returns the id of its line, which `placeOrder` turns into an order. */
async function addPurchase(activityId: number, quantity = 1) {
  const { productId, skuId } = await fetchActivity(activityId)
  return callServer('POST', purchase_buy, { productId, skuId, quantity, activityId })
}
async function placeOrder(lineId: string) {
  const address = await callServer('GET', address_get_default)
  const delivery = { mode: DeliveryMode.mail, merchantId: 1, addressId: address?.id }
  const request = { ids: lineId, orderType: OrderType.flashSale, couponIds: [], node: '', ...delivery }
  return callServer('POST', order_create, request as never)
}

test('cart item and order use the activity price, and cancelling the order restores the activity stock', async () => {
  const before = await fetchActivity(RUNNING_ID)
  const lineId = await addPurchase(RUNNING_ID, 2)
  const [line] = await callServer('GET', purchase_list, { ids: lineId })
  expect(line).toMatchObject({
    price: 299,
    activityType: ActivityType.flashSale,
    activityProductId: RUNNING_ID,
    activityState: 1,
  })
  const id = await placeOrder(lineId)
  expect(await callServer('GET', order_detail, { id })).toMatchObject({ money: 2 * 299 })
  expect(await fetchActivity(RUNNING_ID)).toMatchObject({
    payQuantity: before.payQuantity! + 2,
    person: before.person! + 2,
  })
  await callServer('POST', order_cancel, { id })
  expect(await fetchActivity(RUNNING_ID)).toMatchObject({ payQuantity: before.payQuantity, person: before.person })
})

test('an activity product is a separate cart item, and only coupons that waive fees apply to it', async () => {
  // The test user's cart already contains the sleeves at their regular price of 39.9 yuan.
  const { productId, skuId } = await fetchActivity(SLEEVES_ID)
  await callServer('POST', purchase_add, { productId, skuId, quantity: 1, activityId: SLEEVES_ID })
  const cartLines = (await callServer('GET', purchase_list)).filter((it) => it.productId === productId)
  expect(cartLines.map(({ price, activityType }) => [price, activityType])).toEqual([
    [19.9, ActivityType.flashSale],
    [39.9, undefined],
  ])
  const ids = String(cartLines[0]!.id)
  const coupons = await callServer('GET', coupons_for_lines, { ids })
  expect(coupons.filter((it) => it.isUse && !waivesFees(it))).toEqual([])
})

test.each<[string, string, () => Promise<unknown>]>([
  ['before the activity starts', '活动还未开始', () => addPurchase(STARTING_SOON_ID)],
  ['when the activity is sold out', '活动产品已售罄', () => addPurchase(SOLD_OUT_ID)],
  ['after the activity has ended', '活动已结束', () => addPurchase(ENDED_ID)],
  [
    'of a SKU outside the activity',
    '所选规格不参加该活动',
    () => callServer('POST', purchase_buy, { productId: 51, skuId: 512, quantity: 1, activityId: STARTING_SOON_ID }),
  ],
  [
    'with an unknown activity id',
    '活动不存在',
    () => callServer('POST', purchase_buy, { productId: 51, quantity: 1, activityId: 999 }),
  ],
  ['for new customers by a user with earlier orders', '您不是新用户', () => addPurchase(NEW_CUSTOMERS_ONLY_ID)],
  [
    'above the limit per user, counted across orders',
    '该活动每人限购2件，您已购买1件',
    async () => {
      await placeOrder(await addPurchase(LIMIT_OF_TWO_ID))
      await addPurchase(LIMIT_OF_TWO_ID, 2)
    },
  ],
  [
    'whose activity ends before the order is submitted',
    '活动已结束',
    async () => {
      // The activity runs from second 120 to second 300.
      vi.setSystemTime(Date.now() + 130 * SECOND_MS)
      const lineId = await addPurchase(STARTING_SOON_ID)
      vi.setSystemTime(Date.now() + 171 * SECOND_MS)
      return placeOrder(lineId)
    },
  ],
])('rejects an activity purchase %s: %s', async (_, message, sendRequest) => {
  await expect(sendRequest()).rejects.toThrow('refused')
  expect(toast.value?.message).toBe(message)
})

test('at least thirty flash sales run at any time, and one starts or ends within three minutes, even when the server has run for a day', async () => {
  for (const hours of [0, 25]) {
    vi.setSystemTime(Date.now() + hours * 3600 * SECOND_MS)
    const rows = await callServer('GET', activity_list, {
      type: ActivityType.flashSale,
      page: 1,
      limit: 100,
      dayType: 1,
    })
    expect(rows.filter(({ start }) => start).length).toBeGreaterThanOrEqual(30)
    const { startTime, endTime, start } = await fetchActivity(STARTING_SOON_ID)
    const nextStartOrEnd = new Date((start ? endTime : startTime).replaceAll('-', '/'))
    expect(nextStartOrEnd.getTime() - Date.now()).toBeLessThanOrEqual(180 * SECOND_MS)
  }
})
