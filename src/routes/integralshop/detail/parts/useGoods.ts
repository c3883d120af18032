import { reactive, ref, watch } from 'vue'
import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import { NETWORK_ERROR, msg } from '@/kit/notices'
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
import { fetchProgramCode, parseScene } from '@/utils/programCodes'
import { fetchCurrentAddress } from '@/utils/qqmap'
import { captureReferrer, type SharePath } from '@/utils/share'

export interface GoodsQuery extends SharePath {
  id?: string
  /** Text of a program code, which replaces the product and store parameters. */
  scene?: string
}

const ROUTE = 'integralshop/detail/detail'

/** Data of the points shop's product page: the product, its store and the delivery address. */
export function useGoods(linkQuery: GoodsQuery) {
  const { page } = usePage()
  const query = reactive({ ...linkQuery })
  /**
   * True if the product ID is unknown: the link contains none, and the program code contains none or couldn't be read.
   */
  const isProductUnknown = ref(false)
  const product = useProductDetail(() => ({ id: query.id, merchantId: query.merchantId }))
  const address = useResource(() => call('GET', address_default))
  /** The user's location, shown until an address is known. */
  const place = ref<string>()

  const isStoreLinked = () => Boolean(query.merchantId) && query.merchantId !== 'undefined'
  /** The store from the link or program code; defaults to the current one. */
  const merchant = useResource<Merchant>(async () => {
    if (!isStoreLinked()) return { ok: true, data: getStorage('MERCHANT') || undefined }
    const answer = await call('GET', merchant_detail, { id: query.merchantId })
    return answer.ok ? { ok: true, data: isStore(answer.data) ? setCurrentStore(answer.data) : undefined } : answer
  })

  let isIdentified = false
  async function identify() {
    if (isIdentified) return
    const code = await captureReferrer(linkQuery, { keepsPreviousReferrer: true })
    Object.assign(query, code && parseScene(ROUTE, code.scene))
    // The program code may contain only the product; the store then comes from the link.
    query.merchantId ||= linkQuery.merchantId
    isIdentified = Boolean(query.id)
  }

  async function findDestination() {
    if (signedInUserId() && (await address.load())) return
    await ensureConfig()
    if (isFlagOn('Many_Store')) fetchCurrentAddress((locationName) => (place.value = locationName))
  }

  const subject = (): ShareSubject => ({
    type: ShareInfoType.product,
    bindId: query.id ?? '',
    pageQuery: { id: query.id },
  })
  async function show() {
    await identify()
    isProductUnknown.value = !query.id
    if (!query.id) return
    if (merchant.loadState) void merchant.load()
    void product.load()
    void findDestination()
    recordVisit(ROUTE, subject(), query)
  }

  /**
   * Returns false if the store from the link couldn't be loaded, so that a network failure never leads to a purchase in
   * another store.
   */
  async function hasStore(): Promise<boolean> {
    if (merchant.loadState && isStoreLinked()) await merchant.load()
    return merchant.failureReason === 'no-response' ? msg(NETWORK_ERROR) : true
  }

  onShopShare((channel) => {
    const isTimeline = channel === ShareChannel.timeline
    const { title = page.title, pic, images } = product.data ?? {}
    // Timeline cards contain a store only if the user came through a link or program code with one.
    return {
      ...subject(),
      title,
      picture: isTimeline ? images?.[0] : pic,
      omitsStore: isTimeline && !query.merchantId,
    }
  })
  const askCode = () => fetchProgramCode(ROUTE, { id: query.id, merchantId: query.merchantId })

  watch(
    () => product.data?.isOtc === OtcFlag.overseas,
    (isOverseas) => isOverseas && (page.title = '海外购'),
  )

  return { query, isProductUnknown, product, merchant, address, place, show, hasStore, askCode }
}
