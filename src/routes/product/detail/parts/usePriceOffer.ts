import { reactive, shallowRef } from 'vue'
import type { Resource } from '@/kit/resource'
import { showAlert } from '@/kit/dialogs'
import { msg } from '@/kit/toasts'
import { signedInUserId } from '@/kit/signIn'
import type { OfferSubject } from '@/types/offers'
import { OfferState, type ProductDetail } from '@/types/shop'
import { offerObstacle, OFFER_PENDING_MESSAGE } from './buying'

/** Lets the user make a price offer, or shows why they can't. */
export function usePriceOffer(product: Resource<ProductDetail>) {
  /** Product for which the user is making an offer; set while the offer sheet is open. */
  const bargainItem = shallowRef<OfferSubject>()

  function openSheet(detail: ProductDetail) {
    const obstacle = offerObstacle(detail, signedInUserId())
    if (obstacle === OFFER_PENDING_MESSAGE) void showAlert(obstacle, '我知道了')
    else if (obstacle) msg(obstacle)
    else bargainItem.value = detail
  }

  /** The offer sheet passes the state of the user's offer when it closes. */
  function closeSheet({ negotiateState }: OfferSubject) {
    bargainItem.value = undefined
    if (product.data && negotiateState === OfferState.pending) product.data = { ...product.data, negotiateState }
  }

  return reactive({ bargainItem, openSheet, closeSheet })
}
