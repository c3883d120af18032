import { computed, watch } from 'vue'
import { useAnswer } from '@/kit/answer'
import { call } from '@/kit/http'
import { usePage } from '@/kit/pages'
import { useGoodsPage, type GoodsQuery } from '@/shop/goodsPage/useGoodsPage'
import { useShownProduct } from '@/shop/goodsPage/useShownProduct'
import { ownShop } from '@/shop/goodsPage/useStore'
import { coupons_of_product, user_sellerMsg } from '@/types/endpoints'
import { ShareChannel, ShareInfoType } from '@/types/payment'
import { OtcFlag } from '@/types/shop'
import { sized } from '@/utils/pictures'
import { sharer } from '@/utils/share'

/** A product as the current store sells it, with what else its page tells the user. */
export function useProduct(opened: GoodsQuery) {
  const { page } = usePage()
  const product = useShownProduct(() => ({ id: query.id, merchantId: query.merchantId, shopId: ownShop()?.id }))
  const seller = useAnswer(() => call('GET', user_sellerMsg, { userId: product.data?.userId }))
  const coupons = useAnswer(() => call('GET', coupons_of_product, { page: 1, limit: 3, productId: query.id }), [])
  function card() {
    const { title = page.title, pic } = product.data ?? {}
    return { title, picture: pic && sized(pic, 'w375') }
  }
  const { query, isLost, show, ...goodsPage } = useGoodsPage(opened, {
    route: 'product/detail/detail',
    subject: ({ id = '' }) => ({ type: ShareInfoType.product, bindId: id, keys: { id } }),
    // The timeline is for everybody; only who came to a store by a link passes it on there.
    card: (channel) => ({ ...card(), withoutStore: channel === ShareChannel.timeline && !opened.merchantId }),
    referrer: { timeline: true },
    load: async () => {
      if ((await product.load()) && product.data?.userId) void seller.load()
    },
  })

  const waiting = computed(() => {
    if (product.data) return undefined
    return isLost.value || goodsPage.isMissing.value || product.waiting === 'failed' ? 'failed' : 'loading'
  })
  watch(
    () => product.data?.isOtc === OtcFlag.overseas,
    (isOverseas) => isOverseas && (page.title = '海外购'),
  )

  return {
    ...goodsPage,
    query,
    product,
    seller,
    coupons,
    waiting,
    /** What the share sheet sends to a chat leads to the product as such: it names no store, and isn't recorded. */
    chatCard: () => ({ ...card(), query: { id: query.id, isShare: true, ...sharer() } }),
    show: async (keepsStore: boolean) => void ((await show(keepsStore)) && coupons.load()),
  }
}
