import type { Answered } from '@/kit/answer'
import { usePage } from '@/kit/pages'
import { sharePage } from '@/kit/share'
import type { GoodsQuery } from '@/shop/goodsPage/useGoodsPage'
import { useShareSheet } from '@/shop/goodsPage/useShareSheet'
import { onShopShare } from '@/shop/shopShares'
import { ShareChannel, ShareInfoType } from '@/types/payment'
import type { ProductDetail } from '@/types/shop'
import { sized } from '@/utils/pictures'
import { sharer } from '@/utils/share'

/** How the user passes the product on: by the bar of the page, or by its share sheet, which also makes posters. */
export function useShare(product: Answered<ProductDetail>, query: GoodsQuery, opened: GoodsQuery) {
  const { page } = usePage()
  const sheet = useShareSheet('product/detail/detail', () => ({ id: query.id }))

  function card() {
    const { title = page.title, pic } = product.data ?? {}
    return { title, picture: pic && sized(pic, 'w375') }
  }
  onShopShare((channel) => ({
    ...card(),
    type: ShareInfoType.product,
    bindId: query.id ?? '',
    keys: { id: query.id },
    // The timeline is for everybody; only who came to a store by a link passes it on there.
    withoutStore: channel === ShareChannel.timeline && !opened.merchantId,
  }))

  /** What the sheet sends to a chat leads to the product as such: it names no store, and isn't recorded. */
  function appToShare() {
    const share = () => ({ ...card(), query: { id: query.id, isShare: true, ...sharer() } })
    sharePage({ route: page.route, share }, ShareChannel.chat)
  }

  return { ...sheet, appToShare }
}
