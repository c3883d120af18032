import { type KnownPlace, locateAddress, places } from './browserPlaces'
import type { MapResponse, MapService, Place, Position } from './shell'

const EARTH_RADIUS = 6_371_000
const radians = (degrees: number) => (degrees * Math.PI) / 180
function metres(from: Position, to: Position): number {
  const height = Math.sin(radians(to.latitude - from.latitude) / 2) ** 2
  const width = Math.sin(radians(to.longitude - from.longitude) / 2) ** 2
  const across = height + Math.cos(radians(from.latitude)) * Math.cos(radians(to.latitude)) * width
  return Math.round(2 * EARTH_RADIUS * Math.asin(Math.sqrt(across)))
}

function answer([province, city, district, adcode, lat, lng]: KnownPlace): MapResponse<Place> {
  return {
    status: 0,
    result: {
      address: `${province === city ? '' : province}${city}${district}`,
      ad_info: { province, city, district, adcode },
      address_component: { province, city, district },
      location: { lat, lng },
    },
  }
}

/** Stand-in for the map web service. Returns responses in the same format, calculated locally. */
export const browserMap: MapService = {
  async reverseGeocoder(position) {
    const away = (place: KnownPlace) => metres(position, { latitude: place[4], longitude: place[5] })
    return answer(places.reduce((nearest, place) => (away(place) < away(nearest) ? place : nearest)))
  },
  async geocoder(address) {
    const place = locateAddress(address)
    return place ? answer(place) : { status: 347, message: '查询无结果' }
  },
  async calculateDistance(from, to) {
    return { status: 0, result: { elements: to.map((it) => ({ distance: metres(from, it) })) } }
  },
}
