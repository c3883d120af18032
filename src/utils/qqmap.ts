/** Geocoding and distances from the map web service. */
import { NETWORK_ERROR, msg } from '@/kit/toasts'
import { phone } from '@/kit/phone/services'
import type { MapResponse, MapService, Place, Position } from '@/kit/phone/shell'
import { publicSettings } from '@/kit/settings'
import { setStorage } from '@/kit/storage'
import { getLocation } from './device'

interface Distances {
  /** One element per destination, in the same order; `distance` in metres. */
  elements: { distance: number }[]
}

let client: MapService | undefined

export const initMap = (key: string = publicSettings.mapLBSKEY): MapService => (client ??= phone.createMapService(key))

/** Timeout in milliseconds. Forms are blocked while they wait for the map service. */
const TIMEOUT_MS = 15_000

/** Sends a request; undefined if the service can't be reached in time. */
const requestMap = <Result>(request: (map: MapService) => Promise<MapResponse<Result>>) =>
  Promise.race([
    request(initMap()).catch(() => undefined),
    new Promise<undefined>((resolve) => setTimeout(resolve, TIMEOUT_MS)),
  ])

/**
 * Calls back with the address at a position, or with false if there is none. Stores the address's region on the device.
 */
export async function reverseGeocoder(position: Position, onPlace?: (place: Place | false) => void) {
  const response = await requestMap((map) => map.reverseGeocoder(position))
  const place = response?.status === 0 && response.result
  if (place) setStorage('loctionAddressMap', place.ad_info)
  onPlace?.(place || false)
}

/** Calls back with the address at the user's position. Doesn't call back if that is unknown. */
export const fetchCurrentAddress = (onAddress: (address: string) => void) =>
  getLocation(
    (position) => position !== 1 && void reverseGeocoder(position, (place) => place && onAddress(place.address)),
  )

/**
 * Finds the position of an address. Returns false if the service doesn't find it, and undefined if the service can't be
 * reached. Shows the service's error message.
 */
export async function geocoder(
  address: string,
  then?: (place: Place | false) => void,
): Promise<Place | false | undefined> {
  const response = await requestMap((map) => map.geocoder(address))
  const place = response && ((response.status === 0 && response.result) || false)
  if (response && response.status !== 0) msg(response.message)
  else then?.(place || false)
  return place
}

/**
 * Calls back with the distances from one place to others. If the service can't be reached, a toast says so, unless the
 * caller handles it with `onFailure`.
 */
export async function calculateDistance(
  from: Position,
  to: Position[],
  onDistances: (distances: Distances) => void,
  mode = 'straight',
  onFailure?: () => void,
) {
  const response = await requestMap((map) => map.calculateDistance(from, to, mode))
  if (response?.status === 0 && response.result?.elements.length) return onDistances(response.result)
  msg(response?.message ?? (onFailure ? undefined : NETWORK_ERROR))
  onFailure?.()
}

/** Calls back only if the first destination is within `range` kilometres; otherwise a toast says that it isn't. */
export const calculate = (from: Position, to: Position[], range: number, onInRange: () => void) =>
  calculateDistance(from, to, ({ elements: [first] }) => {
    if (first!.distance / 1000 > range) msg('非常抱歉，您的配送地址超出我们的配送服务范围')
    else onInRange()
  })
