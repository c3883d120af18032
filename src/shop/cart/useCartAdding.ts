import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import { signedInUserId } from '@/kit/signIn'
import { ensureLoaded, sendForm, type FormOutcome } from '@/sending/sendForm'
import { sendExclusively } from '@/sending/sendOnce'
import type { Code, Id } from '@/types/account'
import { type Purchase, CartType } from '@/types/cart'
import { purchase_add, purchase_list } from '@/types/endpoints'

interface CartTarget {
  /** Goods of the points shop have a separate cart. */
  isPoints: boolean
  merchantId?: Id
}

/**
 * Adds goods to the cart. If the response is dropped, the quantity in the cart shows whether the request arrived, so
 * that a retry never adds them twice.
 */
export function useCartAdding(getTarget: () => CartTarget) {
  const cart = useResource(() => {
    const { isPoints, merchantId } = getTarget()
    return call('GET', purchase_list, { purchaseType: isPoints ? CartType.pointsShop : CartType.shop, merchantId })
  }, [])
  const quantityOf = (skuId?: Code) =>
    (cart.data ?? []).reduce((sum, it) => sum + (String(it.skuId) === String(skuId) ? it.quantity : 0), 0)
  if (signedInUserId()) void cart.load()

  async function addPurchase(purchase: Purchase): Promise<FormOutcome<unknown>> {
    const failure = await ensureLoaded(cart)
    if (failure) return failure
    const previousQuantity = quantityOf(purchase.skuId)
    const findOnServer = async () =>
      (await cart.load()) ? quantityOf(purchase.skuId) >= previousQuantity + purchase.quantity : undefined
    return sendForm(purchase_add, purchase, { key: String(purchase.skuId), findOnServer })
  }

  // One request at a time for each SKU: the quantity in the cart wouldn't show which of two has arrived.
  return (purchase: Purchase) => sendExclusively([purchase_add, purchase.skuId].join(), () => addPurchase(purchase))
}
