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

/** Forms are blocked while they wait for the map service. */
const TIMEOUT_MS = 15_000

/** Resolves to undefined if the request to the map service fails or times out. */
const requestMap = <Result>(request: (map: MapService) => Promise<MapResponse<Result>>) =>
  Promise.race([
    request(initMap()).catch(() => undefined),
    new Promise<undefined>((resolve) => setTimeout(resolve, TIMEOUT_MS)),
  ])

/**
 * Calls back with the address at a position, or with false if none is found or the request fails. Saves the region of
 * the address on the device.
 */
export async function reverseGeocoder(position: Position, onPlace?: (place: Place | false) => void) {
  const response = await requestMap((map) => map.reverseGeocoder(position))
  const place = response?.status === 0 && response.result
  if (place) setStorage('loctionAddressMap', place.ad_info)
  onPlace?.(place || false)
}

/** Calls back with the address at the user's position. Doesn't call back if the position or its address is unknown. */
export const fetchCurrentAddress = (onAddress: (address: string) => void) =>
  getLocation(
    (position) => position !== 1 && void reverseGeocoder(position, (place) => place && onAddress(place.address)),
  )

/**
 * Finds the position of an address. Returns false if the service doesn't find it, and undefined if the service can't be
 * reached. `onPlace` receives the same result, but false instead of undefined. It isn't called if the service returns
 * an error, whose message is shown instead.
 */
export async function geocoder(
  address: string,
  onPlace?: (place: Place | false) => void,
): Promise<Place | false | undefined> {
  const response = await requestMap((map) => map.geocoder(address))
  if (response && response.status !== 0) {
    msg(response.message)
    return false
  }
  const place = response && (response.result || false)
  onPlace?.(place || false)
  return place
}

/**
 * Calls back with the distances from one place to others. If that fails, shows the service's message or, unless the
 * caller handles the failure with `onFailure`, a network error.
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
  const defaultMessage = onFailure ? undefined : NETWORK_ERROR
  msg(response?.message ?? defaultMessage)
  onFailure?.()
}

/**
 * Calls back if the first destination is within the delivery range, in kilometres. Shows a message if it isn't, or if
 * the distance can't be determined.
 */
export const calculate = (from: Position, to: Position[], range: number, onInRange: () => void) =>
  calculateDistance(from, to, ({ elements: [first] }) => {
    if (first!.distance / 1000 > range) msg('非常抱歉，您的配送地址超出我们的配送服务范围')
    else onInRange()
  })
