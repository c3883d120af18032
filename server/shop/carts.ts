import type { Id } from '../../src/types/account'
import { type Row, Table } from '../table'

/** Goods that somebody is about to buy. */
export interface PurchaseLine {
  userId: number
  productId: number
  skuId: number
  quantity: number
  merchantId: Id
  shopId?: Id
  /** The activity's product that was chosen, and the team or the bargain in which it is bought. */
  activityId?: number
  aprId?: number
  /** See PurchaseType. */
  purchaseType: number
  /** Bought at once: neither the cart nor its count shows it. */
  isDirect?: boolean
}

/** The lines of all carts, and those on their way to an order, which uses them up. */
export class Carts extends Table<PurchaseLine> {
  constructor() {
    super('商品已下单或已从购物车移除，请重新选择')
  }

  /** The latest first. */
  of = (user: number, type = 1) =>
    this.all()
      .filter((it) => it.userId === user && it.purchaseType === type && !it.isDirect)
      .reverse()

  /** Somebody's lines by their ids, joined by ",". */
  wanted(user: number, ids: string): Row<PurchaseLine>[] {
    const own = [...new Set(ids.split(','))].map((id) => this.find(Number(id)))
    return own.filter((it) => it !== undefined).filter(({ userId }) => userId === user)
  }
}
