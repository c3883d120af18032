import { computed, ref, shallowRef, type Ref } from 'vue'
import { NETWORK_ERROR, msg } from '@/kit/toasts'
import type { ActivityType } from '@/types/cart'
import type { ProductDetail } from '@/types/shop'
import type { ActivityData } from './useActivityData'
import { hasEnded, hasStarted, type TimedActivity } from './timing'
import { kinds, type Guard } from './kinds'

/** SKU selection on an activity page, with the checks before a purchase. */
export function useActivityChoice(
  type: ActivityType,
  { act, product }: Pick<ActivityData, 'act' | 'product'>,
  isNewCustomer?: Ref<boolean>,
) {
  const chosenSku = shallowRef<Pick<ProductDetail, 'skuId' | 'properties'>>()
  /** The product with the activity's price and stock. */
  const goods = computed<ProductDetail | undefined>(() => {
    if (!product.data || !act.value) return undefined
    const { money, quantity, payQuantity, maxBuy, skuId } = act.value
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

  const obstacles: Record<Guard, [text: string, applies: (it: TimedActivity) => boolean]> = {
    user: ['您不是新用户', () => isNewCustomer?.value === false],
    start: ['活动还未开始', (it) => !hasStarted(it)],
    soldOut: ['活动产品已售罄', ({ payQuantity, quantity }) => payQuantity >= quantity],
    end: ['活动已结束', hasEnded],
  }
  const isChoosing = ref(false)
  /** Opens the SKU chooser, or shows why the product can't be bought. */
  function openSkuChooser(action: 'buy' | 'cart') {
    const failedCheck = kinds[type][action].find((guard) => act.value && obstacles[guard][1](act.value))
    if (failedCheck) msg(obstacles[failedCheck][0])
    else if (product.loadState === 'failed') {
      // With `showsBeforeProduct` the page is visible even if its product couldn't be loaded.
      msg(NETWORK_ERROR)
      void product.load()
    } else isChoosing.value = true
  }
  return { chosenSku, goods, isChoosing, openSkuChooser }
}
