import { reactive, ref, watch } from 'vue'
import { useAnswer } from '@/kit/answer'
import { call } from '@/kit/http'
import { BAD_LINE, msg } from '@/kit/notices'
import { usePage } from '@/kit/pages'
import { viewerId } from '@/kit/signIn'
import { getStorage } from '@/kit/storage'
import { useShownProduct } from '@/shop/goodsPage/useShownProduct'
import { onShopShare, recordVisit, type Subject } from '@/shop/shopShares'
import { address_default, merchant_detail } from '@/types/endpoints'
import { ShareChannel, ShareInfoType } from '@/types/payment'
import { OtcFlag, type Merchant } from '@/types/shop'
import { ensureConfig, isOn } from '@/utils/config'
import { isStore, keepStore } from '@/utils/merchant'
import { askProgramCode, readScene } from '@/utils/programCodes'
import { addressHere } from '@/utils/qqmap'
import { captureReferrer, type SharePath } from '@/utils/share'

export interface GoodsQuery extends SharePath {
  id?: string
  /** The text of a program code, which names the goods and the store instead. */
  scene?: string
}

const ROUTE = 'integralshop/detail/detail'

/** Goods of the points shop, the store in which the user gets them, and where they would go. */
export function useGoods(opened: GoodsQuery) {
  const { page } = usePage()
  const query = reactive({ ...opened })
  /** Nothing says which goods are meant. */
  const isLost = ref(false)
  const product = useShownProduct(() => ({ id: query.id, merchantId: query.merchantId }))
  const address = useAnswer(() => call('GET', address_default))
  /** Where the user is, as long as nobody knows an address. */
  const place = ref<string>()

  const isNamed = () => Boolean(query.merchantId) && query.merchantId !== 'undefined'
  /** The store of the link or the program code, or else the current one. */
  const merchant = useAnswer<Merchant>(async () => {
    if (!isNamed()) return { ok: true, data: getStorage('MERCHANT') || undefined }
    const answer = await call('GET', merchant_detail, { id: query.merchantId })
    return answer.ok ? { ok: true, data: isStore(answer.data) ? keepStore(answer.data) : undefined } : answer
  })

  let isKnown = false
  async function identify() {
    if (isKnown) return
    const code = await captureReferrer(opened, { keepsOld: true })
    Object.assign(query, code && readScene(ROUTE, code.scene))
    // A code for the goods alone leaves the store of the link.
    query.merchantId ||= opened.merchantId
    isKnown = Boolean(query.id)
  }

  async function findDestination() {
    if (viewerId() && (await address.load())) return
    await ensureConfig()
    if (isOn('Many_Store')) addressHere((found) => (place.value = found))
  }

  const subject = (): Subject => ({ type: ShareInfoType.product, bindId: query.id ?? '', keys: { id: query.id } })
  async function show() {
    await identify()
    isLost.value = !query.id
    if (!query.id) return
    if (merchant.waiting) void merchant.load()
    void product.load()
    void findDestination()
    recordVisit(ROUTE, subject(), query)
  }

  /** Whoever came for a store doesn't buy in another one because the line is bad. */
  async function hasStore(): Promise<boolean> {
    if (merchant.waiting && isNamed()) await merchant.load()
    return merchant.missing === 'no-answer' ? msg(BAD_LINE) : true
  }

  onShopShare((channel) => {
    const isTimeline = channel === ShareChannel.timeline
    const { title = page.title, pic, images } = product.data ?? {}
    // The timeline is for everybody; only who came to a store passes it on there.
    return {
      ...subject(),
      title,
      picture: isTimeline ? images?.[0] : pic,
      withoutStore: isTimeline && !query.merchantId,
    }
  })
  const askCode = () => askProgramCode(ROUTE, { id: query.id, merchantId: query.merchantId })

  watch(
    () => product.data?.isOtc === OtcFlag.overseas,
    (isOverseas) => isOverseas && (page.title = '海外购'),
  )

  return { query, isLost, product, merchant, address, place, show, hasStore, askCode }
}
