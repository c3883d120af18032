/** What users do with goods on their pages. */
import type { Answered } from '@/kit/answer'
import { callAloud } from '@/kit/http'
import { useTurning } from '@/kit/turning'
import type { Id } from '@/types/account'
import { OrderType } from '@/types/cart'
import { collect_save, small_shop_add } from '@/types/endpoints'
import { ShareInfoType } from '@/types/payment'
import type { ProductDetail } from '@/types/shop'

/** Marks the product as a favourite, or takes the mark back. */
export const useFavourite = (product: Answered<ProductDetail>) =>
  useTurning(
    product,
    ({ isCollect }) => Boolean(isCollect),
    async ({ id }, isCollect) => {
      const { ok } = await callAloud('POST', collect_save, { bindId: id, type: ShareInfoType.product })
      if (ok && product.data) product.data = { ...product.data, isCollect }
      return ok
    },
  )

/**
 * Puts a product into the user's small shop, or that of an activity: then `type` is the kind of its orders. Says whether it
 * has been done.
 */
export const joinSmallShop = async (productId: Id, type: OrderType = OrderType.ordinary) =>
  (await callAloud('POST', small_shop_add, { productId, type })).ok
