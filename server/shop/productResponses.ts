import {
  NO_SPECIFICATIONS,
  OfferState,
  type Product,
  type ProductDetail,
  type ConditionAndTerms,
  type Sku,
  type Specification,
} from '../../src/types/shop'
import { ShelfState } from '../../src/types/consignment'
import { orderedQuantity } from '../activities/activities'
import type { ApiRequest } from '../endpoints'
import { artistsOf } from '../catalogue/catalogue'
import type { Row } from '../table'
import { earningPerUnit } from '../wallet/commissions'
import { agreedPrice, memberPrice, priceFor, toYuan } from './prices'
import {
  cartTypeOf,
  COLLECTED_PRODUCT,
  type Goods,
  POINTS_SHOP,
  availableStock,
  type StockedSku,
  total,
} from './products'
import { categoryNames } from './categories'
import { supplierOf } from './suppliers'
import { smallShopMarkKind } from './smallShops'

/**
 * `actualPrice` includes the member discount, `salePrice` doesn't. A negotiated price replaces both; `marketPrice` is
 * then the regular price, which the app shows crossed out.
 */
function priceFields(request: ApiRequest, goods: Row<Goods>, sku: StockedSku) {
  const negotiatedPrice = agreedPrice(request, goods, sku)
  const crossedOutPrice = negotiatedPrice === undefined ? sku.marketPrice : sku.price
  return {
    salePrice: toYuan(negotiatedPrice ?? sku.price),
    actualPrice: toYuan(priceFor(request, goods, sku)),
    marketPrice: crossedOutPrice && toYuan(crossedOutPrice),
  }
}

export const specifications = ({ values }: Pick<StockedSku, 'values'>): Specification[] =>
  values.map((value) => ({ value }))
export const specificationsJson = (values: string[]) =>
  values.length > 0 ? JSON.stringify(specifications({ values })) : NO_SPECIFICATIONS

/** Catalogue version of a product; undefined for merchandise. Only the product's detail page needs all fields. */
function catalogueVersion(
  { world }: ApiRequest,
  { recordLibraryId }: Goods,
  { hasAllFields }: { hasAllFields: boolean },
): Product['record'] {
  const version = world.catalogue.records.get(recordLibraryId ?? 0)
  if (!version) return undefined
  const { id, title, star, fieldMap } = version
  const { chineseName, englishName } = fieldMap
  const starId = JSON.stringify(artistsOf(version).map((artist) => artist.id))
  return { id, title, star, starId, fieldMap: hasAllFields ? fieldMap : { chineseName, englishName } }
}

/** Shipping date of presale products, as a timestamp and as display text. */
export const presaleFields = ({ presaleDate }: Pick<Goods, 'presaleDate'>) =>
  presaleDate
    ? { estimatedDeliveryTime: `${presaleDate} 00:00:00`, estimatedDeliveryTimeStr: `${presaleDate}前发货` }
    : {}

/** The product's terms without the long descriptions of its grades. */
export const shortTerms = ({ terms }: Pick<Goods, 'terms'>) =>
  Object.fromEntries(Object.entries(terms).filter(([key]) => !key.includes('Content'))) as ConditionAndTerms

/** Fields that products and cart lines have in common. */
export const commonFields = ({ terms, deliverWay, isOtc, isTimely, maxBuy, recordLibraryId }: Goods) => ({
  productToLibrary: shortTerms({ terms }),
  deliverWay: deliverWay && JSON.stringify(deliverWay),
  isOtc,
  isTimely,
  maxBuy,
  // Despite its name ("merchandise"), 1 means a copy of a catalogue version.
  isPeriphery: recordLibraryId ? (1 as const) : (0 as const),
})

/** JSON text of the artists to whom merchandise is related; undefined if there are none. */
export function relatedArtists(
  { world }: Pick<ApiRequest, 'world'>,
  { starIds }: Pick<Goods, 'starIds'>,
): string | undefined {
  const artists = starIds.map((artistId) => {
    const {
      id,
      starName,
      fieldMap: { artist_english_name, artist_chinese_name },
    } = world.catalogue.getArtist(artistId)
    return { id, starName, artist_english_name, artist_chinese_name }
  })
  return artists.length > 0 ? JSON.stringify(artists) : undefined
}

export function toProductResponse(request: ApiRequest, goods: Row<Goods>): Product {
  const sku = goods.skus[0]!
  const skuPrices = goods.skus.map(({ price }) => price)
  return {
    id: goods.id,
    pic: goods.pic,
    title: goods.title,
    ...priceFields(request, goods, sku),
    minSalePrice: toYuan(Math.min(...skuPrices)),
    maxSalePrice: toYuan(Math.max(...skuPrices)),
    membersPrice: goods.memberDiscountPercent ? toYuan(memberPrice(goods, sku)) : null,
    stock: total(goods.skus.map(({ stock }) => stock)),
    payQuantity: total(goods.skus.map(({ reservedCount }) => reservedCount)),
    sellStock: goods.soldCount,
    record: catalogueVersion(request, goods, { hasAllFields: false }),
    categoryNames: categoryNames(goods.categoryId),
    ...commonFields(goods),
    productToLibrary: { ...shortTerms(goods), star: relatedArtists(request, goods) },
    ...presaleFields(goods),
    isOfficial: goods.isOfficial ? 1 : 0,
    mode: goods.integral ? POINTS_SHOP : undefined,
    integral: goods.integral,
    brandName: goods.brandName,
    brief: goods.brief,
  }
}

export function toProductDetailResponse(request: ApiRequest, goods: Row<Goods>): ProductDetail {
  const { world, user } = request
  const { userId, ...supplier } = supplierOf(world.accounts, goods.supplierId)
  const sku = goods.skus[0]!
  const offer = user && world.offers.findCurrent(user.id, goods.id)
  return {
    ...toProductResponse(request, goods),
    record: catalogueVersion(request, goods, { hasAllFields: true }),
    productToLibrary: { ...goods.terms, star: relatedArtists(request, goods) },
    images: goods.images,
    detail: goods.detail,
    state: goods.isOnSale ? ShelfState.onSale : ShelfState.notOnSale,
    count: user ? total(world.carts.of(user.id, cartTypeOf(goods)).map(({ quantity }) => quantity)) : 0,
    isCollect: world.marks.has(COLLECTED_PRODUCT, goods.id, user?.id),
    skuId: sku.id,
    propertiesList: specifications(sku),
    userId,
    supplierModel: supplier,
    negotiateState: offer?.state ?? (goods.terms.isBargaining ? OfferState.open : OfferState.closed),
    isBargain: offer?.state === OfferState.refused && offer.refusalsLeft > 0,
    isMeCommission: 0,
    oneCommission: toYuan(earningPerUnit('direct', goods, sku.price)),
    serviceShopRate: toYuan(earningPerUnit('shop', goods, sku.price)),
    isJoinShop: world.marks.has(smallShopMarkKind(), goods.id, user?.id),
  }
}

function propertiesOf({ specificationGroups }: Goods, { values }: StockedSku): string {
  return specificationGroups.length > 0
    ? JSON.stringify(specificationGroups.map(({ id }, index) => ({ id, value: values[index] })))
    : NO_SPECIFICATIONS
}

/** SKUs that are part of the promotion `actId` have its price and remaining stock. */
export function toSkuResponses(request: ApiRequest, goods: Row<Goods>, actId?: number): Sku[] {
  const { activities, orders } = request.world
  const activitiesOfProduct = actId
    ? activities.all().filter((it) => it.actId === actId && it.productId === goods.id)
    : []
  return goods.skus.map((sku) => {
    const skuResponse = {
      skuId: sku.id,
      properties: propertiesOf(goods, sku),
      stock: availableStock(sku),
      ...priceFields(request, goods, sku),
      skuPic: sku.pic ?? goods.pic,
    }
    const activity = activitiesOfProduct.find(({ skuId }) => skuId === sku.id)
    if (!activity) return skuResponse
    const { id, price, quantity } = activity
    const stock = Math.max(0, Math.min(skuResponse.stock, quantity - orderedQuantity(orders, activity)))
    return { ...skuResponse, apId: id, salePrice: toYuan(price), stock }
  })
}
