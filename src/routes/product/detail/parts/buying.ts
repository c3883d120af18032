import type { Id } from '@/types/account'
import { OfferState, OtcFlag, type ProductDetail } from '@/types/shop'
import { toCents } from '@/utils/money'

type Availability = Pick<ProductDetail, 'stock' | 'state' | 'salePrice'>

export function unavailableLabel({ stock, state, salePrice }: Availability): '已售罄' | '已下架' | undefined {
  if (stock < 1) return '已售罄'
  const isOnSale = state === 1 && toCents(salePrice) > 0
  return isOnSale ? undefined : '已下架'
}

export const buyLabel = (product: Availability & Pick<ProductDetail, 'isOtc'>) =>
  unavailableLabel(product) ?? (product.isOtc === OtcFlag.prescription ? '预约下单' : '立即购买')

const offerLabels: Record<number, string> = {
  [OfferState.open]: '议价',
  [OfferState.pending]: '议价中',
  [OfferState.agreed]: '已同意',
  [OfferState.closed]: '无法议价',
}
export const offerLabel = ({ negotiateState }: Pick<ProductDetail, 'negotiateState'>) =>
  offerLabels[negotiateState] ?? '已拒绝'

export const OFFER_PENDING_MESSAGE = '你对该商品已在议价中，无法进行修改议价，请等待卖家的出价答复。'

/** Returns why the current user can't make a price offer for the product, or undefined if they can. */
export function offerObstacle(
  product: Availability & Pick<ProductDetail, 'userId' | 'negotiateState' | 'isBargain'>,
  currentUserId?: Id,
): string | undefined {
  const { userId, negotiateState, isBargain } = product
  const { pending, agreed, refused, closed } = OfferState
  const unavailableReason = unavailableLabel(product)
  if (unavailableReason) return `商品${unavailableReason}`
  if (userId && String(userId) === String(currentUserId)) return '自己不能议价自己的商品'
  if (negotiateState === closed) return '此商品未开启议价'
  if (negotiateState === refused && !isBargain) return '议价被拒绝，不能再议价'
  if (negotiateState === agreed) return '议价已被同意，可以直接购买'
  return negotiateState === pending ? OFFER_PENDING_MESSAGE : undefined
}
