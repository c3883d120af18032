/** What users do with goods on their pages. Each says whether it has been done. */
import { callAloud } from '@/kit/http'
import type { Id } from '@/types/account'
import { OrderType } from '@/types/cart'
import { collect_save, small_shop_add } from '@/types/endpoints'
import { ShareInfoType } from '@/types/payment'

/** Marks a product, or takes the mark back. */
export const toggleMark = async (bindId: Id) =>
  (await callAloud('POST', collect_save, { bindId, type: ShareInfoType.product })).ok

/** Puts a product into the user's small shop, or that of an activity: then `type` is the kind of its orders. */
export const joinSmallShop = async (productId: Id, type: OrderType = OrderType.ordinary) =>
  (await callAloud('POST', small_shop_add, { productId, type })).ok
