import { computed, reactive, ref } from 'vue'
import { useAnswer } from '@/kit/answer'
import { call } from '@/kit/http'
import { msg } from '@/kit/notices'
import { unitPrice } from '@/shop/goodsLines'
import { OrderType } from '@/types/cart'
import { appraisal_fee, config_get, points_balance, purchase_freight, purchase_list } from '@/types/endpoints'
import { DeliveryMode } from '@/types/shop'
import { config, isOn } from '@/utils/config'
import { summarize } from './amounts'
import { purchaseOf } from './purchase'
import { useAppraisal } from './useAppraisal'
import { useBalances } from './useBalances'
import { useBuyer } from './useBuyer'
import { useCoupons } from './useCoupons'
import { useDelivery } from './useDelivery'
import { useQuote } from './useQuote'

/** What opens the checkout says of the purchase. */
export interface CheckoutQuery {
  /** The lines, joined by ",". */
  ids: string
  /** See OrderType. */
  orderType: string
  activityId?: string
  /** The buying team or the bargain record. */
  aprId?: string
  /** The store of the page on which the goods were chosen, and the small shop in it. */
  merchantId?: string
  shopId?: string
}

/** An order before it is placed: its goods, what the buyer chooses for them, and what that comes to. */
export function useCheckout(query: CheckoutQuery) {
  const configured = useAnswer(() => call('GET', config_get))
  const about = computed(() => configured.data ?? config())
  const lines = useAnswer(() => call('GET', purchase_list, { ids: query.ids }), [])
  const points = useAnswer(() => call('GET', points_balance))
  const pageList = computed(() => lines.data ?? [])
  const isActivity = Boolean(query.activityId || query.aprId)
  const purchase = computed(() => purchaseOf(pageList.value, query.orderType, isActivity))
  const isPoints = Number(query.orderType) === OrderType.points

  const buyer = useBuyer()
  const delivery = useDelivery(
    () => purchase.value,
    () => about.value,
    // A small shop earns by what is bought through it, and an activity is that of one store.
    query.shopId || (isActivity ? query.merchantId : undefined),
  )
  const appraisal = useAppraisal(
    () => pageList.value,
    () => about.value,
  )
  const coupons = useCoupons(
    query.ids,
    () => appraisal.isAppraisal,
    () => isActivity || pageList.value.every(({ activityType }) => activityType),
  )
  const balances = useBalances(() => about.value)

  /** During a promotion a lower fee holds, and no coupon is needed. */
  const isExempt = computed(() => isOn('IS_EXEMPT_FEE', about.value))
  const feeCoupons = computed(() => (isExempt.value ? [] : coupons.couponFeeId.map(({ id }) => id)))
  const ids = computed(() => pageList.value.map(({ id }) => id).join())

  const freight = useQuote(purchase_freight, () => {
    const { isPickup, address } = delivery
    return isPickup || !ids.value || !address
      ? undefined
      : { ids: ids.value, addressId: address.id, isAppraisal: appraisal.isAppraisal || undefined }
  })
  const fee = useQuote(appraisal_fee, () => {
    const { isAppraisal } = appraisal
    const params = pageList.value.map((line) => ({
      id: line.productId,
      quantity: line.quantity,
      money: unitPrice(line),
    }))
    return isAppraisal ? { params: JSON.stringify(params), isAppraisal, couponIds: feeCoupons.value.join() } : undefined
  })
  const summary = computed(() => {
    const appraisalFee = isExempt.value ? fee.data?.exempt : fee.data?.noExempt
    return summarize(pageList.value, { appraisalFee, freight: freight.data, coupon: coupons.coupon }, balances.amount)
  })

  /** An order may have used the goods up, of which the page has not heard. */
  const isDoubtful = ref(false)

  async function loadGoods(): Promise<boolean> {
    if (lines.waiting || isDoubtful.value) {
      if (!(await lines.load())) return false
      if (pageList.value.length === 0 && !isDoubtful.value) msg('数据不存在')
      isDoubtful.value = false
    }
    // Goods of an activity have their price already.
    if (pageList.value[0] && !pageList.value[0].activityType && coupons.waiting) void coupons.load()
    return true
  }
  /** Brings up to date what other pages may have changed, and asks for what isn't there yet, be it for a lost connection. */
  async function show() {
    void loadGoods()
    buyer.show()
    delivery.show()
    freight.refresh()
    fee.refresh()
    if (isPoints) void points.load()
    if (configured.waiting) await configured.load()
    balances.load()
  }
  /** After an order that may have been placed or not. */
  function doubt() {
    isDoubtful.value = true
    void loadGoods()
  }
  /** Waits until everything is reckoned. False when it can't be, of which the user has been told. */
  async function isReckoned(): Promise<boolean> {
    await delivery.findStore()
    if (!delivery.merchant || !(await loadGoods())) return msg('网络异常，请稍后重试')
    return pageList.value.length > 0 && (await freight.settle()) && (await fee.settle())
  }

  function dropAppraisal() {
    appraisal.switchOff()
    coupons.couponFeeId = []
  }
  function switchAppraisal() {
    if (appraisal.isAuth) dropAppraisal()
    else if (appraisal.switchOn()) void coupons.load()
  }

  function selZiti(mode: DeliveryMode) {
    if (mode === delivery.mode) return
    const isPickup = mode === DeliveryMode.pickup
    if (isPickup && purchase.value.isSupplied) return void msg('您选择的部分商品，不提供自提服务')
    if (isPickup && delivery.merchant?.isGoods === 0) return void msg('该门店，不提供自提服务')
    if (isPickup && delivery.mode === DeliveryMode.sameCity) msg('您选择的是门店自提，不享受及时达服务')
    delivery.wantsPickup = isPickup
    dropAppraisal()
    void coupons.load()
  }

  return reactive({
    query,
    about,
    lines,
    pageList,
    purchase,
    isPoints,
    points,
    buyer,
    delivery,
    appraisal,
    coupons,
    balances,
    isExempt,
    feeCoupons,
    freight,
    fee,
    summary,
    show,
    doubt,
    isReckoned,
    switchAppraisal,
    selZiti,
  })
}

export type Checkout = ReturnType<typeof useCheckout>
