/** What users do with goods on their pages. */
import type { Answered } from '@/kit/answer'
import { call } from '@/kit/http'
import { useTurning } from '@/sending/turning'
import type { Id } from '@/types/account'
import type { OrderType } from '@/types/cart'
import { collect_save, small_shop_add } from '@/types/endpoints'
import { ShareInfoType } from '@/types/payment'
import type { ProductDetail } from '@/types/shop'

/** Marks the product as a favourite, or takes the mark back. */
export const useFavourite = (product: Answered<ProductDetail>) =>
  useTurning(product, {
    isOn: ({ isCollect }) => Boolean(isCollect),
    send: ({ id }) => call('POST', collect_save, { bindId: id, type: ShareInfoType.product }, true),
    turned: (it, isCollect) => ({ ...it, isCollect }),
  })

/** Puts goods into the user's small shop, or an activity: then `type` is the kind of its orders. */
export const useJoining = <Goods extends { id: Id; isJoinShop?: boolean }>(
  goods: Answered<Goods>,
  type: OrderType,
  joined: () => void,
) =>
  useTurning(goods, {
    isOn: ({ isJoinShop }) => Boolean(isJoinShop),
    send: ({ id }) => call('POST', small_shop_add, { productId: id, type }, true),
    turned: (it, isJoinShop) => ({ ...it, isJoinShop }),
    done: joined,
  })
