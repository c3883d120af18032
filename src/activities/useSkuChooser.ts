import { computed, ref, shallowRef, type Ref } from 'vue'
import { NETWORK_ERROR, msg } from '@/kit/toasts'
import type { ActivityType } from '@/types/cart'
import type { ProductDetail } from '@/types/shop'
import type { ActivityData } from './useActivityData'
import { hasEnded, hasStarted, type TimedActivity } from './timing'
import { activityTypes, type PurchaseObstacle } from './activityTypes'

/** SKU selection on an activity page, with the checks before a purchase. */
export function useSkuChooser(
  type: ActivityType,
  { activity, product }: Pick<ActivityData, 'activity' | 'product'>,
  isNewCustomer?: Ref<boolean>,
) {
  const chosenSku = shallowRef<Pick<ProductDetail, 'skuId' | 'properties'>>()
  /** The product with the activity's price and stock. */
  const discountedProduct = computed<ProductDetail | undefined>(() => {
    if (!product.data || !activity.value) return undefined
    const { money, quantity, payQuantity, maxBuy, skuId } = activity.value
    return {
      ...product.data,
      salePrice: money,
      actualPrice: money,
      stock: quantity - payQuantity,
      // Already subtracted from `stock`.
      payQuantity: undefined,
      maxBuy,
      isOfficial: undefined,
      skuId: skuId ?? '',
      ...chosenSku.value,
    }
  })

  const obstacles: Record<PurchaseObstacle, [text: string, applies: (it: TimedActivity) => boolean]> = {
    user: ['您不是新用户', () => isNewCustomer?.value === false],
    start: ['活动还未开始', (it) => !hasStarted(it)],
    soldOut: ['活动产品已售罄', ({ payQuantity, quantity }) => payQuantity >= quantity],
    end: ['活动已结束', hasEnded],
  }
  const isSkuChooserOpen = ref(false)
  /** Opens the SKU chooser, or shows why the product can't be bought. */
  function openSkuChooser(action: 'buy' | 'cart') {
    const failedCheck = activityTypes[type][action].find(
      (guard) => activity.value && obstacles[guard][1](activity.value),
    )
    if (failedCheck) msg(obstacles[failedCheck][0])
    else if (product.loadState === 'failed') {
      // With `showsBeforeProduct` the page is visible even if its product couldn't be loaded.
      msg(NETWORK_ERROR)
      void product.load()
    } else isSkuChooserOpen.value = true
  }
  return { chosenSku, discountedProduct, isSkuChooserOpen, openSkuChooser }
}
