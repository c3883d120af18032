/** Data of the stand-in map service. */
import type { Position } from './shell'

export interface KnownPlace {
  province: string
  city: string
  /** Empty if only the city or province is known. */
  district: string
  /** Official code of the district. */
  adcode: string
  position: Position
}
const toPlace = ([province, city, district, adcode, latitude, longitude]: [
  province: string,
  city: string,
  district: string,
  adcode: string,
  latitude: number,
  longitude: number,
]): KnownPlace => ({ province, city, district, adcode, position: { latitude, longitude } })

const districtRows: Parameters<typeof toPlace>[0][] = [
  ['北京市', '北京市', '东城区', '110101', 39.92, 116.42],
  ['上海市', '上海市', '黄浦区', '310101', 31.23, 121.48],
  ['上海市', '上海市', '静安区', '310106', 31.2304, 121.4497],
  ['上海市', '上海市', '徐汇区', '310104', 31.19, 121.44],
  ['上海市', '上海市', '浦东新区', '310115', 31.22, 121.54],
  ['上海市', '上海市', '崇明区', '310151', 31.62, 121.4],
  ['广东省', '广州市', '越秀区', '440104', 23.13, 113.27],
  ['广东省', '深圳市', '福田区', '440304', 22.52, 114.05],
  ['浙江省', '杭州市', '上城区', '330102', 30.24, 120.17],
  ['浙江省', '杭州市', '拱墅区', '330105', 30.32, 120.14],
  ['福建省', '厦门市', '思明区', '350203', 24.45, 118.08],
  ['四川省', '成都市', '锦江区', '510104', 30.66, 104.08],
  ['湖北省', '武汉市', '江岸区', '420102', 30.6, 114.31],
  ['陕西省', '西安市', '碑林区', '610103', 34.23, 108.95],
  ['辽宁省', '沈阳市', '沈河区', '210103', 41.8, 123.46],
]
export const districts = districtRows.map(toPlace)

const provinceCentres: Record<string, [latitude: number, longitude: number]> = {
  北京: [39.9, 116.4],
  天津: [39.1, 117.2],
  河北: [38.0, 114.5],
  山西: [37.9, 112.5],
  内蒙古: [40.8, 111.7],
  辽宁: [41.8, 123.4],
  吉林: [43.9, 125.3],
  黑龙江: [45.8, 126.6],
  上海: [31.2, 121.5],
  江苏: [32.1, 118.8],
  浙江: [30.3, 120.2],
  安徽: [31.8, 117.3],
  福建: [26.1, 119.3],
  江西: [28.7, 115.9],
  山东: [36.7, 117.0],
  河南: [34.8, 113.7],
  湖北: [30.6, 114.3],
  湖南: [28.2, 112.9],
  广东: [23.1, 113.3],
  广西: [22.8, 108.3],
  海南: [20.0, 110.3],
  重庆: [29.6, 106.5],
  四川: [30.6, 104.1],
  贵州: [26.6, 106.7],
  云南: [25.0, 102.7],
  西藏: [29.7, 91.1],
  陕西: [34.3, 108.9],
  甘肃: [36.1, 103.8],
  青海: [36.6, 101.8],
  宁夏: [38.5, 106.3],
  新疆: [43.8, 87.6],
  台湾: [25.0, 121.5],
  香港: [22.3, 114.2],
  澳门: [22.2, 113.5],
}

/** Addresses in this city are never found, so that the error message can be tried out. */
const UNKNOWN_CITY = '三沙市'

/** Returns an offset between -0.5 and 0.5 degrees that is always the same for a region. */
function offsetOf(region: string): number {
  const hash = [...region].reduce((sum, character) => (sum * 31 + character.codePointAt(0)!) % 1000, 7)
  return hash / 1000 - 0.5
}

/**
 * Returns the place of an address: its district if it is listed, otherwise a point near a listed district of the same
 * city or near the centre of the province. Undefined if the province is unknown.
 */
export function locateAddress(address: string): KnownPlace | undefined {
  if (address.includes(UNKNOWN_CITY)) return undefined
  const districtsInCity = districts.filter(({ city }) => address.includes(city))
  const listedDistrict = districtsInCity.find(({ district }) => address.includes(district))
  if (listedDistrict) return listedDistrict

  const region = /^.*?[市州盟区县](?:.*?[市州盟区县旗])?/.exec(address)?.[0] ?? address
  const offset = offsetOf(region)
  const neighbour = districtsInCity[0]
  if (neighbour) {
    const { province, city, position } = neighbour
    return toPlace([province, city, '', '', position.latitude + offset / 4, position.longitude + offset / 5])
  }
  const province = Object.keys(provinceCentres).find((name) => address.startsWith(name))
  const centre = province && provinceCentres[province]
  return centre ? toPlace([province, '', '', '', centre[0] + offset, centre[1] + offset / 2]) : undefined
}
