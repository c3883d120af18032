import type { Flag, Id, Money } from './account'
import type { OfferState, Product } from './shop'

export const OfferSide = { buyer: 1, seller: 2 } as const
export type OfferSide = (typeof OfferSide)[keyof typeof OfferSide]

/** States of an offer that has been made. `open` and `closed` are states of products without an offer. */
export type ExistingOfferState = Exclude<OfferState, typeof OfferState.open | typeof OfferState.closed>

/** Types of the notices to each side about an offer that is pending, agreed or refused, in this order. */
export const offerNoticeTypes = { [OfferSide.buyer]: [18, 19, 20], [OfferSide.seller]: [28, 29, 30] } as const

/** Latest offer in a price negotiation, with the actions available to the viewer. */
export interface PriceOffer {
  id: Id
  productId: Id
  product?: Pick<Product, 'id' | 'pic' | 'title'>
  skuId: Id
  /** Regular price. */
  sourcePrice: Money
  price: Money
  /** Message to the other side. */
  remarks?: string
  /** Side that made the offer, one of `OfferSide`. */
  type: number
  /** State of the offer, an `ExistingOfferState`. */
  isAgree: number
  /** Number of offers that the buyer has left. */
  bargainingNo: number
  /** 1: the viewer can accept or refuse the offer. */
  isConsent?: Flag
  /** 0: the viewer can't make a counter-offer. */
  isBargaining?: Flag
  /** Name of the other side. */
  nickName?: string
  avatar?: string
  createDate: string
}

export type OfferDraft = {
  productId: Id
  skuId: Id
  /** Regular price. */
  sourcePrice: Money
  price: Money
  /** Side that makes the offer. */
  type: OfferSide
  /** Id of the offer being answered. */
  pid?: Id
  remarks?: string
}

export type OfferFilter = {
  page: number
  limit: number
  /** Side of the signed-in user. `buyer`: products that the user wants to buy. `seller`: the user's own products. */
  isMyBid: OfferSide
  isAgree?: ExistingOfferState
  /** 1: only offers that have led to an order. */
  isDeleted: Flag
}

/** Product for which the user makes an offer. If it is a counter-offer, also contains the existing offer. */
export interface OfferSubject {
  /** Id of the product. */
  id: Id
  skuId: Id
  /** Regular price. */
  salePrice: Money
  /** Id of the existing offer. */
  bargainId?: Id
  /** Side that made the existing offer, one of `OfferSide`. */
  bargainType?: number
  /** State of the existing offer. */
  isAgree?: number
  /** Number of offers that the buyer has left. */
  bargainingNo?: number
  /** Price of the existing offer. */
  bargainPrice?: Money
  /** Becomes `pending` when the user has sent the offer. */
  negotiateState?: OfferState
}
