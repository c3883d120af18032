import { computed, ref, shallowRef, type Ref } from 'vue'
import { NETWORK_ERROR, msg } from '@/kit/toasts'
import type { ActivityType } from '@/types/cart'
import { OfferState, type ProductDetail } from '@/types/shop'
import type { ActivityData } from './useActivityData'
import { hasEnded, hasStarted, type TimedActivity } from './timing'
import { activityTypes, type PurchaseObstacle } from './activityTypes'

/** SKU chooser of an activity page, with the checks before it opens. */
export function useSkuChooser(
  type: ActivityType,
  { act, product }: Pick<ActivityData, 'act' | 'product'>,
  isNewCustomer?: Ref<boolean>,
) {
  const chosenSku = shallowRef<Pick<ProductDetail, 'skuId' | 'properties'>>()
  /** The product with the activity's price and stock. */
  const discountedProduct = computed<ProductDetail | undefined>(() => {
    if (!product.data || !act.value) return undefined
    const { money, quantity, payQuantity, maxBuy, skuId } = act.value
    return {
      ...product.data,
      salePrice: money,
      actualPrice: money,
      stock: quantity - payQuantity,
      // `stock` already excludes the units sold. With `payQuantity`, they would be subtracted twice.
      payQuantity: undefined,
      maxBuy,
      // Official products are limited to one unit, but not in activities.
      isOfficial: undefined,
      // A price agreed with the seller doesn't apply in activities.
      negotiateState: OfferState.closed,
      skuId: skuId ?? '',
      ...chosenSku.value,
    }
  })

  const obstacles: Record<PurchaseObstacle, { message: string; applies: (it: TimedActivity) => boolean }> = {
    notNewCustomer: { message: '您不是新用户', applies: () => isNewCustomer?.value === false },
    notStarted: { message: '活动还未开始', applies: (it) => !hasStarted(it) },
    soldOut: { message: '活动产品已售罄', applies: ({ payQuantity, quantity }) => payQuantity >= quantity },
    ended: { message: '活动已结束', applies: hasEnded },
  }
  const isSkuChooserOpen = ref(false)
  /** Opens the SKU chooser, or shows why the product can't be bought. */
  function openSkuChooser(action: 'buy' | 'cart') {
    const obstacle = activityTypes[type].obstacles[action].find((it) => act.value && obstacles[it].applies(act.value))
    if (obstacle) msg(obstacles[obstacle].message)
    else if (product.loadState === 'failed') {
      // With `isShownWithoutProduct` the page is visible even if its product couldn't be loaded.
      msg(NETWORK_ERROR)
      void product.load()
    } else isSkuChooserOpen.value = true
  }
  return { chosenSku, discountedProduct, isSkuChooserOpen, openSkuChooser }
}
