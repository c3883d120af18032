import { DeliveryMode, Timeliness } from '../../../src/types/shop'
import { accessories } from './newGoods'

const { pickup, mail, sameCity } = DeliveryMode

/** What the points shop offers beside the mug, in each state that its pages tell apart. */
export const pointsGoods = accessories(81, [
  {
    title: '黑胶清洁套装',
    brief: '碳纤维刷与清洁液 250 毫升',
    kind: 'cleaning',
    category: '清洁用品',
    price: 19,
    market: 89,
    integral: 600,
    maxBuy: 2,
    deliverWay: [pickup, mail],
  },
  {
    title: '松木唱片箱',
    brief: '可放四十张十二英寸唱片',
    kind: 'crate',
    category: '唱片箱',
    price: 68,
    market: 129,
    integral: 1800,
    isTimely: Timeliness.bySupplier,
    deliverWay: [mail],
  },
  {
    title: '潮汐邮局 帆布袋',
    brandName: '南窗',
    brief: '林雾手绘，首版随唱片发行',
    kind: 'tote',
    category: '帆布袋',
    price: 0,
    integral: 450,
    options: '颜色：本白、海盐蓝',
    deliverWay: [pickup, mail],
  },
  {
    title: '羊毛毡唱片垫',
    brief: '静音防滑，直径 29.5 厘米',
    kind: 'mat',
    category: '唱针与唱垫',
    price: 9.9,
    integral: 200,
    isTimely: Timeliness.atOnce,
    deliverWay: [pickup, sameCity],
  },
  {
    title: '十周年限量搪瓷杯',
    brief: '杯底刻有编号，共五百只',
    kind: 'mug',
    category: '杯具',
    price: 0,
    integral: 800,
    stock: 0,
    deliverWay: [mail],
  },
  {
    title: '旧版贴纸与明信片套装',
    brief: '历年封面小样，共十二张',
    kind: 'poster',
    category: '海报',
    price: 0,
    integral: 100,
    isOnSale: false,
    deliverWay: [mail],
  },
])
