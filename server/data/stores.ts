import type { Merchant } from '../../src/types/shop'

const logo = '/pictures/static/vesko/default.png'
const store = { type: 4, isBusiness: true, isDefault: 0, isGoods: 1, logo } as const
const bund: Merchant = {
  ...store, id: 2, title: '外滩唱片行', address: '上海市黄浦区示例路 33 号 1 层', phone: '021-0000-0202',
  businessTime: '10:00-22:00', lat: 31.2397, lng: 121.4905,
}

export const sampleStores: Merchant[] = [
  {
    ...store, id: 1, title: '默认门店', type: 3, isDefault: 1, address: '上海市静安区示例大道 1 号', phone: '400-000-0000',
    businessTime: '00:00-24:00', lat: 31.2287, lng: 121.4587,
  },
  bund,
  {
    ...store, id: 3, title: '胡同口唱片店', address: '北京市东城区示例胡同 45 号', phone: '010-0000-0303',
    businessTime: '11:00-21:30', lat: 39.9361, lng: 116.4035,
  },
  {
    ...store, id: 4, title: '东山口黑胶馆', address: '广州市越秀区示例街 33 号之一', phone: '020-0000-0404',
    businessTime: '12:00-22:00', lat: 23.1246, lng: 113.2959,
  },
  {
    ...store, id: 5, title: '玉林二手唱片', address: '成都市武侯区示例西路 45 号', phone: '028-0000-0505',
    businessTime: '13:00-23:00', lat: 30.6336, lng: 104.0543,
  },
  {
    ...store, id: 6, title: '沙坡尾唱片仓库', isBusiness: false, isGoods: 0, address: '厦门市思明区示例路 78 号', phone: '0592-000-0606',
    businessTime: '装修中，暂停营业', lat: 24.4383, lng: 118.0846,
  },
  // The small shop of a user lies in a store.
  { ...bund, id: 12, title: '阿森的地下室', type: 5, merchantDTO: bund, phone: '021-0000-1212' },
]
