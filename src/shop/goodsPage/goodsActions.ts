import type { Resource } from '@/kit/resource'
import { call } from '@/kit/http'
import { useToggle } from '@/sending/toggle'
import type { Id } from '@/types/account'
import type { OrderType } from '@/types/cart'
import { collect_save, small_shop_add } from '@/types/endpoints'
import { ShareInfoType } from '@/types/payment'
import type { ProductDetail } from '@/types/shop'

export const useFavourite = (product: Resource<ProductDetail>) =>
  useToggle(product, {
    isOn: ({ isCollect }) => Boolean(isCollect),
    send: ({ id }) => call('POST', collect_save, { bindId: id, type: ShareInfoType.product }, { showLoading: true }),
    withToggled: (it, isCollect) => ({ ...it, isCollect }),
  })

/**
 * Adds a product or an activity to the user's small shop. Pages offer this only for goods that it doesn't contain yet.
 * `orderType` is the type of their orders.
 */
export const useAddToSmallShop = <Goods extends { id: Id; isJoinShop?: boolean }>(
  goods: Resource<Goods>,
  orderType: OrderType,
  onAdded: () => void,
) =>
  useToggle(goods, {
    isOn: ({ isJoinShop }) => Boolean(isJoinShop),
    send: ({ id }) => call('POST', small_shop_add, { productId: id, type: orderType }, { showLoading: true }),
    withToggled: (it, isJoinShop) => ({ ...it, isJoinShop }),
    onToggled: onAdded,
  })
