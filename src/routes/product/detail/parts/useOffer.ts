import { reactive, shallowRef } from 'vue'
import type { Resource } from '@/kit/resource'
import { showAlert } from '@/kit/dialogs'
import { msg } from '@/kit/toasts'
import { signedInUserId } from '@/kit/signIn'
import type { OfferSubject } from '@/types/offers'
import { OfferState, type ProductDetail } from '@/types/shop'
import { offerObstacle, OFFER_PENDING } from './buying'

export function useOffer(product: Resource<ProductDetail>) {
  /** Set while the offer sheet is open. */
  const bargainItem = shallowRef<OfferSubject>()

  function openSheet(detail: ProductDetail) {
    const obstacle = offerObstacle(detail, signedInUserId())
    if (obstacle === OFFER_PENDING) void showAlert(obstacle, '我知道了')
    else if (obstacle) msg(obstacle)
    else bargainItem.value = detail
  }

  function closeSheet({ negotiateState }: OfferSubject) {
    bargainItem.value = undefined
    if (product.data && negotiateState === OfferState.pending) product.data = { ...product.data, negotiateState }
  }

  return reactive({ bargainItem, openSheet, closeSheet })
}
