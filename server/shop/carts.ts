import type { Id } from '../../src/types/account'
import { type Row, Table } from '../table'

/** A line in a cart, or in a purchase that bypasses the cart. */
export interface PurchaseLine {
  userId: number
  productId: number
  skuId: number
  quantity: number
  merchantId: Id
  shopId?: Id
  activityId?: number
  /** Id of the bargain or team through which the user buys. */
  aprId?: number
  /** One of `CartType`. */
  purchaseType: number
  /** Whether the purchase bypasses the cart; the line is then not shown or counted there. */
  isDirect?: boolean
}

/** Stores the lines of all carts and immediate purchases. Placing an order removes its lines. */
export class Carts extends Table<PurchaseLine> {
  constructor() {
    super('商品已下单或已从购物车移除，请重新选择')
  }

  /** The lines in one of the user's carts, newest first. */
  of = (userId: number, type = 1) =>
    this.all()
      .filter((it) => it.userId === userId && it.purchaseType === type && !it.isDirect)
      .reverse()

  /** Finds lines by their ids, joined by ",". Leaves out ids that don't exist or belong to other users. */
  findLines(userId: number, ids: string): Row<PurchaseLine>[] {
    const lines = [...new Set(ids.split(','))].map((id) => this.find(Number(id)))
    return lines.filter((it) => it !== undefined).filter((it) => it.userId === userId)
  }
}
