import type { CartLine } from '@/types/cart'

/** Returns why a cart line can't be bought, with separate messages for selecting it and for changing its quantity. */
export function obstacle({
  title = '该',
  store,
  isInvalid,
  activityState,
}: CartLine): { toTick: string; toCount: string } | undefined {
  if (store <= 0) return { toTick: `${title}商品已售罄`, toCount: `${title}已售罄` }
  if (isInvalid) return { toTick: `${title}商品已下架或失效`, toCount: '商品已下架或失效' }
  return activityState === 0 ? { toTick: `${title}活动已结束`, toCount: '该活动已结束' } : undefined
}
