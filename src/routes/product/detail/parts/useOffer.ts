import { reactive, shallowRef } from 'vue'
import type { Answered } from '@/kit/answer'
import { inform } from '@/kit/dialogs'
import { msg } from '@/kit/notices'
import { viewerId } from '@/kit/signIn'
import type { BargainItem } from '@/types/offers'
import { OfferState, type ProductDetail } from '@/types/shop'
import { offerObstacle, UNDER_WAY } from './buying'

export function useOffer(product: Answered<ProductDetail>) {
  /** Set while the offer sheet is open. */
  const bargainItem = shallowRef<BargainItem>()

  function bargain(offered: ProductDetail) {
    const why = offerObstacle(offered, viewerId())
    if (why === UNDER_WAY) void inform(why, '我知道了')
    else if (why) msg(why)
    else bargainItem.value = offered
  }

  function hide({ negotiateState }: BargainItem) {
    bargainItem.value = undefined
    if (product.data && negotiateState === OfferState.pending) product.data = { ...product.data, negotiateState }
  }

  return reactive({ bargainItem, bargain, hide })
}
