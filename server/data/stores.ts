import { StoreType } from '../../src/types/shop'
import type { Store } from '../state/stores'

const logo = '/pictures/static/vesko/default.png'
const store = { type: StoreType.other, isBusiness: true, isDefault: 0, isGoods: 1, distance: 10, isDistance: 1, logo } as const
const bund: Store = {
  ...store, id: 2, title: '外滩唱片行', area: '310101', address: '上海市黄浦区示例路 33 号 1 层', phone: '021-0000-0202',
  businessTime: '10:00-22:00', lat: 31.2397, lng: 121.4905,
}
/** Some hours that exclude the present one. */
const otherHours = new Date().getHours() < 12 ? '18:00-22:00' : '06:00-10:00'

export const sampleStores: Store[] = [
  {
    ...store, id: 1, title: '默认门店', type: StoreType.head, isDefault: 1, area: '310106', address: '上海市静安区示例大道 1 号',
    phone: '400-000-0000', businessTime: '00:00-24:00', lat: 31.2287, lng: 121.4587,
  },
  bund,
  {
    ...store, id: 3, title: '胡同口唱片店', area: '110101', address: '北京市东城区示例胡同 45 号', phone: '010-0000-0303',
    businessTime: '11:00-21:30', lat: 39.9361, lng: 116.4035,
  },
  {
    ...store, id: 4, title: '东山口黑胶馆', area: '440104', address: '广州市越秀区示例街 33 号之一', phone: '020-0000-0404',
    businessTime: '12:00-22:00', lat: 23.1246, lng: 113.2959,
  },
  {
    ...store, id: 5, title: '玉林二手唱片', area: '510107', address: '成都市武侯区示例西路 45 号', phone: '028-0000-0505',
    businessTime: '13:00-23:00', lat: 30.6336, lng: 104.0543,
  },
  {
    ...store, id: 6, title: '沙坡尾唱片仓库', isBusiness: false, isGoods: 0, area: '350203', address: '厦门市思明区示例路 78 号',
    phone: '0592-000-0606', businessTime: '装修中，暂停营业', lat: 24.4383, lng: 118.0846,
  },
  {
    ...store, id: 7, title: '苏州河线上仓', isGoods: 0, area: '310107', address: '上海市普陀区示例路 200 号', phone: '021-0000-0707',
    businessTime: '09:00-18:00', lat: 31.2496, lng: 121.3954,
  },
  {
    ...store, id: 8, title: '长乐路听音室', area: '310104', address: '上海市徐汇区示例路 672 号', phone: '021-0000-0808',
    businessTime: otherHours, lat: 31.2166, lng: 121.4497,
  },
  // The small shop of a user lies in a store.
  { ...bund, id: 12, title: '阿森的地下室', type: StoreType.smallShop, merchantDTO: bund, phone: '021-0000-1212' },
]
