import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { connect, signInUser } from '../../tests/support/app'
import { toast } from '@/kit/toasts'
import { phone } from '@/kit/phone/services'
import type { MapService } from '@/kit/phone/shell'
import { getStorage, setStorage } from '@/kit/storage'
import { merchant_default_store, merchant_detail, merchant_last_used, merchant_list } from '@/types/endpoints'
import type { Merchant } from '@/types/shop'
import { getMerchant } from './api'
import { loadCurrentStore, type StoreQuery } from './merchant'
import { storeConfig } from './config'

const NOW = new Date(2024, 2, 5, 9, 7, 3, 500).getTime()
const EXPIRY_TIME = NOW - 500 + 60_000

const createStore = (id: number, fields: Partial<Merchant> = {}): Merchant => ({
  id,
  title: `门店${id}`,
  type: 1,
  isBusiness: true,
  ...fields,
})
const platformStore = createStore(1, { isDefault: 1 })
const smallShop = createStore(12, { type: 5, merchantDTO: createStore(7) })

const calculateDistance = vi.fn<MapService['calculateDistance']>()
vi.spyOn(phone, 'createMapService').mockReturnValue({
  reverseGeocoder: async () => ({ status: 120 }),
  geocoder: async () => ({ status: 120 }),
  calculateDistance: calculateDistance,
})
const getPosition = vi.spyOn(phone, 'getPosition')

let connection: ReturnType<typeof connect>
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'], now: NOW })
  connection = connect()
  connection.network.responses = {
    [merchant_default_store]: platformStore,
    [merchant_last_used]: {},
    [merchant_list]: [],
  }
  getPosition.mockResolvedValue({ latitude: 31, longitude: 121 })
  calculateDistance.mockResolvedValue({ status: 0, result: { elements: [{ distance: 2600 }] } })
})
afterEach(() => {
  vi.runAllTimers()
  vi.useRealTimers()
})

/** Runs `getMerchant` and returns the ids that it calls back with; 'none' represents the value 1. */
async function selectStore(query: StoreQuery = {}) {
  const reportedIds: (Merchant['id'] | 'none')[] = []
  const stores: Merchant[] = []
  getMerchant(query, {}, (store) => {
    reportedIds.push(store === 1 ? 'none' : store.id)
    if (store !== 1) stores.push(store)
  })
  await connection.settled()
  return { heard: reportedIds, chosen: stores[0] }
}
const storedIds = () => [getStorage('MERCHANT'), getStorage('smallShop')].map((it) => it && it.id)

test.each([
  ['0', ['none', 1]],
  [0, ['none', 1]],
  ['', ['none', 1]],
  [undefined, ['none']],
])("uses the platform's only store when Many_Store is %j", async (Many_Store, expectedIds) => {
  storeConfig({ Many_Store })
  expect((await selectStore({ merchantId: '7' })).heard).toEqual(expectedIds)
  expect(getStorage('defaultMerchant')).toEqual(platformStore)
})

test('a link to a small shop selects it and its store for one minute', async () => {
  storeConfig({ Many_Store: 1 })
  connection.network.responses[merchant_detail] = smallShop
  const { heard } = await selectStore({ merchantId: '7', shopId: '12' })
  expect(connection.requestsTo(merchant_detail)[0]!.fields).toEqual({ id: '12' })
  expect([heard, storedIds()]).toEqual([[12], [7, 12]])
  expect(getStorage('MERCHANT')).toMatchObject({ time: EXPIRY_TIME })
  expect(getStorage('smallShop')).toMatchObject({ time: EXPIRY_TIME, merchantDTO: { time: EXPIRY_TIME } })
})

test('a link to another store removes the small shop of the previous store', async () => {
  storeConfig({ Many_Store: 1 })
  setStorage('smallShop', { ...smallShop, time: EXPIRY_TIME })
  connection.network.responses[merchant_detail] = createStore(8)
  await selectStore({ merchantId: '8' })
  expect(storedIds()).toEqual([8, ''])
  expect((await selectStore()).heard).toEqual([8])
})

test.each([
  ['a closed store', createStore(8, { isBusiness: false }), undefined, '该门店暂未营业，请切换门店', [8]],
  ['a store that does not exist', {}, undefined, '该门店不存在，请切换门店', []],
  ['a closed store, for a user bound to one store', createStore(8, { isBusiness: false }), 1, '该门店暂未营业', [8]],
])(
  'shows a message and stores nothing after a link to %s',
  async (_, response, User_Limit_Store, message, idsLater) => {
    storeConfig({ Many_Store: 1, User_Limit_Store })
    connection.network.responses[merchant_detail] = response
    const { heard } = await selectStore({ merchantId: '8' })
    expect(toast.value?.message).toBe(message)
    await vi.advanceTimersByTimeAsync(799)
    expect(heard).toEqual([])
    await vi.advanceTimersByTimeAsync(1)
    expect(heard).toEqual(idsLater)
    expect(storedIds()).toEqual(['', ''])
  },
)

test.each([
  ['is fresh', 1000, undefined, 7],
  ['has expired', -1000, undefined, 9],
  ['has expired and the user is bound to one store', -1000, 1, 7],
])('selects the right store when the stored one %s', async (_, remainingMs, User_Limit_Store, expectedId) => {
  storeConfig({ Many_Store: '1', User_Limit_Store })
  setStorage('MERCHANT', createStore(7, { time: NOW + remainingMs }))
  connection.network.responses[merchant_last_used] = createStore(9)
  expect((await selectStore()).heard).toEqual([expectedId])
})

test('selects the nearest store, with its distance, when the user has no earlier store', async () => {
  storeConfig({ Many_Store: 1 })
  connection.network.responses[merchant_list] = [createStore(3, { lat: 31.02, lng: 121 }), createStore(4)]
  const { chosen } = await selectStore({ type: '2' })
  expect(connection.requestsTo(merchant_list)[0]!.fields).toEqual({ lat: '31', lng: '121', type: '2' })
  expect(chosen).toMatchObject({ id: 3, mDistance: 2600, range: 3, time: EXPIRY_TIME })
  expect(getStorage('MERCHANT')).toEqual(chosen)
})

test('selects the store without a distance when the map service fails', async () => {
  storeConfig({ Many_Store: 1 })
  calculateDistance.mockRejectedValue(new Error('offline'))
  connection.network.responses[merchant_last_used] = createStore(9, { lat: 31.02, lng: 121 })
  const { chosen } = await selectStore()
  expect(chosen).toEqual({ ...createStore(9), lat: 31.02, lng: 121, time: EXPIRY_TIME })
})

test.each([
  ['with a referrer', 5, { pid: '5' }, 3],
  ['without a referrer', undefined, {}, 4],
])('selects the right store for a user bound to one store, %s', async (_, pid, fields, chosen) => {
  storeConfig({ Many_Store: 1, User_Limit_Store: 1 })
  signInUser(undefined, { pid })
  connection.network.responses[merchant_list] = [createStore(3), createStore(4, { isDefault: 1 })]
  expect((await selectStore()).heard).toEqual([chosen])
  expect(connection.requestsTo(merchant_list)[0]!.fields).toEqual(fields)
})

test('uses the default store without a location, even on the first launch while it is still loading', async () => {
  storeConfig({ Many_Store: 1 })
  getPosition.mockResolvedValue(undefined)
  expect((await selectStore()).heard).toEqual([1])
  expect((await selectStore()).heard).toEqual([1])
})

test('waits for the server only on the first request for the single store, and then returns the cached one', async () => {
  storeConfig({ Many_Store: 0 })
  expect(await loadCurrentStore({})).toEqual({ ok: true, data: platformStore })
  connection.network.isDown = true
  expect(await loadCurrentStore({})).toEqual({ ok: true, data: platformStore })
  storeConfig({ Many_Store: 1 })
  expect(await loadCurrentStore({ merchantId: '8' })).toMatchObject({ ok: false, reason: 'no-response' })
})
