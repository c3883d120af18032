import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { connect, signInUser } from '../../tests/support/app'
import { notice } from '@/kit/notices'
import { phone } from '@/kit/phone/services'
import type { MapService } from '@/kit/phone/shell'
import { getStorage, setStorage } from '@/kit/storage'
import { merchant_default_store, merchant_detail, merchant_last_used, merchant_list } from '@/types/endpoints'
import type { Merchant } from '@/types/shop'
import { getMerchant } from './api'
import { currentStore, type StoreQuery } from './merchant'
import { storeConfig } from './config'

const NOW = new Date(2024, 2, 5, 9, 7, 3, 500).getTime()
const FRESH_UNTIL = NOW - 500 + 60_000

const store = (id: number, more: Partial<Merchant> = {}): Merchant => ({
  id,
  title: `门店${id}`,
  type: 1,
  isBusiness: true,
  ...more,
})
const platformStore = store(1, { isDefault: 1 })
const smallShop = store(12, { type: 5, merchantDTO: store(7) })

const distances = vi.fn<MapService['calculateDistance']>()
vi.spyOn(phone, 'createMapService').mockReturnValue({
  reverseGeocoder: async () => ({ status: 120 }),
  geocoder: async () => ({ status: 120 }),
  calculateDistance: distances,
})
const position = vi.spyOn(phone, 'getPosition')

let server: ReturnType<typeof connect>
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'], now: NOW })
  server = connect()
  server.network.responses = { [merchant_default_store]: platformStore, [merchant_last_used]: {}, [merchant_list]: [] }
  position.mockResolvedValue({ latitude: 31, longitude: 121 })
  distances.mockResolvedValue({ status: 0, result: { elements: [{ distance: 2600 }] } })
})
afterEach(() => {
  vi.runAllTimers()
  vi.useRealTimers()
})

/** Runs `getMerchant` and returns the ids that it calls back with; 'none' represents the value 1. */
async function select(query: StoreQuery = {}) {
  const heard: (Merchant['id'] | 'none')[] = []
  const stores: Merchant[] = []
  getMerchant(query, {}, (answer) => {
    heard.push(answer === 1 ? 'none' : answer.id)
    if (answer !== 1) stores.push(answer)
  })
  await server.settled()
  return { heard, chosen: stores[0] }
}
const storedIds = () => [getStorage('MERCHANT'), getStorage('smallShop')].map((it) => it && it.id)

test.each([
  ['0', ['none', 1]],
  [0, ['none', 1]],
  ['', ['none', 1]],
  [undefined, ['none']],
])("uses the platform's only store when Many_Store is %j", async (Many_Store, heard) => {
  storeConfig({ Many_Store })
  expect((await select({ merchantId: '7' })).heard).toEqual(heard)
  expect(getStorage('defaultMerchant')).toEqual(platformStore)
})

test('a link to a small shop selects it and its store for one minute', async () => {
  storeConfig({ Many_Store: 1 })
  server.network.responses[merchant_detail] = smallShop
  const { heard } = await select({ merchantId: '7', shopId: '12' })
  expect(server.requestsTo(merchant_detail)[0]!.fields).toEqual({ id: '12' })
  expect([heard, storedIds()]).toEqual([[12], [7, 12]])
  expect(getStorage('MERCHANT')).toMatchObject({ time: FRESH_UNTIL })
  expect(getStorage('smallShop')).toMatchObject({ time: FRESH_UNTIL, merchantDTO: { time: FRESH_UNTIL } })
})

test('a link to another store removes the small shop of the previous store', async () => {
  storeConfig({ Many_Store: 1 })
  setStorage('smallShop', { ...smallShop, time: FRESH_UNTIL })
  server.network.responses[merchant_detail] = store(8)
  await select({ merchantId: '8' })
  expect(storedIds()).toEqual([8, ''])
  expect((await select()).heard).toEqual([8])
})

test.each([
  ['a closed store', store(8, { isBusiness: false }), undefined, '该门店暂未营业，请切换门店', [8]],
  ['a store that does not exist', {}, undefined, '该门店不存在，请切换门店', []],
  ['a closed store, for a user bound to one store', store(8, { isBusiness: false }), 1, '该门店暂未营业', [8]],
])(
  'shows a message and stores nothing after a link to %s',
  async (_, answer, User_Limit_Store, message, heardLater) => {
    storeConfig({ Many_Store: 1, User_Limit_Store })
    server.network.responses[merchant_detail] = answer
    const { heard } = await select({ merchantId: '8' })
    expect(notice.value?.message).toBe(message)
    await vi.advanceTimersByTimeAsync(799)
    expect(heard).toEqual([])
    await vi.advanceTimersByTimeAsync(1)
    expect(heard).toEqual(heardLater)
    expect(storedIds()).toEqual(['', ''])
  },
)

test.each([
  ['is fresh', 1000, undefined, 7],
  ['has expired', -1000, undefined, 9],
  ['has expired and the user is bound to one store', -1000, 1, 7],
])('selects the right store when the stored one %s', async (_, left, User_Limit_Store, chosen) => {
  storeConfig({ Many_Store: '1', User_Limit_Store })
  setStorage('MERCHANT', store(7, { time: NOW + left }))
  server.network.responses[merchant_last_used] = store(9)
  expect((await select()).heard).toEqual([chosen])
})

test('selects the nearest store, with its distance, when the user has no earlier store', async () => {
  storeConfig({ Many_Store: 1 })
  server.network.responses[merchant_list] = [store(3, { lat: 31.02, lng: 121 }), store(4)]
  const { chosen } = await select({ type: '2' })
  expect(server.requestsTo(merchant_list)[0]!.fields).toEqual({ lat: '31', lng: '121', type: '2' })
  expect(chosen).toMatchObject({ id: 3, mDistance: 2600, range: 3, time: FRESH_UNTIL })
  expect(getStorage('MERCHANT')).toEqual(chosen)
})

test('selects the store without a distance when the map service fails', async () => {
  storeConfig({ Many_Store: 1 })
  distances.mockRejectedValue(new Error('offline'))
  server.network.responses[merchant_last_used] = store(9, { lat: 31.02, lng: 121 })
  const { chosen } = await select()
  expect(chosen).toEqual({ ...store(9), lat: 31.02, lng: 121, time: FRESH_UNTIL })
})

test.each([
  ['with a referrer', 5, { pid: '5' }, 3],
  ['without a referrer', undefined, {}, 4],
])('selects the right store for a user bound to one store, %s', async (_, pid, fields, chosen) => {
  storeConfig({ Many_Store: 1, User_Limit_Store: 1 })
  signInUser(undefined, { pid })
  server.network.responses[merchant_list] = [store(3), store(4, { isDefault: 1 })]
  expect((await select()).heard).toEqual([chosen])
  expect(server.requestsTo(merchant_list)[0]!.fields).toEqual(fields)
})

test('uses the default store without a location, even on the first launch while it is still loading', async () => {
  storeConfig({ Many_Store: 1 })
  position.mockResolvedValue(undefined)
  expect((await select()).heard).toEqual([1])
  expect((await select()).heard).toEqual([1])
})

test('waits for the server only on the first request for the single store, and then returns the cached one', async () => {
  storeConfig({ Many_Store: 0 })
  expect(await currentStore({})).toEqual({ ok: true, data: platformStore })
  server.network.isDown = true
  expect(await currentStore({})).toEqual({ ok: true, data: platformStore })
  storeConfig({ Many_Store: 1 })
  expect(await currentStore({ merchantId: '8' })).toMatchObject({ ok: false, reason: 'no-response' })
})
