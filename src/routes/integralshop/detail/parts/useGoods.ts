import { ref, watch } from 'vue'
import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import { NETWORK_ERROR, msg } from '@/kit/toasts'
import { usePage } from '@/kit/pages'
import { signedInUserId } from '@/kit/signIn'
import { getStorage } from '@/kit/storage'
import { useProductDetail } from '@/shop/goodsPage/useProductDetail'
import { onShopShare, recordVisit, type ShareSubject } from '@/shop/shopShares'
import { address_default, merchant_detail } from '@/types/endpoints'
import { ShareChannel, ShareInfoType } from '@/types/payment'
import { OtcFlag, type Merchant } from '@/types/shop'
import { ensureConfig, isFlagOn } from '@/utils/config'
import { isStore, setCurrentStore } from '@/utils/merchant'
import { useLinkQuery } from '@/utils/linkQuery'
import { fetchProgramCode } from '@/utils/programCodes'
import { fetchCurrentAddress } from '@/utils/qqmap'
import type { SharePath } from '@/utils/share'

export interface GoodsQuery extends SharePath {
  id?: string
  /** Text of a program code. Its product and store replace those of the link. */
  scene?: string
}

const ROUTE = 'integralshop/detail/detail'

/** Data of the points shop's product page: the product, its store and the delivery address. */
export function useGoods(linkQuery: GoodsQuery) {
  const { page } = usePage()
  const { query, missingIdReason, completeQuery } = useLinkQuery(ROUTE, linkQuery, { keepsPreviousReferrer: true })
  const product = useProductDetail(() => ({ id: query.id, merchantId: query.merchantId }))
  const address = useResource(() => call('GET', address_default))
  /** The user's current location, shown while no default address is loaded. */
  const locationName = ref<string>()

  // Some links contain the text "undefined" instead of an id.
  const hasLinkedStore = () => Boolean(query.merchantId) && query.merchantId !== 'undefined'
  /** The store from the link or program code; defaults to the current one. */
  const merchant = useResource<Merchant>(async () => {
    if (!hasLinkedStore()) return { ok: true, data: getStorage('MERCHANT') || undefined }
    const response = await call('GET', merchant_detail, { id: query.merchantId })
    return response.ok
      ? { ok: true, data: isStore(response.data) ? setCurrentStore(response.data, true) : undefined }
      : response
  })

  async function loadDestination() {
    if (signedInUserId() && (await address.load())) return
    await ensureConfig()
    if (isFlagOn('Many_Store')) fetchCurrentAddress((name) => (locationName.value = name))
  }

  const shareSubject = (): ShareSubject => ({
    type: ShareInfoType.product,
    bindId: query.id ?? '',
    pageQuery: { id: query.id },
  })
  async function loadPage() {
    if (!(await completeQuery())) return
    // The program code may contain only the product; the store then comes from the link.
    query.merchantId ||= linkQuery.merchantId
    if (merchant.loadState) void merchant.load()
    void product.load()
    void loadDestination()
    recordVisit(ROUTE, shareSubject(), query)
  }

  /**
   * Loads the store from the link if it isn't loaded yet. Returns false after a network failure, which must not lead to
   * a purchase in another store.
   */
  async function ensureStoreLoaded(): Promise<boolean> {
    if (merchant.loadState && hasLinkedStore()) await merchant.load()
    if (merchant.failureReason !== 'no-response') return true
    return msg(NETWORK_ERROR)
  }

  onShopShare((channel) => {
    const isTimeline = channel === ShareChannel.timeline
    const { title = page.title, pic, images } = product.data ?? {}
    // Timeline cards contain a store only if the user came through a link or program code with one.
    return {
      ...shareSubject(),
      title,
      picture: isTimeline ? images?.[0] : pic,
      omitsStore: isTimeline && !query.merchantId,
    }
  })
  const getCodeUrl = () => fetchProgramCode(ROUTE, { id: query.id, merchantId: query.merchantId })

  watch(
    () => product.data?.isOtc === OtcFlag.overseas,
    (isOverseas) => isOverseas && (page.title = '海外购'),
  )

  return {
    query,
    missingIdReason,
    product,
    merchant,
    address,
    locationName,
    loadPage,
    ensureStoreLoaded,
    getCodeUrl,
  }
}
