import type { MapAnswer, MapService, Place, Position } from './services'

/** A small table of places: enough to turn any position into the address of the nearest one. */
const places: [province: string, city: string, district: string, adcode: string, lat: number, lng: number][] = [
  ['北京市', '北京市', '东城区', '110101', 39.92, 116.42],
  ['上海市', '上海市', '黄浦区', '310101', 31.23, 121.48],
  ['广东省', '广州市', '越秀区', '440104', 23.13, 113.27],
  ['广东省', '深圳市', '福田区', '440304', 22.52, 114.05],
  ['浙江省', '杭州市', '上城区', '330102', 30.24, 120.17],
  ['福建省', '厦门市', '思明区', '350203', 24.45, 118.08],
  ['四川省', '成都市', '锦江区', '510104', 30.66, 104.08],
  ['湖北省', '武汉市', '江岸区', '420102', 30.6, 114.31],
  ['陕西省', '西安市', '碑林区', '610103', 34.23, 108.95],
  ['辽宁省', '沈阳市', '沈河区', '210103', 41.8, 123.46],
]

const EARTH_RADIUS = 6_371_000
const radians = (degrees: number) => (degrees * Math.PI) / 180
/** Great-circle distance in whole metres. */
function metres(from: Position, to: Position): number {
  const height = Math.sin(radians(to.latitude - from.latitude) / 2) ** 2
  const width = Math.sin(radians(to.longitude - from.longitude) / 2) ** 2
  const across = height + Math.cos(radians(from.latitude)) * Math.cos(radians(to.latitude)) * width
  return Math.round(2 * EARTH_RADIUS * Math.asin(Math.sqrt(across)))
}

function answer([province, city, district, adcode, lat, lng]: (typeof places)[number]): MapAnswer<Place> {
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

/** Stands in for the map web service: same answers, computed here. */
export const browserMap = (): MapService => ({
  async reverseGeocoder(position) {
    const away = (place: (typeof places)[number]) => metres(position, { latitude: place[4], longitude: place[5] })
    return answer(places.reduce((nearest, place) => (away(place) < away(nearest) ? place : nearest)))
  },
  async geocoder(address) {
    const place = places.find(([, city, district]) => address.includes(city) || address.includes(district))
    return place ? answer(place) : { status: 347, message: '查询无结果' }
  },
  async calculateDistance(from, to) {
    return { status: 0, result: { elements: to.map((it) => ({ distance: metres(from, it) })) } }
  },
})
