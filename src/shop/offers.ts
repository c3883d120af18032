import type { Money } from '@/types/account'
import { OfferSide, type OfferSubject } from '@/types/offers'
import { OfferState } from '@/types/shop'
import { isAmount } from '@/utils/money'

/** Returns why a typed price can't be offered, or undefined if it is valid. */
export function priceProblem(typed: string, salePrice: Money): string | undefined {
  if (!typed) return '请输入你的价格'
  if (!isAmount(typed)) return '请输入正确的价格'
  if (Number(typed) > Number(salePrice)) return '你输入的价格高于商品本来价格，请确认输入的价格是否正确'
  return /\.\d{3}/.test(typed) ? '请输入两位小数的价格' : undefined
}

/**
 * Returns the side that makes the next offer. If the latest offer is the buyer's, the seller answers it, unless the
 * seller has refused it and the buyer may make another one.
 */
export function offerSide({ bargainId, bargainType, isAgree, bargainingNo = 0 }: OfferSubject): OfferSide {
  const isRenewed = isAgree === OfferState.refused && bargainingNo > 0
  return !bargainId || bargainType === OfferSide.seller || isRenewed ? OfferSide.buyer : OfferSide.seller
}
