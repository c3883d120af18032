import { computed, reactive } from 'vue'
import { type FailureReason, useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import { msg } from '@/kit/toasts'
import { unitPrice } from '@/shop/goodsLines'
import { OrderType } from '@/types/cart'
import { appraisal_fee, points_balance, purchase_freight, purchase_list } from '@/types/endpoints'
import { DeliveryMode } from '@/types/shop'
import { fetchConfig, isFlagOn } from '@/utils/config'
import { summarize } from './amounts'
import { toPurchase } from './purchase'
import { useStableAmount } from './useStableAmount'
import { useAppraisal } from './useAppraisal'
import { useBalances } from './useBalances'
import { useBuyer } from './useBuyer'
import { useCoupons } from './useCoupons'
import { useDelivery } from './useDelivery'
import { useCharge } from './useCharge'

interface CheckoutQuery {
  /** IDs of the cart lines to order, comma-separated. */
  lineIds: string
  /** One of `OrderType`. */
  orderType: string
  activityId?: string
  /** ID of the team or bargain that determines the price. */
  aprId?: string
  /** ID of the store through which the user came to the goods. */
  merchantId?: string
  /** ID of the small shop through which the user came to the goods. */
  shopId?: string
}

/** State of an order before it is placed: the goods, the buyer's choices and the totals. */
export function useCheckout(query: CheckoutQuery) {
  const lines = useResource(() => call('GET', purchase_list, { ids: query.lineIds }), [])
  const pointsBalance = useResource(() => call('GET', points_balance))
  const pageList = computed(() => lines.data ?? [])
  const isActivity = Boolean(query.activityId || query.aprId)
  const purchase = computed(() => toPurchase(pageList.value, query.orderType))
  const isPointsOrder = Number(query.orderType) === OrderType.points

  const buyer = useBuyer()
  const delivery = useDelivery(
    () => purchase.value,
    // The owner of a small shop earns from orders placed through it, and an activity belongs to a single store.
    query.shopId || (isActivity ? query.merchantId : undefined),
  )
  const appraisal = useAppraisal(() => pageList.value)
  const hasOnlyActivityGoods = () => isActivity || pageList.value.every(({ activityType }) => activityType)
  const coupons = useCoupons(query.lineIds, () => appraisal.isAppraisal, hasOnlyActivityGoods)
  const balances = useBalances()

  /** During a promotion the appraisal fee is reduced, and coupons don't apply to it. */
  const hasFeePromotion = computed(() => isFlagOn('IS_EXEMPT_FEE'))
  const feeCouponIds = computed(() => (hasFeePromotion.value ? [] : coupons.couponFeeId.map(({ id }) => id)))
  const loadedLineIds = computed(() => pageList.value.map(({ id }) => id).join())

  const freightFields = () => {
    const { isPickup, address } = delivery
    return isPickup || !loadedLineIds.value || !address
      ? undefined
      : { ids: loadedLineIds.value, addressId: address.id, isAppraisal: appraisal.isAppraisal || undefined }
  }
  const freight = useCharge(purchase_freight, freightFields, {})
  const appraisalFees = useCharge(appraisal_fee, () => {
    if (!appraisal.isAppraisal) return undefined
    const params = pageList.value.map((line) => ({
      id: line.productId,
      quantity: line.quantity,
      money: unitPrice(line),
    }))
    return { params: JSON.stringify(params), isAppraisal: appraisal.isAppraisal, couponIds: feeCouponIds.value.join() }
  })
  const summary = computed(() => {
    const appraisalFee = hasFeePromotion.value ? appraisalFees.data?.exempt : appraisalFees.data?.noExempt
    return summarize(
      pageList.value,
      { appraisalFee, freight: freight.data, coupon: coupons.coupon },
      balances.payingBalanceAmount,
    )
  })

  /** Whether the total is known. Without a delivery address it doesn't include freight. */
  const isTotalKnown = computed(() => {
    const isDestinationKnown = delivery.isPickup || delivery.addressLoadState === undefined
    return isDestinationKnown && freight.isChargeKnown && appraisalFees.isChargeKnown && balances.hasLoaded
  })
  /** Totals displayed on the page, in cents; undefined while unknown. */
  const displayedTotals = {
    money: useStableAmount(() => (appraisalFees.isChargeKnown ? summary.value.money : undefined)),
    balancePayment: useStableAmount(() => (isTotalKnown.value ? summary.value.balancePayment : undefined)),
    payMoney: useStableAmount(() => (isTotalKnown.value ? summary.value.payMoney : undefined)),
  }

  /** Loads all data. If the total can't be calculated because a request failed, returns the reason. */
  async function loadAll(): Promise<FailureReason | undefined> {
    const isOpening = !lines.data
    const balancesLoading = fetchConfig().then(balances.load)
    await Promise.all([
      lines.load(),
      delivery.load(),
      coupons.load(),
      isPointsOrder && pointsBalance.load(),
      balancesLoading,
    ])
    if (isOpening && lines.data?.length === 0) msg('数据不存在')
    // These requests depend on the responses above.
    await Promise.all([freight.load(), appraisalFees.load()])
    return [lines, delivery, freight, appraisalFees].find(({ failureReason }) => failureReason)?.failureReason
  }
  let latestLoad: ReturnType<typeof loadAll> | undefined

  const reload = () => (latestLoad = loadAll())
  /** Waits for the requests in flight and retries failed ones. Returns the reason if one fails again. */
  async function ensureLoaded(): Promise<FailureReason | undefined> {
    if (!latestLoad || (await latestLoad)) return reload()
    await Promise.all([freight.ensureLoaded(), appraisalFees.ensureLoaded()])
    return freight.failureReason ?? appraisalFees.failureReason
  }

  function removeAppraisal() {
    appraisal.switchOff()
    coupons.couponFeeId = []
  }
  function toggleAppraisal() {
    if (appraisal.isAuth) removeAppraisal()
    else appraisal.switchOn()
  }

  /** Switches between pickup and delivery. */
  function selZiti(mode: DeliveryMode) {
    if (mode === delivery.mode) return
    const isPickup = mode === DeliveryMode.pickup
    if (isPickup && purchase.value.hasSupplierGoods) return void msg('您选择的部分商品，不提供自提服务')
    if (isPickup && delivery.merchant?.isGoods === 0) return void msg('该门店，不提供自提服务')
    if (isPickup && delivery.mode === DeliveryMode.sameCity) msg('您选择的是门店自提，不享受及时达服务')
    delivery.wantsPickup = isPickup
    removeAppraisal()
  }

  return reactive({
    query,
    lines,
    pageList,
    purchase,
    isPointsOrder,
    pointsBalance,
    buyer,
    delivery,
    appraisal,
    coupons,
    balances,
    hasFeePromotion,
    feeCouponIds,
    freight,
    appraisalFees,
    summary,
    displayedTotals,
    reload,
    ensureLoaded,
    toggleAppraisal,
    selZiti,
  })
}

export type Checkout = ReturnType<typeof useCheckout>
