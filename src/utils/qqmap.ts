/** Geocoding and distances from the map web service. */
import { NETWORK_ERROR, msg } from '@/kit/notices'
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
const TIMEOUT = 15_000

/** Sends a request; undefined if the service can't be reached in time. */
const requestMap = <Result>(request: (map: MapService) => Promise<MapResponse<Result>>) =>
  Promise.race([
    request(initMap()).catch(() => undefined),
    new Promise<undefined>((resolve) => setTimeout(resolve, TIMEOUT)),
  ])

/**
 * Calls back with the address at a position, or with false if there is none. Stores the address's region on the device.
 */
export async function reverseGeocoder(position: Position, then?: (place: Place | false) => void) {
  const answer = await requestMap((map) => map.reverseGeocoder(position))
  const place = answer?.status === 0 && answer.result
  if (place) setStorage('loctionAddressMap', place.ad_info)
  then?.(place || false)
}

/** Calls back with the address at the user's position. Doesn't call back if that is unknown. */
export const addressHere = (then: (address: string) => void) =>
  getLocation((position) => position !== 1 && void reverseGeocoder(position, (place) => place && then(place.address)))

/**
 * Finds the position of an address. Returns false if the service doesn't find it, and undefined if the service can't be
 * reached. Shows the service's error message.
 */
export async function geocoder(
  address: string,
  then?: (place: Place | false) => void,
): Promise<Place | false | undefined> {
  const answer = await requestMap((map) => map.geocoder(address))
  const place = answer && ((answer.status === 0 && answer.result) || false)
  if (answer && answer.status !== 0) msg(answer.message)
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
  then: (distances: Distances) => void,
  mode = 'straight',
  onFailure?: () => void,
) {
  const answer = await requestMap((map) => map.calculateDistance(from, to, mode))
  if (answer?.status === 0 && answer.result?.elements.length) return then(answer.result)
  msg(answer?.message ?? (onFailure ? undefined : NETWORK_ERROR))
  onFailure?.()
}

/** Calls back only if the first destination is within `range` kilometres; otherwise a toast says that it isn't. */
export const calculate = (from: Position, to: Position[], range: number, then: () => void) =>
  calculateDistance(from, to, ({ elements: [first] }) => {
    if (first!.distance / 1000 > range) msg('非常抱歉，您的配送地址超出我们的配送服务范围')
    else then()
  })
