import type { Id } from '../../src/types/account'
import { CartType } from '../../src/types/cart'
import { type Row, Table } from '../table'

/** A line in a cart, or in a purchase that bypasses the cart. */
export interface PurchaseLine {
  userId: number
  productId: number
  skuId: number
  quantity: number
  merchantId: Id
  /** Id of the small shop through which the user buys. */
  shopId?: Id
  activityId?: number
  /** Id of the bargain or team through which the user buys. */
  aprId?: number
  /** One of `CartType`. */
  purchaseType: number
  /** The purchase bypasses the cart, which neither shows nor counts the line. */
  isDirect?: boolean
}

/** Stores the lines of all carts and of purchases that bypass them. Placing an order removes its lines. */
export class Carts extends Table<PurchaseLine> {
  constructor() {
    super('商品已下单或已从购物车移除，请重新选择')
  }

  /** The lines in the user's cart, newest first. `type` selects the cart of the shop or of the points shop. */
  of = (userId: number, type: number = CartType.shop) =>
    this.all()
      .filter((it) => it.userId === userId && it.purchaseType === type && !it.isDirect)
      .reverse()

  /** Finds lines by their ids, joined by ",". Leaves out ids that don't exist or belong to other users. */
  findLines(userId: number, ids: string): Row<PurchaseLine>[] {
    const lines = [...new Set(ids.split(','))].map((id) => this.find(Number(id)))
    return lines.filter((it) => it !== undefined).filter((it) => it.userId === userId)
  }
}
