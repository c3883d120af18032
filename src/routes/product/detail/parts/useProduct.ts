import { computed, watch } from 'vue'
import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import { usePage } from '@/kit/pages'
import { useGoodsPage, type GoodsQuery } from '@/shop/goodsPage/useGoodsPage'
import { useProductDetail } from '@/shop/goodsPage/useProductDetail'
import { ownSmallShop } from '@/shop/goodsPage/useStore'
import { coupons_of_product, user_sellerMsg } from '@/types/endpoints'
import { ShareChannel, ShareInfoType } from '@/types/payment'
import { OtcFlag } from '@/types/shop'
import { scaledPictureUrl } from '@/utils/pictures'
import { sharerQuery } from '@/utils/share'

export function useProduct(linkQuery: GoodsQuery) {
  const { page } = usePage()
  // `shopId` is the user's own small shop, not the one in the link.
  const product = useProductDetail(() => ({ id: query.id, merchantId: query.merchantId, shopId: ownSmallShop()?.id }))
  const seller = useResource(() => call('GET', user_sellerMsg, { userId: product.data?.userId }))
  const coupons = useResource(() => call('GET', coupons_of_product, { page: 1, limit: 3, productId: query.id }), [])
  function cardContent() {
    const { title = page.title, pic } = product.data ?? {}
    return { title, picture: pic && scaledPictureUrl(pic, 'w375') }
  }
  const { query, loadPage, ...goodsPage } = useGoodsPage(linkQuery, {
    route: 'product/detail/detail',
    subject: ({ id = '' }) => ({ type: ShareInfoType.product, bindId: id, pageQuery: { id } }),
    // Links in timeline cards contain a store only if the page was opened with one.
    card: (channel) => ({ ...cardContent(), omitsStore: channel === ShareChannel.timeline && !linkQuery.merchantId }),
    referrer: { acceptsTimeline: true },
    load: async () => {
      if ((await product.load()) && product.data?.userId) void seller.load()
    },
  })

  const failureReason = computed(() => goodsPage.failureReason.value ?? product.failureReason)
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
    failureReason,
    /** Card for the share sheet. Its link contains no store, and the share isn't recorded on the server. */
    chatCard: () => ({ ...cardContent(), query: { id: query.id, isShare: true, ...sharerQuery() } }),
    load: async (keepsStore: boolean) => void ((await loadPage(keepsStore)) && coupons.load()),
  }
}
