import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { useAnswer } from '@/kit/answer'
import { call } from '@/kit/http'
import { usePage } from '@/kit/pages'
import { isAuth } from '@/kit/signIn'
import { recordVisit } from '@/shop/shopShares'
import type { Address } from '@/types/checkout'
import {
  address_default,
  config_get,
  coupons_of_product,
  product_detail,
  user_centre,
  user_sellerMsg,
} from '@/types/endpoints'
import { ShareInfoType } from '@/types/payment'
import { OtcFlag } from '@/types/shop'
import { config, isOn, keepConfig } from '@/utils/config'
import { getLocation } from '@/utils/device'
import { silenceLogin } from '@/utils/miniProgram'
import { readScene } from '@/utils/programCodes'
import { reverseGeocoder } from '@/utils/qqmap'
import { captureReferrer, type SharePath } from '@/utils/share'
import { ownShop, useStore } from './useStore'

export interface ProductQuery extends SharePath {
  id?: string
  /** The text of a program code, which names the product and the store instead. */
  scene?: string
}

const ROUTE = 'product/detail/detail'

/** A product as the current store sells it, with what else its page tells the user. */
export function useProduct(opened: ProductQuery) {
  const { page } = usePage()
  const query = reactive({ ...opened })
  const about = shallowRef(config())
  const address = ref<Address>()
  /** Where the user is, as long as nobody knows an address. */
  const place = ref<string>()
  const isLost = ref(false)

  const product = useAnswer(() =>
    call('GET', product_detail, { id: query.id, merchantId: query.merchantId, shopId: ownShop()?.id }),
  )
  const seller = useAnswer(() => call('GET', user_sellerMsg, { userId: product.data?.userId }))
  const centre = useAnswer(() => call('GET', user_centre))
  const coupons = useAnswer(() => call('GET', coupons_of_product, { page: 1, limit: 3, productId: query.id }), [])
  const store = useStore(query, load)

  /** The store whose prices the page shows. */
  let priced: Pick<ProductQuery, 'merchantId' | 'shopId'> = {}

  async function load() {
    priced = { merchantId: query.merchantId, shopId: query.shopId }
    if ((await product.load()) && product.data?.userId) void seller.load()
  }

  let isKnown = false
  /** Which product it is, and who brought the user here. */
  async function identify() {
    if (isKnown) return
    const code = await captureReferrer(opened, { timeline: true })
    Object.assign(query, code && readScene(ROUTE, code.scene))
    isKnown = Boolean(query.id)
    if (!isAuth()) void silenceLogin(code?.userId ?? opened.userId, query.merchantId ?? query.shopId)
  }

  async function loadAddress() {
    const answer = isAuth() && !address.value ? await call('GET', address_default) : undefined
    if (answer?.ok) address.value ??= answer.data ?? undefined
    if (address.value || !isOn('Many_Store')) return
    getLocation(
      (position) => position !== 1 && void reverseGeocoder(position, (found) => found && (place.value = found.address)),
    )
  }

  async function loadConfig() {
    const answer = await call('GET', config_get)
    if (answer.ok) keepConfig(answer.data)
    about.value = config()
  }

  /** Brings everything up to date; with `keepsStore` the store and its prices stay. */
  async function show(keepsStore: boolean) {
    isLost.value = false
    await identify()
    if (!query.id) return void (isLost.value = true)
    const configured = loadConfig()
    // A device that has been here before needn't wait for it.
    if (about.value.Many_Store === undefined) await configured
    // Another store has been chosen; the goods go on being sold at the prices that the user has seen.
    if (keepsStore) Object.assign(query, priced)
    else store.resolve()
    if (isAuth()) void centre.load()
    void loadAddress()
    void coupons.load()
    recordVisit(ROUTE, { type: ShareInfoType.product, bindId: query.id, keys: { id: query.id } }, query)
  }

  const waiting = computed(() => {
    if (product.data) return undefined
    return isLost.value || store.isMissing.value || product.waiting === 'failed' ? 'failed' : 'loading'
  })
  watch(
    () => Number(product.data?.isOtc) === OtcFlag.overseas,
    (isOverseas) => isOverseas && (page.title = '海外购'),
  )

  return { query, about, address, place, product, seller, centre, coupons, ...store, waiting, show }
}
