import {
  NO_SPECIFICATIONS,
  OfferState,
  type Product,
  type ProductDetail,
  type ProductToLibrary,
  type Sku,
  type Specification,
} from '../../src/types/shop'
import { soldOf } from '../activities/activities'
import type { Asked } from '../answer'
import { artistsOf } from '../catalogue/catalogue'
import type { Row } from '../table'
import { share } from '../wallet/commissions'
import { agreedPrice, memberPrice, priceFor, yuan } from './prices'
import { cartOf, COLLECTED_PRODUCT, type Goods, leftOf, type StockedSku, total } from './products'
import { categoryNames } from './categories'
import { supplierOf } from './suppliers'
import { inSmallShop } from './smallShops'

/** With a negotiated price, `marketPrice` is the regular price, which the app shows crossed out. */
function prices(asked: Asked, goods: Row<Goods>, sku: StockedSku) {
  const agreed = agreedPrice(asked, goods, sku)
  const before = agreed === undefined ? sku.marketPrice : sku.price
  return {
    salePrice: yuan(agreed ?? sku.price),
    actualPrice: yuan(priceFor(asked, goods, sku)),
    marketPrice: before && yuan(before),
  }
}

export const specifications = ({ values }: Pick<StockedSku, 'values'>): Specification[] =>
  values.map((value) => ({ value }))
export const specsText = (values: string[]) =>
  values.length > 0 ? JSON.stringify(specifications({ values })) : NO_SPECIFICATIONS

/** Catalogue version of a copy. Lists only need its names. */
function boundRecord({ world }: Asked, { recordLibraryId }: Goods, isWhole = false): Product['record'] {
  const version = world.catalogue.records.get(recordLibraryId ?? 0)
  if (!version) return undefined
  const { id, title, star, fieldMap } = version
  const { chineseName, englishName } = fieldMap
  const starId = JSON.stringify(artistsOf(version).map((artist) => artist.id))
  return { id, title, star, starId, fieldMap: isWhole ? fieldMap : { chineseName, englishName } }
}

/** Shipping date of presale products, as a timestamp and as display text. */
export const presale = ({ sentFrom }: Pick<Goods, 'sentFrom'>) =>
  sentFrom ? { estimatedDeliveryTime: `${sentFrom} 00:00:00`, estimatedDeliveryTimeStr: `${sentFrom}前发货` } : {}

/** The terms without the long descriptions of the grades. */
export const shortTerms = ({ terms }: Pick<Goods, 'terms'>) =>
  Object.fromEntries(Object.entries(terms).filter(([key]) => !key.includes('Content'))) as ProductToLibrary

/** Fields that products and cart lines have in common. */
export const traits = ({ terms, deliverWay, isOtc, isTimely, maxBuy, recordLibraryId }: Goods) => ({
  productToLibrary: shortTerms({ terms }),
  deliverWay: deliverWay && JSON.stringify(deliverWay),
  isOtc,
  isTimely,
  maxBuy,
  isPeriphery: recordLibraryId ? (1 as const) : (0 as const),
})

/** JSON text of the artists related to merchandise. */
export function relatedArtists(
  { world }: Pick<Asked, 'world'>,
  { starIds }: Pick<Goods, 'starIds'>,
): string | undefined {
  const related = starIds.map((wanted) => {
    const {
      id,
      starName,
      fieldMap: { artist_english_name, artist_chinese_name },
    } = world.catalogue.artist(wanted)
    return { id, starName, artist_english_name, artist_chinese_name }
  })
  return related.length > 0 ? JSON.stringify(related) : undefined
}

export function productRow(asked: Asked, goods: Row<Goods>): Product {
  const sku = goods.skus[0]!
  const all = goods.skus.map(({ price }) => price)
  return {
    id: goods.id,
    pic: goods.pic,
    title: goods.title,
    ...prices(asked, goods, sku),
    minSalePrice: yuan(Math.min(...all)),
    maxSalePrice: yuan(Math.max(...all)),
    membersPrice: goods.memberDiscount ? yuan(memberPrice(goods, sku)) : null,
    stock: total(goods.skus.map(({ stock }) => stock)),
    payQuantity: total(goods.skus.map(({ held }) => held)),
    sellStock: goods.sold,
    record: boundRecord(asked, goods),
    categoryNames: categoryNames(goods.categoryId),
    ...traits(goods),
    productToLibrary: { ...shortTerms(goods), star: relatedArtists(asked, goods) },
    ...presale(goods),
    isOfficial: goods.isOfficial ? 1 : 0,
    mode: goods.integral ? 2 : undefined,
    integral: goods.integral,
    brandName: goods.brandName,
    brief: goods.brief,
  }
}

export function productDetail(asked: Asked, goods: Row<Goods>): ProductDetail {
  const { world, user } = asked
  const { userId, ...supplier } = supplierOf(world.accounts, goods.supplierId)
  const sku = goods.skus[0]!
  const offer = user && world.offers.current(user.id, goods.id)
  return {
    ...productRow(asked, goods),
    record: boundRecord(asked, goods, true),
    productToLibrary: { ...goods.terms, star: relatedArtists(asked, goods) },
    images: goods.images,
    detail: goods.detail,
    state: goods.isOnSale ? 1 : 2,
    count: user ? total(world.carts.of(user.id, cartOf(goods)).map(({ quantity }) => quantity)) : 0,
    isCollect: world.marks.has(COLLECTED_PRODUCT, goods.id, user?.id),
    skuId: sku.id,
    propertiesList: specifications(sku),
    userId,
    supplierModel: supplier,
    negotiateState: offer?.state ?? (goods.terms.isBargaining ? OfferState.open : OfferState.closed),
    isBargain: offer?.state === OfferState.refused && offer.bidsLeft > 0,
    isMeCommission: 0,
    oneCommission: yuan(share('direct', goods, sku.price)),
    serviceShopRate: yuan(share('shop', goods, sku.price)),
    isJoinShop: world.marks.has(inSmallShop(), goods.id, user?.id),
  }
}

function propertiesOf({ groups }: Goods, { values }: StockedSku): string {
  return groups.length > 0
    ? JSON.stringify(groups.map(({ id }, index) => ({ id, value: values[index] })))
    : NO_SPECIFICATIONS
}

/** Response rows of the SKUs. With `actId`, those in the activity have its price and remaining stock. */
export function skuRows(asked: Asked, goods: Row<Goods>, actId?: number): Sku[] {
  const { activities, orders } = asked.world
  const sold = actId ? activities.all().filter((it) => it.actId === actId && it.productId === goods.id) : []
  return goods.skus.map((sku) => {
    const row = {
      skuId: sku.id,
      properties: propertiesOf(goods, sku),
      stock: leftOf(sku),
      ...prices(asked, goods, sku),
      skuPic: sku.pic ?? goods.pic,
    }
    const activity = sold.find(({ skuId }) => skuId === sku.id)
    if (!activity) return row
    const { id, price, quantity } = activity
    const stock = Math.max(0, Math.min(row.stock, quantity - soldOf(orders, activity)))
    return { ...row, apId: id, salePrice: yuan(price), stock }
  })
}
