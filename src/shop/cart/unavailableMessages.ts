import type { CartLine } from '@/types/cart'

/** Returns why a cart line can't be bought, with separate messages for selecting it and for changing its quantity. */
export function unavailableMessages({
  title = '该',
  store: stock,
  isInvalid,
  activityState,
}: CartLine): { selectMessage: string; quantityMessage: string } | undefined {
  if (stock <= 0) return { selectMessage: `${title}商品已售罄`, quantityMessage: `${title}已售罄` }
  if (isInvalid) return { selectMessage: `${title}商品已下架或失效`, quantityMessage: '商品已下架或失效' }
  const hasActivityEnded = activityState === 0
  return hasActivityEnded ? { selectMessage: `${title}活动已结束`, quantityMessage: '该活动已结束' } : undefined
}
