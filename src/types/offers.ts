import type { Flag, Id, Money } from './account'
import type { OfferState, Product } from './shop'

/** The two sides of a price offer: who has made it, or whose view of it is meant. */
export const OfferSide = { buyer: 1, seller: 2 } as const
export type OfferSide = (typeof OfferSide)[keyof typeof OfferSide]

/** How an offer stands; the other states are those of goods without one. */
export type MadeOfferState = Exclude<OfferState, typeof OfferState.open | typeof OfferState.closed>

/** The kinds of notices about offers, for each side by OfferState: waiting, agreed, refused. */
export const offerNotices = { [OfferSide.buyer]: [18, 19, 20], [OfferSide.seller]: [28, 29, 30] } as const

/** The price that one side has named last, with what the viewer can do about it. */
export interface PriceOffer {
  id: Id
  productId: Id
  product?: Pick<Product, 'id' | 'pic' | 'title'>
  skuId: Id
  /** What the goods cost without an offer. */
  sourcePrice: Money
  price: Money
  /** The reason or condition written with it. */
  remarks?: string
  /** Who has made it, see OfferSide. */
  type: number
  /** OfferState: waiting for an answer, agreed or refused. */
  isAgree: number
  /** How many bids the buyer has left. */
  bargainingNo: number
  /** 1: the viewer may agree or refuse. */
  isConsent?: Flag
  /** 0: the viewer may not answer with a price. */
  isBargaining?: Flag
  /** The other party. */
  nickName?: string
  avatar?: string
  createDate: string
}

export type OfferDraft = {
  productId: Id
  skuId: Id
  sourcePrice: Money
  price: Money
  type: OfferSide
  /** The offer that this one answers. */
  pid?: Id
  remarks?: string
}

/** What the offers list is asked for. */
export type OfferFilter = {
  page: number
  limit: number
  /** Whose offers: those that the user makes as a buyer, or those on the user's own goods. See OfferSide. */
  isMyBid: OfferSide
  isAgree?: MadeOfferState
  /** 1: those that an order has used. */
  isDeleted: Flag
}

/** What the offer sheet works on: goods with their usual price, or an offer on them that is answered. */
export interface BargainItem {
  /** The product. */
  id: Id
  skuId: Id
  salePrice: Money
  /** Of the answered offer: its id, who has made it, how it stands, the bids left, and its price. */
  bargainId?: Id
  bargainType?: number
  isAgree?: number
  bargainingNo?: number
  bargainPrice?: Money
  /** Pending once an offer has been sent. */
  negotiateState?: OfferState
}
