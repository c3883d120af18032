import type { World } from '../../world'
import { cartTypeOf } from '../products'

/** The sample user's cart items. */
const lines: [productId: number, quantity: number, skuIndex?: number, storeId?: number][] = [
  [59, 1],
  [57, 1],
  [53, 2],
  [51, 1, 3],
  [4, 1],
  [2, 1],
  [1, 1, 2],
  // Products of the points shop, which have a separate cart.
  [86, 1],
  [85, 1],
  [84, 2, 0, 2],
  [82, 1],
  [81, 1, 0, 2],
  [61, 1],
]

export function addSampleCart({ carts, products, stores }: World, userId: number) {
  for (const [productId, quantity, sku = 0, store = stores.platformDefault().id] of lines) {
    const goods = products.get(productId)
    carts.add({
      userId,
      productId,
      skuId: goods.skus[sku]!.id,
      quantity,
      merchantId: store,
      purchaseType: cartTypeOf(goods),
    })
  }
}
