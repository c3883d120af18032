import { PurchaseType } from '../../src/types/cart'
import type { DeliveryMode, ProductToLibrary, SkuParam } from '../../src/types/shop'
import { Refusal } from '../refusal'
import { Table } from '../table'

/** One way in which a product can be bought. Amounts are in cents. */
export interface StockedSku {
  id: number
  /** A value for each specification group, in their order. */
  values: string[]
  price: number
  marketPrice?: number
  pic?: string
  stock: number
  /** What open orders have taken of the stock; it leaves the house with the parcel. */
  held: number
}

/** A product as the shop keeps it: a copy of a version, or other goods. */
export interface Goods {
  title: string
  pic: string
  images: string[]
  /** HTML. */
  detail: string
  listedAt: string
  isOnSale: boolean
  categoryId: number
  /** Further categories that hold it. */
  alsoIn?: number[]
  supplierId: number
  recordLibraryId?: number
  /** Related artists, on goods without a version. */
  starIds: number[]
  groups: SkuParam[]
  /** The first is what lists show. */
  skus: StockedSku[]
  sold: number
  /** How many percent members pay less. */
  memberDiscount?: number
  brandName?: string
  /** A line about it. */
  brief?: string
  /** Points for each, on goods of the points shop. */
  integral?: number
  deliverWay?: DeliveryMode[]
  isOtc?: number
  isTimely?: number
  isOfficial?: boolean
  maxBuy?: number
  /** When it will be sent, on presale goods. */
  sentFrom?: string
  terms: ProductToLibrary
}

/** The kind of mark of favourite products. */
export const COLLECTED_PRODUCT = 'collected product'

export const leftOf = ({ stock, held }: StockedSku) => stock - held
export const total = (numbers: number[]) => numbers.reduce((sum, it) => sum + it, 0)

export class Products extends Table<Goods> {
  constructor(from?: Products) {
    super('该商品不存在或已下架', from)
  }

  sku(product: number, sku: number): StockedSku {
    const found = this.get(product).skus.find(({ id }) => id === sku)
    if (!found) throw new Refusal('所选规格不存在，请重新选择')
    return found
  }

  /** An order takes its goods; a cancelled one gives them back with a number below 0. */
  hold(product: number, sku: number, quantity: number) {
    this.change(product, sku, (it) => ({ ...it, held: it.held + quantity }))
  }
  ship(product: number, sku: number, quantity: number) {
    this.change(product, sku, (it) => ({ ...it, held: it.held - quantity, stock: it.stock - quantity }))
    const goods = this.get(product)
    this.put(product, { ...goods, sold: goods.sold + quantity })
  }
  /** Goods that were sent back are for sale again. */
  takeBack(product: number, sku: number, quantity: number) {
    this.change(product, sku, (it) => ({ ...it, stock: it.stock + quantity }))
  }
  private change(product: number, sku: number, by: (it: StockedSku) => StockedSku) {
    const goods = this.get(product)
    this.put(product, { ...goods, skus: goods.skus.map((it) => (it.id === sku ? by(it) : it)) })
  }
}

/** Goods for points have a cart of their own. */
export const cartOf = ({ integral }: Pick<Goods, 'integral'>) =>
  integral ? PurchaseType.pointsCart : PurchaseType.cart

/** The most that one purchase may hold; nothing where there is no limit. */
export const purchaseLimit = ({ isOfficial, maxBuy }: Goods) => (isOfficial ? 1 : maxBuy)

/** Refuses what can't be bought, in these numbers or at all. */
export function checkPurchase(goods: Goods, sku: StockedSku, quantity: number, most = purchaseLimit(goods)) {
  const { title, isOnSale } = goods
  const left = leftOf(sku)
  if (!isOnSale) throw new Refusal(`${title}已下架`)
  if (left < 1) throw new Refusal(`${title}已售罄`)
  if (!Number.isInteger(quantity) || quantity < 1) throw new Refusal('购买数量至少为1件')
  if (most && quantity > most) throw new Refusal(`${title}每次限购${most}件`)
  if (quantity > left) throw new Refusal(`${title}库存不足，最多可购买${left}件`)
}
