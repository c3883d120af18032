import { computed, reactive } from 'vue'
import { type FailureReason, useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import { msg } from '@/kit/notices'
import { unitPrice } from '@/shop/goodsLines'
import { OrderType } from '@/types/cart'
import { appraisal_fee, points_balance, purchase_freight, purchase_list } from '@/types/endpoints'
import { DeliveryMode } from '@/types/shop'
import { fetchConfig, isFlagOn } from '@/utils/config'
import { summarize } from './amounts'
import { purchaseOf } from './purchase'
import { useStableAmount } from './useStableAmount'
import { useAppraisal } from './useAppraisal'
import { useBalances } from './useBalances'
import { useBuyer } from './useBuyer'
import { useCoupons } from './useCoupons'
import { useDelivery } from './useDelivery'
import { useQuote } from './useQuote'

interface CheckoutQuery {
  /** IDs of the purchase lines, separated by commas. */
  ids: string
  /** One of `OrderType`. */
  orderType: string
  activityId?: string
  /** ID of the team or bargain. */
  aprId?: string
  /** Store and small shop of the page on which the goods were chosen. */
  merchantId?: string
  shopId?: string
}

/** State of an order before it is placed: the goods, the buyer's choices and the totals. */
export function useCheckout(query: CheckoutQuery) {
  const lines = useResource(() => call('GET', purchase_list, { ids: query.ids }), [])
  const points = useResource(() => call('GET', points_balance))
  const pageList = computed(() => lines.data ?? [])
  const isActivity = Boolean(query.activityId || query.aprId)
  const purchase = computed(() => purchaseOf(pageList.value, query.orderType, isActivity))
  const isPoints = Number(query.orderType) === OrderType.points

  const buyer = useBuyer()
  const delivery = useDelivery(
    () => purchase.value,
    // The owner of a small shop earns from orders placed through it, and an activity belongs to a single store.
    query.shopId || (isActivity ? query.merchantId : undefined),
  )
  const appraisal = useAppraisal(() => pageList.value)
  const coupons = useCoupons(
    query.ids,
    () => appraisal.isAppraisal,
    () => isActivity || pageList.value.every(({ activityType }) => activityType),
  )
  const balances = useBalances()

  /** During a promotion the fee is reduced, and coupons don't apply to it. */
  const isExempt = computed(() => isFlagOn('IS_EXEMPT_FEE'))
  const feeCoupons = computed(() => (isExempt.value ? [] : coupons.couponFeeId.map(({ id }) => id)))
  const ids = computed(() => pageList.value.map(({ id }) => id).join())

  const freightFields = () => {
    const { isPickup, address } = delivery
    return isPickup || !ids.value || !address
      ? undefined
      : { ids: ids.value, addressId: address.id, isAppraisal: appraisal.isAppraisal || undefined }
  }
  const freight = useQuote(purchase_freight, freightFields, {})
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

  /** Whether the total is known. Without a delivery address it doesn't include freight. */
  const isTotalKnown = computed(() => {
    const isPlaceKnown = delivery.isPickup || delivery.loadState === undefined
    return isPlaceKnown && freight.isChargeKnown && fee.isChargeKnown && balances.hasLoaded
  })
  /** Totals displayed on the page, in cents. */
  const shown = {
    money: useStableAmount(() => (fee.isChargeKnown ? summary.value.money : undefined)),
    fromBalance: useStableAmount(() => (isTotalKnown.value ? summary.value.fromBalance : undefined)),
    payMoney: useStableAmount(() => (isTotalKnown.value ? summary.value.payMoney : undefined)),
  }

  /** Loads all data. Returns the reason if the total can't be calculated. */
  async function loadAll(): Promise<FailureReason | undefined> {
    const isOpening = !lines.data
    const wallets = fetchConfig().then(balances.load)
    await Promise.all([lines.load(), delivery.load(), coupons.load(), isPoints && points.load(), wallets])
    if (isOpening && lines.data?.length === 0) msg('数据不存在')
    // These requests depend on the responses above.
    await Promise.all([freight.load(), fee.load()])
    return [lines, delivery, freight, fee].find(({ failureReason }) => failureReason)?.failureReason
  }
  let latestLoad: ReturnType<typeof loadAll> | undefined

  /**
   * Reloads everything that may have changed on other pages, on other devices or in the shop. Called when the page
   * becomes active, before the order is sent, and if it couldn't be sent or was refused.
   */
  const update = () => (latestLoad = loadAll())
  /** Waits for requests in flight, including those caused by choices on the page, and retries failed ones. */
  async function settle(): Promise<FailureReason | undefined> {
    if (!latestLoad || (await latestLoad)) return update()
    await Promise.all([freight.settle(), fee.settle()])
    return freight.failureReason ?? fee.failureReason
  }

  function dropAppraisal() {
    appraisal.switchOff()
    coupons.couponFeeId = []
  }
  function switchAppraisal() {
    if (appraisal.isAuth) dropAppraisal()
    else appraisal.switchOn()
  }

  function selZiti(mode: DeliveryMode) {
    if (mode === delivery.mode) return
    const isPickup = mode === DeliveryMode.pickup
    if (isPickup && purchase.value.isSupplied) return void msg('您选择的部分商品，不提供自提服务')
    if (isPickup && delivery.merchant?.isGoods === 0) return void msg('该门店，不提供自提服务')
    if (isPickup && delivery.mode === DeliveryMode.sameCity) msg('您选择的是门店自提，不享受及时达服务')
    delivery.wantsPickup = isPickup
    dropAppraisal()
  }

  return reactive({
    query,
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
    shown,
    update,
    settle,
    switchAppraisal,
    selZiti,
  })
}

export type Checkout = ReturnType<typeof useCheckout>
