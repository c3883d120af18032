/** Addresses, positions and distances from the map web service. */
import { BAD_LINE, msg } from '@/kit/notices'
import { phone } from '@/kit/phone/services'
import type { MapAnswer, MapService, Place, Position } from '@/kit/phone/shell'
import { publicSettings } from '@/kit/settings'
import { setStorage } from '@/kit/storage'
import { getLocation } from './device'

interface Distances {
  /** One for each destination, in their order; `distance` in metres. */
  elements: { distance: number }[]
}

let client: MapService | undefined

/** One client serves the whole app; the first call makes it. */
export const initMap = (key: string = publicSettings.mapLBSKEY): MapService => (client ??= phone.map(key))

/** Forms wait for the map, and take no input meanwhile. */
const PATIENCE = 15_000

/** Nothing when the service can't be reached. */
const ask = <Result>(request: (map: MapService) => Promise<MapAnswer<Result>>) =>
  Promise.race([
    request(initMap()).catch(() => undefined),
    new Promise<undefined>((resolve) => setTimeout(resolve, PATIENCE)),
  ])

/** The address at a position, or false. The app remembers its province and city. */
export async function reverseGeocoder(position: Position, then?: (place: Place | false) => void) {
  const answer = await ask((map) => map.reverseGeocoder(position))
  const place = answer?.status === 0 && answer.result
  if (place) setStorage('loctionAddressMap', place.ad_info)
  then?.(place || false)
}

/** Finds the address where the user is, as far as the phone tells. */
export const addressHere = (then: (address: string) => void) =>
  getLocation((position) => position !== 1 && void reverseGeocoder(position, (place) => place && then(place.address)))

/** Where an address lies: false when there is no such place, nothing when nobody can tell. What the service refuses, the user is told. */
export async function geocoder(
  address: string,
  then?: (place: Place | false) => void,
): Promise<Place | false | undefined> {
  const answer = await ask((map) => map.geocoder(address))
  const place = answer && ((answer.status === 0 && answer.result) || false)
  if (answer && answer.status !== 0) msg(answer.message)
  else then?.(place || false)
  return place
}

/** Distances from one place to others. `onFailure` is for callers that go on without them; all others wait in vain, and say so. */
export async function calculateDistance(
  from: Position,
  to: Position[],
  then: (distances: Distances) => void,
  mode = 'straight',
  onFailure?: () => void,
) {
  const answer = await ask((map) => map.calculateDistance(from, to, mode))
  if (answer?.status === 0 && answer.result?.elements.length) return then(answer.result)
  msg(answer?.message ?? (onFailure ? undefined : BAD_LINE))
  onFailure?.()
}

/** Goes on only when the first destination lies within so many kilometres. */
export const calculate = (from: Position, to: Position[], range: number, then: () => void) =>
  calculateDistance(from, to, ({ elements: [first] }) => {
    if (first!.distance / 1000 > range) msg('非常抱歉，您的配送地址超出我们的配送服务范围')
    else then()
  })
