import type { Flag, Id, Money } from './account'
import type { OfferState, Product } from './shop'

/** Sides of a price negotiation. */
export const OfferSide = { buyer: 1, seller: 2 } as const
export type OfferSide = (typeof OfferSide)[keyof typeof OfferSide]

/** States of an offer. The excluded states are those of products for which there is no offer. */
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
  /** Author of the offer, one of `OfferSide`. */
  type: number
  /** `OfferState.pending`, `agreed` or `refused`. */
  isAgree: number
  /** Number of offers that the buyer has left. */
  bargainingNo: number
  /** 1: the viewer can accept or refuse the offer. */
  isConsent?: Flag
  /** 0: the viewer can't make a counter-offer. */
  isBargaining?: Flag
  /** Name of the other side. */
  nickName?: string
  /** Avatar of the other side. */
  avatar?: string
  createDate: string
}

export type OfferDraft = {
  productId: Id
  skuId: Id
  sourcePrice: Money
  price: Money
  type: OfferSide
  /** Id of the offer being answered. */
  pid?: Id
  remarks?: string
}

export type OfferFilter = {
  page: number
  limit: number
  /** `buyer`: offers on products that the user wants to buy. `seller`: offers on the user's own products. */
  isMyBid: OfferSide
  isAgree?: ExistingOfferState
  /** 1: offers that have been used in an order. */
  isDeleted: Flag
}

/** What the user makes an offer for: a product at its regular price, or a counter-offer to an existing offer. */
export interface OfferSubject {
  /** Id of the product. */
  id: Id
  skuId: Id
  salePrice: Money
  /** Id of the existing offer. */
  bargainId?: Id
  /** Author of the existing offer, one of `OfferSide`. */
  bargainType?: number
  /** State of the existing offer. */
  isAgree?: number
  /** Number of offers that the buyer has left. */
  bargainingNo?: number
  /** Price of the existing offer. */
  bargainPrice?: Money
  /** Set to pending after an offer has been sent. */
  negotiateState?: OfferState
}
