import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { connect, signInUser } from '../../tests/support/app'
import { toast } from '@/kit/toasts'
import { phone } from '@/kit/phone/services'
import type { MapService } from '@/kit/phone/shell'
import { getStorage, setStorage } from '@/kit/storage'
import { merchant_default_store, merchant_detail, merchant_last_used, merchant_list } from '@/types/endpoints'
import { StoreType, type Merchant } from '@/types/shop'
import { getMerchant } from './api'
import { loadCurrentStore, type StoreQuery } from './merchant'
import { storeConfig } from './config'

const NOW = new Date(2024, 2, 5, 9, 7, 3, 500).getTime()
/** A store selected now expires after a minute, rounded down to whole seconds. */
const EXPIRY_TIME = NOW - 500 + 60_000

const createStore = (id: number, fields: Partial<Merchant> = {}): Merchant => ({
  id,
  title: `门店${id}`,
  type: StoreType.home,
  isBusiness: true,
  ...fields,
})
const defaultStore = createStore(1, { isDefault: 1 })
const smallShop = createStore(12, { type: StoreType.smallShop, merchantDTO: createStore(7) })

const calculateDistance = vi.fn<MapService['calculateDistance']>()
const MAP_SERVICE_ERROR = { status: 120 }
vi.spyOn(phone, 'createMapService').mockReturnValue({
  reverseGeocoder: async () => MAP_SERVICE_ERROR,
  geocoder: async () => MAP_SERVICE_ERROR,
  calculateDistance,
})
const getPosition = vi.spyOn(phone, 'getPosition')

let connection: ReturnType<typeof connect>
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'], now: NOW })
  connection = connect()
  connection.network.responses = {
    [merchant_default_store]: defaultStore,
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

/** `getMerchant` calls back with 1 for "use the stored default store". */
const USE_DEFAULT = 'use the default store'
/** Runs `getMerchant` and returns the ids of the stores that it calls back with, and the first store. */
async function runGetMerchant(query: StoreQuery = {}) {
  const reportedIds: (Merchant['id'] | typeof USE_DEFAULT)[] = []
  const stores: Merchant[] = []
  getMerchant(query, {}, (store) => {
    reportedIds.push(store === 1 ? USE_DEFAULT : store.id)
    if (store !== 1) stores.push(store)
  })
  await connection.settled()
  return { reportedIds, firstStore: stores[0] }
}
/** Ids of the stored store and of the stored small shop; '' if there is none. */
const storedIds = () => [getStorage('MERCHANT'), getStorage('smallShop')].map((it) => it && it.id)

test.each([
  ['0', [USE_DEFAULT, defaultStore.id]],
  [0, [USE_DEFAULT, defaultStore.id]],
  ['', [USE_DEFAULT, defaultStore.id]],
  // If the setting is missing, the operator may have other stores, so the loaded default store isn't reported.
  [undefined, [USE_DEFAULT]],
])(
  "uses the operator's only store, whatever the link contains, when Many_Store is %j",
  async (Many_Store, expectedIds) => {
    storeConfig({ Many_Store })
    expect((await runGetMerchant({ merchantId: '7' })).reportedIds).toEqual(expectedIds)
    expect(getStorage('defaultMerchant')).toEqual(defaultStore)
  },
)

test('a link to a small shop selects the small shop and its store for one minute', async () => {
  storeConfig({ Many_Store: 1 })
  connection.network.responses[merchant_detail] = smallShop
  const { reportedIds } = await runGetMerchant({ merchantId: '7', shopId: '12' })
  expect(connection.requestsTo(merchant_detail)[0]!.fields).toEqual({ id: '12' })
  expect(reportedIds).toEqual([12])
  expect(storedIds()).toEqual([7, 12])
  expect(getStorage('MERCHANT')).toMatchObject({ time: EXPIRY_TIME })
  expect(getStorage('smallShop')).toMatchObject({ time: EXPIRY_TIME, merchantDTO: { time: EXPIRY_TIME } })
})

test.each([
  ['another store removes', 8, '', 8],
  ['the same store keeps', 7, 12, 12],
])('a link to %s the current small shop', async (_, id, storedShopId, currentId) => {
  storeConfig({ Many_Store: 1 })
  setStorage('smallShop', { ...smallShop, time: EXPIRY_TIME })
  connection.network.responses[merchant_detail] = createStore(id)
  await runGetMerchant({ merchantId: String(id) })
  expect(storedIds()).toEqual([id, storedShopId])
  expect((await runGetMerchant()).reportedIds).toEqual([currentId])
})

test.each([
  ['a closed store', createStore(8, { isBusiness: false }), undefined, '该门店暂未营业，请切换门店', [8]],
  ['a store that does not exist', {}, undefined, '该门店不存在，请切换门店', []],
  ['a closed store, for a user bound to one store', createStore(8, { isBusiness: false }), 1, '该门店暂未营业', [8]],
])(
  "shows a message after a link to %s, and doesn't select the store",
  async (_, response, User_Limit_Store, message, idsAfterMessage) => {
    storeConfig({ Many_Store: 1, User_Limit_Store })
    connection.network.responses[merchant_detail] = response
    const { reportedIds } = await runGetMerchant({ merchantId: '8' })
    expect(toast.value?.message).toBe(message)
    // Pages get a closed store only after the user has had 800 ms to read the message.
    await vi.advanceTimersByTimeAsync(799)
    expect(reportedIds).toEqual([])
    await vi.advanceTimersByTimeAsync(1)
    expect(reportedIds).toEqual(idsAfterMessage)
    expect(storedIds()).toEqual(['', ''])
  },
)

test.each([
  ['keeps the stored store until it expires', 1000, undefined, 7],
  ['selects the last used store when the stored store has expired', -1000, undefined, 9],
  ['keeps an expired store for users who are bound to one store', -1000, 1, 7],
])('%s', async (_, remainingMs, User_Limit_Store, expectedId) => {
  storeConfig({ Many_Store: '1', User_Limit_Store })
  setStorage('MERCHANT', createStore(7, { time: NOW + remainingMs }))
  connection.network.responses[merchant_last_used] = createStore(9)
  expect((await runGetMerchant()).reportedIds).toEqual([expectedId])
})

test('selects the nearest store, with its distance, when the user has not used a store yet', async () => {
  storeConfig({ Many_Store: 1 })
  connection.network.responses[merchant_list] = [createStore(3, { lat: 31.02, lng: 121 }), createStore(4)]
  const { firstStore } = await runGetMerchant({ type: '2' })
  expect(connection.requestsTo(merchant_list)[0]!.fields).toEqual({ lat: '31', lng: '121', type: '2' })
  expect(firstStore).toMatchObject({ id: 3, mDistance: 2600, range: 3, time: EXPIRY_TIME })
  expect(getStorage('MERCHANT')).toEqual(firstStore)
})

test('selects the store without a distance when the map service fails', async () => {
  storeConfig({ Many_Store: 1 })
  calculateDistance.mockRejectedValue(new Error('offline'))
  connection.network.responses[merchant_last_used] = createStore(9, { lat: 31.02, lng: 121 })
  const { firstStore } = await runGetMerchant()
  expect(firstStore).toEqual({ ...createStore(9), lat: 31.02, lng: 121, time: EXPIRY_TIME })
})

test.each([
  ["selects the referrer's store for a user bound to one store", 5, { pid: '5' }, 3],
  ['selects the default store for a user bound to one store who has no referrer', undefined, {}, 4],
])('%s', async (_, pid, expectedFields, expectedId) => {
  storeConfig({ Many_Store: 1, User_Limit_Store: 1 })
  signInUser(undefined, { pid })
  connection.network.responses[merchant_list] = [createStore(3), createStore(4, { isDefault: 1 })]
  expect((await runGetMerchant()).reportedIds).toEqual([expectedId])
  expect(connection.requestsTo(merchant_list)[0]!.fields).toEqual(expectedFields)
})

test('uses the default store when the location is unknown, whether that store is already stored or not', async () => {
  storeConfig({ Many_Store: 1 })
  getPosition.mockResolvedValue(undefined)
  expect((await runGetMerchant()).reportedIds).toEqual([defaultStore.id])
  expect((await runGetMerchant()).reportedIds).toEqual([defaultStore.id])
})

test('returns the single store without a connection once it has been loaded, but fails for a linked store', async () => {
  storeConfig({ Many_Store: 0 })
  expect(await loadCurrentStore({})).toEqual({ ok: true, data: defaultStore })
  connection.network.isDown = true
  expect(await loadCurrentStore({})).toEqual({ ok: true, data: defaultStore })
  storeConfig({ Many_Store: 1 })
  expect(await loadCurrentStore({ merchantId: '8' })).toMatchObject({ ok: false, reason: 'no-response' })
})
