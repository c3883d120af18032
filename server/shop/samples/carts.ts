import { PurchaseType } from '../../../src/types/cart'
import type { World } from '../../world'

/** What lies in the sample user's cart: products, how many of them, and which of their SKUs. */
const lines: [productId: number, quantity: number, sku?: number][] = [
  [59, 1],
  [57, 1],
  [53, 2],
  [51, 1, 3],
  [4, 1],
  [2, 1],
  [1, 1, 2],
  [61, 1],
]

export function addSampleCart({ carts, products, stores }: World, userId: number) {
  for (const [productId, quantity, sku = 0] of lines) {
    const { skus, integral } = products.get(productId)
    const purchaseType = integral ? PurchaseType.pointsCart : PurchaseType.cart
    carts.add({
      userId,
      productId,
      skuId: skus[sku]!.id,
      quantity,
      merchantId: stores.platformDefault().id,
      purchaseType,
    })
  }
}
