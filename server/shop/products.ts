import { CartType } from '../../src/types/cart'
import type { DeliveryMode, ConditionAndTerms, SkuParam } from '../../src/types/shop'
import { ApiError } from '../apiError'
import { Table } from '../table'

/** A SKU with its stock. Amounts are in cents. */
export interface StockedSku {
  id: number
  /** One value for each of the product's `specificationGroups`, in the same order. */
  values: string[]
  price: number
  marketPrice?: number
  pic?: string
  stock: number
  /** Number of units reserved by open orders. They are included in `stock` until they are shipped. */
  reservedCount: number
}

/** A product of the shop: a copy of a catalogue version, or merchandise. */
export interface Goods {
  title: string
  pic: string
  images: string[]
  /** HTML. */
  detail: string
  /** When the product was put on sale, such as "2026-03-09 20:00:00". */
  listedAt: string
  isOnSale: boolean
  categoryId: number
  extraCategoryIds?: number[]
  supplierId: number
  /** Id of the catalogue version; absent for merchandise. */
  recordLibraryId?: number
  /** Ids of the artists to whom merchandise is related. */
  starIds: number[]
  specificationGroups: SkuParam[]
  /** Lists show the price of the first SKU. */
  skus: StockedSku[]
  soldCount: number
  memberDiscountPercent?: number
  brandName?: string
  /** One-line description. */
  brief?: string
  /** Price in points, for products of the points shop. */
  integral?: number
  deliverWay?: DeliveryMode[]
  isOtc?: number
  isTimely?: number
  isOfficial?: boolean
  maxBuy?: number
  /** Shipping date of presale products, for example 2026-03-09. */
  presaleDate?: string
  terms: ConditionAndTerms
}

/** Value of `mode`, in requests and responses, for products that are sold for points. */
export const POINTS_SHOP = 2

/** Kind of the marks by which `world.marks` stores the users' favourite products. */
export const COLLECTED_PRODUCT = 'collected product'

export const availableStock = ({ stock, reservedCount }: StockedSku) => stock - reservedCount
export const total = (numbers: number[]) => numbers.reduce((sum, it) => sum + it, 0)

export class Products extends Table<Goods> {
  constructor(from?: Products) {
    super('该商品不存在或已下架', from)
  }

  getSku(productId: number, skuId: number): StockedSku {
    const stockedSku = this.get(productId).skus.find(({ id }) => id === skuId)
    if (!stockedSku) throw new ApiError('所选规格不存在，请重新选择')
    return stockedSku
  }

  /** Reserves stock for an order. A negative quantity releases reserved stock. */
  reserve(productId: number, skuId: number, quantity: number) {
    this.changeSku(productId, skuId, (it) => ({ ...it, reservedCount: it.reservedCount + quantity }))
  }
  ship(productId: number, skuId: number, quantity: number) {
    this.changeSku(productId, skuId, (it) => ({
      ...it,
      reservedCount: it.reservedCount - quantity,
      stock: it.stock - quantity,
    }))
    const goods = this.get(productId)
    this.put(productId, { ...goods, soldCount: goods.soldCount + quantity })
  }
  restock(productId: number, skuId: number, quantity: number) {
    this.changeSku(productId, skuId, (it) => ({ ...it, stock: it.stock + quantity }))
  }
  private changeSku(productId: number, skuId: number, update: (sku: StockedSku) => StockedSku) {
    const goods = this.get(productId)
    this.put(productId, { ...goods, skus: goods.skus.map((it) => (it.id === skuId ? update(it) : it)) })
  }
}

/** Products of the points shop have a separate cart. */
export const cartTypeOf = ({ integral }: Pick<Goods, 'integral'>) => (integral ? CartType.pointsShop : CartType.shop)

/** Maximum quantity per purchase; undefined means no limit. */
export const purchaseLimit = ({ isOfficial, maxBuy }: Goods) => (isOfficial ? 1 : maxBuy)

/** Throws if the product can't be bought in this quantity. A `maxQuantity` of 0 means no limit. */
export function checkPurchase(goods: Goods, sku: StockedSku, quantity: number, maxQuantity = purchaseLimit(goods)) {
  const { title, isOnSale } = goods
  const available = availableStock(sku)
  if (!isOnSale) throw new ApiError(`${title}已下架`)
  if (available < 1) throw new ApiError(`${title}已售罄`)
  if (!Number.isInteger(quantity) || quantity < 1) throw new ApiError('购买数量至少为1件')
  if (maxQuantity && quantity > maxQuantity) throw new ApiError(`${title}每次限购${maxQuantity}件`)
  if (quantity > available) throw new ApiError(`${title}库存不足，最多可购买${available}件`)
}
