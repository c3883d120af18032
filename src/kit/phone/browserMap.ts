import { type KnownPlace, locateAddress, districts } from './browserPlaces'
import type { MapResponse, MapService, Place, Position } from './shell'

const EARTH_RADIUS_METRES = 6_371_000
const toRadians = (degrees: number) => (degrees * Math.PI) / 180
function distanceInMetres(from: Position, to: Position): number {
  const latitudePart = Math.sin(toRadians(to.latitude - from.latitude) / 2) ** 2
  const longitudePart = Math.sin(toRadians(to.longitude - from.longitude) / 2) ** 2
  const haversine = latitudePart + Math.cos(toRadians(from.latitude)) * Math.cos(toRadians(to.latitude)) * longitudePart
  return Math.round(2 * EARTH_RADIUS_METRES * Math.asin(Math.sqrt(haversine)))
}

function toPlaceResponse({ province, city, district, adcode, position }: KnownPlace): MapResponse<Place> {
  return {
    status: 0,
    result: {
      address: `${province === city ? '' : province}${city}${district}`,
      ad_info: { province, city, district, adcode },
      address_component: { province, city, district },
      location: { lat: position.latitude, lng: position.longitude },
    },
  }
}

/** Stand-in for the map web service. */
export const browserMap: MapService = {
  async reverseGeocoder(position) {
    const distanceTo = (place: KnownPlace) => distanceInMetres(position, place.position)
    return toPlaceResponse(
      districts.reduce((nearest, place) => (distanceTo(place) < distanceTo(nearest) ? place : nearest)),
    )
  },
  async geocoder(address) {
    const place = locateAddress(address)
    return place ? toPlaceResponse(place) : { status: 347, message: '查询无结果' }
  },
  async calculateDistance(from, to) {
    return { status: 0, result: { elements: to.map((it) => ({ distance: distanceInMetres(from, it) })) } }
  },
}
