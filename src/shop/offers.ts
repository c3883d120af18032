import type { Money } from '@/types/account'
import { OfferSide, type OfferSubject } from '@/types/offers'
import { OfferState } from '@/types/shop'
import { isAmount } from '@/utils/money'

/** Returns why a typed price can't be offered, or undefined if it is valid. */
export function priceProblem(typedPrice: string, salePrice: Money): string | undefined {
  if (!typedPrice) return '请输入你的价格'
  if (!isAmount(typedPrice)) return '请输入正确的价格'
  if (Number(typedPrice) > Number(salePrice)) return '你输入的价格高于商品本来价格，请确认输入的价格是否正确'
  return /\.\d{3}/.test(typedPrice) ? '请输入两位小数的价格' : undefined
}

/**
 * Returns the side that makes the next offer: the buyer starts, and the sides alternate. After a refusal, the buyer can
 * make another offer while there are any left.
 */
export function offerSide({ bargainId, bargainType, isAgree, bargainingNo = 0 }: OfferSubject): OfferSide {
  const canBuyerTryAgain = isAgree === OfferState.refused && bargainingNo > 0
  return !bargainId || bargainType === OfferSide.seller || canBuyerTryAgain ? OfferSide.buyer : OfferSide.seller
}
