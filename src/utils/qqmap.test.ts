import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { NETWORK_ERROR, toast } from '@/kit/toasts'
import { phone } from '@/kit/phone/services'
import type { MapService } from '@/kit/phone/shell'
import { getStorage } from '@/kit/storage'
import { calculate, calculateDistance, geocoder, initMap, reverseGeocoder } from './qqmap'

const position = { latitude: 31, longitude: 121 }
const place = {
  address: '上海市黄浦区',
  ad_info: { province: '上海市', city: '上海市', district: '黄浦区', adcode: '310101' },
  address_component: { province: '上海市', city: '上海市', district: '黄浦区' },
  location: { lat: 31, lng: 121 },
}
// `initMap` creates the map client only once, so all tests share this one.
const service = {
  reverseGeocoder: vi.fn<MapService['reverseGeocoder']>(),
  geocoder: vi.fn<MapService['geocoder']>(),
  calculateDistance: vi.fn<MapService['calculateDistance']>(),
}
const createMapService = vi.spyOn(phone, 'createMapService').mockReturnValue(service)

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
})
afterEach(() => {
  vi.runAllTimers()
  vi.useRealTimers()
})

test('creates one map client for the whole app', () => {
  expect(initMap()).toBe(initMap('another key'))
  expect(createMapService).toHaveBeenCalledTimes(1)
})

test('calls back with the address of a position and stores its region, or calls back with false if that fails', async () => {
  const onPlace = vi.fn<(place: unknown) => void>()
  service.reverseGeocoder.mockResolvedValueOnce({ status: 0, result: place })
  await reverseGeocoder(position, onPlace)
  service.reverseGeocoder.mockResolvedValueOnce({ status: 120, message: '已达上限' })
  await reverseGeocoder(position, onPlace)
  service.reverseGeocoder.mockRejectedValueOnce(new Error('offline'))
  await reverseGeocoder(position, onPlace)
  expect(onPlace.mock.calls).toEqual([[place], [false], [false]])
  expect(getStorage('loctionAddressMap')).toEqual(place.ad_info)
})

test("shows the map service's message when it doesn't find an address, and calls back with false when offline", async () => {
  const onPlace = vi.fn<(place: unknown) => void>()
  service.geocoder.mockResolvedValueOnce({ status: 347, message: '查询无结果' })
  await geocoder('某处', onPlace)
  expect(toast.value?.message).toBe('查询无结果')
  expect(onPlace).not.toHaveBeenCalled()
  service.geocoder.mockRejectedValueOnce(new Error('offline'))
  await geocoder('某处', onPlace)
  expect(onPlace).toHaveBeenCalledWith(false)
})

test.each([
  [5000, true],
  [5001, false],
])('a delivery range of 5 km includes %i m: %s', async (distance, isInRange) => {
  const ignoredSecondPlace = { distance: 9999 }
  service.calculateDistance.mockResolvedValueOnce({
    status: 0,
    result: { elements: [{ distance }, ignoredSecondPlace] },
  })
  const onSuccess = vi.fn<() => void>()
  await calculate(position, [position, position], 5, onSuccess)
  expect(onSuccess).toHaveBeenCalledTimes(isInRange ? 1 : 0)
  expect(toast.value?.message).toBe(isInRange ? undefined : '非常抱歉，您的配送地址超出我们的配送服务范围')
})

test("shows a network error when the delivery range can't be checked", async () => {
  const onSuccess = vi.fn<() => void>()
  service.calculateDistance.mockRejectedValueOnce(new Error('offline'))
  await calculate(position, [position], 5, onSuccess)
  expect([onSuccess.mock.calls, toast.value?.message]).toEqual([[], NETWORK_ERROR])
})

test('calls only the failure callback when the map service is unreachable or returns no distances', async () => {
  const onSuccess = vi.fn<() => void>()
  const onFailure = vi.fn<() => void>()
  service.calculateDistance.mockRejectedValueOnce(new Error('offline')).mockResolvedValueOnce({ status: 0 })
  await calculateDistance(position, [position], onSuccess, 'straight', onFailure)
  await calculateDistance(position, [position], onSuccess, 'straight', onFailure)
  expect([onSuccess.mock.calls.length, onFailure.mock.calls.length]).toEqual([0, 2])
})
