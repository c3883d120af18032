import { AppraisalType } from '../../../src/types/checkout'
import { DeliveryMode, OtcFlag, ShippingOption, Timeliness } from '../../../src/types/shop'
import { artistsOf } from '../../catalogue/catalogue'
import type { Row } from '../../table'
import { timeInDays, dateInDays, timeText } from '../../time'
import type { Samples } from '../../world'
import type { Goods, StockedSku } from '../products'
import { subcategoryId } from '../categories'
import { formatOf, createProduct } from './goods'
import { describeCondition } from '../grades'
import { MERCHANDISE_SUPPLIER_ID, RECORD_SUPPLIER_ID } from '../suppliers'

const { pickup, mail, sameCity } = DeliveryMode

interface NewGoods extends Partial<Omit<Goods, 'skus'>> {
  /** In yuan. */
  price: number
  marketPrice?: number
  stock?: number
  /** Specifications, for example "颜色：黑色、米白；尺码：S、M". */
  specifications?: string
  /** Combination of values that is sold out, for example "黑色、M". */
  soldOutValues?: string
}

/** New copies. `album` and `format` identify the catalogue version. */
const records: (NewGoods & { album: string; format: string })[] = [
  {
    album: '潮汐邮局',
    format: '黑胶唱片LP',
    price: 268,
    marketPrice: 298,
    isOfficial: true,
    deliverWay: [pickup, mail],
    specifications: '唱片颜色：黑色、海盐蓝；封套颜色：米白、黑色',
    soldOutValues: '海盐蓝、黑色',
  },
  {
    album: 'Songs for an Empty Swimming Pool, Recorded Live at the Old Harbour Customs House',
    format: '黑胶唱片LP',
    price: 328,
    marketPrice: 398,
    memberDiscountPercent: 10,
    presaleDate: dateInDays(20),
    deliverWay: [mail],
  },
  { album: '盐与灯塔', format: '黑胶唱片LP', price: 238, isOfficial: true, deliverWay: [pickup, mail] },
  {
    album: '橘子汽水',
    format: 'CD唱片',
    price: 98.5,
    marketPrice: 118,
    deliverWay: [pickup, sameCity],
    isTimely: Timeliness.atOnce,
  },
  {
    album: 'Paper Lanterns',
    format: 'CD唱片',
    price: 128,
    isOfficial: true,
    deliverWay: [mail, sameCity],
    isTimely: Timeliness.atOnce,
  },
  {
    album: 'Kitchen Radio',
    format: '黑胶唱片LP',
    price: 218,
    marketPrice: 258,
    isOfficial: true,
    deliverWay: [pickup, mail],
    memberDiscountPercent: 5,
  },
  { album: '夜班电车', format: '黑胶唱片LP', price: 228, isOfficial: true, deliverWay: [pickup, mail], stock: 0 },
  { album: 'R&B', format: '黑胶唱片LP', price: 258, isOfficial: true, deliverWay: [pickup] },
  { album: '真夜中のプールサイド', format: 'CD唱片', price: 186, deliverWay: [mail], isOtc: OtcFlag.overseas },
  { album: '草的方向', format: '黑胶唱片LP', price: 208, presaleDate: dateInDays(-6), deliverWay: [mail] },
]

interface Accessory extends NewGoods {
  title: string
  /** The drawing used as the product's picture. */
  kind: string
  category: string
}

const others: Accessory[] = [
  {
    title: '南窗十周年纪念T恤',
    kind: 'shirt',
    category: 'T恤',
    price: 168,
    marketPrice: 198,
    deliverWay: [pickup, mail],
    specifications: '颜色：米白、墨绿；尺码：S、M、L',
    soldOutValues: '墨绿、M',
  },
  {
    title: '碳纤维唱片刷',
    kind: 'cleaning',
    category: '清洁用品',
    price: 68,
    deliverWay: [pickup, mail, sameCity],
    isTimely: Timeliness.atOnce,
  },
  {
    title: '防静电唱片内袋 50枚装',
    kind: 'cleaning',
    category: '清洁用品',
    price: 39.9,
    marketPrice: 49.9,
    maxBuy: 2,
    deliverWay: [pickup, mail],
  },
  {
    title: '皮带驱动入门唱机',
    kind: 'turntable',
    category: '唱机',
    price: 1280,
    marketPrice: 1580,
    deliverWay: [pickup],
    memberDiscountPercent: 5,
  },
  { title: '书架式蓝牙音箱', kind: 'speaker', category: '音箱', price: 899 },
  {
    title: '封闭式监听耳机',
    kind: 'headphones',
    category: '耳机',
    price: 459,
    deliverWay: [mail, sameCity],
    isTimely: Timeliness.atOnce,
  },
  { title: '动磁唱头替换唱针', kind: 'stylus', category: '唱针与唱垫', price: 320, deliverWay: [mail], stock: 0 },
  {
    title: '软木唱片垫',
    kind: 'mat',
    category: '唱针与唱垫',
    price: 58,
    deliverWay: [mail],
    isTimely: Timeliness.bySupplier,
    presaleDate: dateInDays(12),
  },
  {
    title: '可叠放松木唱片箱',
    kind: 'crate',
    category: '唱片箱',
    price: 129,
    deliverWay: [pickup, mail],
    isOnSale: false,
  },
  {
    title: '耳鸣缓释胶囊（处方药）',
    kind: 'medicine',
    category: '其他',
    price: 26.5,
    deliverWay: [mail],
    isOtc: OtcFlag.prescription,
  },
  {
    title: '听友积分兑换马克杯',
    kind: 'mug',
    category: '杯具',
    price: 5,
    marketPrice: 48,
    integral: 300,
    deliverWay: [pickup, mail],
  },
  { title: '100%纯棉唱片布', kind: 'cleaning', category: '清洁用品', price: 19.9, deliverWay: [mail] },
  { title: '唱臂配重块 #2（3.5g & 5g）', kind: 'stylus', category: '唱针与唱垫', price: 88, deliverWay: [mail] },
]

/** Returns all combinations of the options; the last option changes fastest. */
function combinations(lists: string[][]): string[][] {
  return lists.reduce<string[][]>((all, list) => all.flatMap((one) => list.map((value) => [...one, value])), [[]])
}

function skusOf(
  id: number,
  { price, marketPrice, stock = 24, specifications = '', soldOutValues }: NewGoods,
): Pick<Goods, 'specificationGroups' | 'skus'> {
  const specificationGroups = specifications
    .split('；')
    .filter(Boolean)
    .map((text, index) => {
      const [paramName = '', values = ''] = text.split('：')
      return { id: id * 10 + index, paramName, params: values.split('、') }
    })
  const skus = combinations(specificationGroups.map(({ params }) => params)).map<StockedSku>((values, index) => ({
    id: id * 10 + index,
    values,
    price: Math.round(price * 100),
    marketPrice: marketPrice && Math.round(marketPrice * 100),
    stock: values.join('、') === soldOutValues ? 0 : stock,
    reservedCount: 0,
  }))
  return { specificationGroups, skus }
}

/** Returns the product fields, without those used for its SKUs. */
function productFields({
  price: _price,
  marketPrice: _market,
  stock: _stock,
  specifications: _options,
  soldOutValues: _gone,
  ...fields
}: NewGoods) {
  return fields
}

const photos = (id: number) =>
  ['shelf', 'turntable'].map((kind) => `<p><img src="/pictures/photo/${kind}-${id}.svg"></p>`).join('')

const listedAt = (index: number) => timeText(timeInDays(-0.1 * (index + 1)))

export const accessories = (firstId: number, samples: Accessory[]): Row<Goods>[] =>
  samples.map(({ title, kind, category, ...sample }, index) => {
    const id = firstId + index
    const pic = `/pictures/goods/${kind}-${id}.svg`
    return createProduct(id, {
      title,
      pic,
      images: [pic, `/pictures/goods/${kind}-${id + 100}.svg`],
      detail: `<p>${title}，适合每天放唱片的人。</p>${photos(id)}`,
      listedAt: listedAt(index),
      categoryId: subcategoryId(category),
      supplierId: MERCHANDISE_SUPPLIER_ID,
      soldCount: 30 + index * 11,
      terms: { expressCompany: ShippingOption.ordinary, postMoney: 10 },
      ...productFields(sample),
      ...skusOf(id, sample),
    })
  })

/** Products of the shop's own suppliers, listed within the last few days. */
export function newGoods({ catalogue }: Samples): Row<Goods>[] {
  const versions = [...catalogue.records.values()].filter(({ pid }) => pid > 0)

  const copies = records.map(({ album, format, ...sample }, index) => {
    const id = index + 1
    const version = versions.find((it) => it.recordName === album && it.fieldMap.album_properties?.includes(format))!
    const { categoryId: category, photo } = formatOf(version)!
    return createProduct(id, {
      title: version.title,
      pic: version.pic,
      images: [version.pic, photo, `/pictures/disc/${version.id}.svg`],
      detail: `<p>${artistsOf(version)[0]?.starName}《${version.title}》，原厂全新，附完整封套与内页。</p>${photos(id)}`,
      listedAt: listedAt(index),
      categoryId: category,
      supplierId: RECORD_SUPPLIER_ID,
      recordLibraryId: version.id,
      soldCount: 12 + index * 7,
      terms: {
        ...describeCondition(0, 0),
        isPostage: sample.price > 200 ? 1 : 0,
        expressCompany: ShippingOption.express,
        postMoney: 12,
        isSellerFreight: 1,
        appraisalType: AppraisalType.both,
      },
      ...productFields(sample),
      ...skusOf(id, sample),
    })
  })
  return [...copies, ...accessories(51, others)]
}
