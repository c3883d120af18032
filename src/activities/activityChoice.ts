import { computed, ref, shallowRef, type Ref } from 'vue'
import { BAD_LINE, msg } from '@/kit/notices'
import type { ActivityType } from '@/types/cart'
import type { ProductDetail } from '@/types/shop'
import type { ActivityAnswers } from './activityAnswers'
import { hasEnded, hasStarted, type Timed } from './course'
import { kinds, type Guard } from './kinds'

/** What the user chooses of an activity's product, and why there may be nothing to choose. */
export function useActivityChoice(
  type: ActivityType,
  { act, product }: Pick<ActivityAnswers, 'act' | 'product'>,
  isNewCustomer?: Ref<boolean>,
) {
  /** The chosen SKU. */
  const chosen = shallowRef<Pick<ProductDetail, 'skuId' | 'properties'>>()
  /** The product as the activity sells it. */
  const goods = computed<ProductDetail | undefined>(() => {
    if (!product.data || !act.value) return undefined
    const { money, quantity, payQuantity, maxBuy, skuId } = act.value
    return {
      ...product.data,
      salePrice: money,
      actualPrice: money,
      stock: quantity - payQuantity,
      // Has been taken off already.
      payQuantity: undefined,
      maxBuy,
      isOfficial: undefined,
      skuId: skuId ?? '',
      ...chosen.value,
    }
  })

  const obstacles: Record<Guard, [text: string, stands: (it: Timed) => boolean]> = {
    user: ['您不是新用户', () => isNewCustomer?.value === false],
    start: ['活动还未开始', (it) => !hasStarted(it)],
    soldOut: ['活动产品已售罄', ({ payQuantity, quantity }) => payQuantity >= quantity],
    end: ['活动已结束', hasEnded],
  }
  const isChoosing = ref(false)
  /** Opens the choice of a SKU, or says why there is nothing to buy. */
  function choose(way: 'buy' | 'cart') {
    const why = kinds[type][way].find((guard) => act.value && obstacles[guard][1](act.value))
    if (why) msg(obstacles[why][0])
    else if (product.waiting === 'failed') {
      // Some pages show the activity alone.
      msg(BAD_LINE)
      void product.load()
    } else isChoosing.value = true
  }
  return { chosen, goods, isChoosing, choose }
}
