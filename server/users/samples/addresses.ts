import type { Addresses } from '../addresses'

/** Adds the sample user's addresses: one near the default store, one in another city, and one without coordinates. */
export function addSampleAddresses(addresses: Addresses, userId: number) {
  const phone = '13800000001'
  const add = (name: string, region: string, house: string, place: { lat?: number; lng?: number } = {}) =>
    addresses.save({ userId, name, phone, region, address: region.replaceAll(',', ''), house, isDefault: 0, ...place })
  add('沈小满', '新疆维吾尔自治区,乌鲁木齐市,天山区', '示例路 9 号 1 单元 202')
  add('沈小满', '浙江省,杭州市,拱墅区', '示例直街 18 号 2 幢 301', { lat: 30.3195, lng: 120.1418 })
  const { id } = add('唱片散步者', '上海市,上海市,静安区', '示例路 120 弄 6 号 502 室', { lat: 31.2301, lng: 121.4512 })
  addresses.setDefault(userId, id)
}
