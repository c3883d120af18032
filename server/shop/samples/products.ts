import { DeliveryMode, ShippingOption } from '../../../src/types/shop'
import { Dice } from '../../dice'
import type { Row } from '../../table'
import { timeInDays, dateInDays, timeText } from '../../time'
import type { People } from '../../users/samples/people'
import type { Samples } from '../../world'
import { COLLECTED_PRODUCT, type Goods, Products } from '../products'
import { subcategoryId } from '../categories'
import { formatOf, createProduct } from './goods'
import { describeCondition } from '../grades'
import { newGoods } from './newGoods'
import { pointsGoods } from './pointsGoods'

const { pickup, mail } = DeliveryMode

/** Number of users who sell copies. */
const SELLER_COUNT = 6

/**
 * Id of a product without a picture. It is far down in its seller's shop, so that the first products don't look broken.
 */
const ID_WITHOUT_PICTURE = 44022

const wholeYuan = (yuan: number) => Math.round(yuan) * 100

/** Descriptions of copies by wear, best first. */
const remarks = ['全新未拆。', '只试听过一两次。', '平时在听，保存得很仔细。', '有年头的一张，声音仍然饱满。']

/** Copies of some versions sold by users, priced close to previous sales. */
function copies({ catalogue, versionSales }: Samples, sellers: number[]): Row<Goods>[] {
  return [...catalogue.records.values()].flatMap((version) => {
    const { id, pid, title, pic, fieldMap } = version
    const format = formatOf(version)
    const dice = new Dice(`shop ${id}`)
    if (pid === 0 || !format || fieldMap.Issue_date! > dateInDays(0) || dice.withProbability(40)) return []
    const usualPrice = versionSales.priceRange(id).middleMoney ?? 180
    return Array.from({ length: dice.integer(1, 5) }, (_, index) => {
      const wear = dice.integer(0, 3)
      const photo = dice.withProbability(10)
        ? `/pictures/disc/${id}.svg`
        : dice.withProbability(50)
          ? pic
          : format.photo
      const cover = id * 10 + index === ID_WITHOUT_PICTURE ? '' : photo
      return createProduct(
        id * 10 + index,
        {
          title,
          pic: cover,
          images: [cover, pic, `/pictures/disc/${id}.svg`].filter((it, at, all) => it && all.indexOf(it) === at),
          detail: `<p>${remarks[wear]}发货前会再次检查盘面与封套。</p>`,
          listedAt: timeText(timeInDays(-3 - dice.next() * 200)),
          categoryId: format.categoryId,
          supplierId: dice.pick(sellers),
          recordLibraryId: id,
          soldCount: dice.integer(0, 40),
          deliverWay: [mail],
          isTimely: 2,
          terms: {
            ...describeCondition(wear, Math.min(4, wear + dice.integer(0, 1))),
            expressCompany: ShippingOption.ordinary,
            postMoney: dice.pick([8, 10, 12]),
            isSellerFreight: 1,
            appraisalType: 3,
            isBargaining: dice.withProbability(60) ? 1 : 0,
          },
        },
        { price: wholeYuan(usualPrice * (1.2 - wear * 0.12)), stock: dice.withProbability(8) ? 0 : dice.integer(1, 3) },
      )
    })
  })
}

const merchandise = [
  { kind: 'shirt', name: '巡演纪念T恤', price: 168, category: 'T恤' },
  { kind: 'tote', name: '帆布袋', price: 79, category: '帆布袋' },
  { kind: 'poster', name: '签名海报', price: 128, category: '海报' },
  { kind: 'mug', name: '马克杯', price: 88, category: '杯具' },
]

function artistGoods({ catalogue }: Samples): Row<Goods>[] {
  return [...catalogue.artists.values()].flatMap(({ id, starName }) => {
    const dice = new Dice(`goods ${id}`)
    return dice
      .pickMany(merchandise, dice.integer(0, merchandise.length))
      .map(({ kind, name, price, category }, index) =>
        createProduct(
          1_000_000 + id * 10 + index,
          {
            title: `${starName} ${name}`,
            pic: `/pictures/goods/${kind}-${id}.svg`,
            detail: `<p>${starName}的官方周边，由乐队成员参与设计。</p>`,
            listedAt: timeText(timeInDays(-2 - dice.next() * 300)),
            categoryId: subcategoryId(category),
            starIds: [id],
            soldCount: dice.integer(0, 300),
            deliverWay: [pickup, mail],
          },
          {
            price: price * 100,
            marketPrice: dice.withProbability(50) ? price * 125 : undefined,
            stock: dice.integer(5, 60),
          },
        ),
      )
  })
}

/** Merchandise of the best-known seller. The last product is sold out. */
const sellerMerchandise = [
  { kind: 'crate', title: '旧物改造唱片箱', category: '唱片箱', price: 180 },
  { kind: 'mat', title: '手工羊毛唱片垫', category: '唱针与唱垫', price: 96 },
  { kind: 'turntable', title: '八十年代直驱唱机，已保养', category: '唱机', price: 2680 },
  { kind: 'tote', title: '地下室十九周年帆布袋', category: '帆布袋', price: 59, stock: 0 },
]
const merchandiseOf = (seller: number): Row<Goods>[] =>
  sellerMerchandise.map(({ kind, title, category, price, stock = 2 }, index) => {
    const id = 900_001 + index
    const fields = {
      title,
      pic: `/pictures/goods/${kind}-${id}.svg`,
      detail: `<p>${title}，只此几件。</p>`,
      listedAt: timeText(timeInDays(-220 - index)),
      categoryId: subcategoryId(category),
      supplierId: seller,
      soldCount: index * 3,
      deliverWay: [mail],
    }
    return createProduct(id, fields, { price: price * 100, stock })
  })

/** Favourites of the sample user: more than two pages. */
const favourites = [
  1010, 1020, 1040, 1050, 1070, 2010, 2030, 3010, 3030, 3060, 4010, 4040, 5020, 6010, 7020, 8010, 9010, 11010, 12010, 2,
  6, 51, 54, 58, 3,
]

export function sampleProducts(samples: Samples, { writerIds, sampleUserId }: People): Products {
  const products = new Products()
  for (const { id, ...fields } of [
    ...newGoods(samples),
    ...pointsGoods,
    ...copies(samples, writerIds.slice(0, SELLER_COUNT)),
    ...artistGoods(samples),
    ...merchandiseOf(writerIds[0]!),
  ]) {
    products.put(id, fields)
  }
  for (const id of favourites) samples.marks.add(COLLECTED_PRODUCT, id, sampleUserId)
  return products
}
