import { type ExistingOfferState, offerNoticeTypes, OfferSide } from '../../src/types/offers'
import { OfferState } from '../../src/types/shop'
import { ApiError } from '../apiError'
import { type Row, Table } from '../table'

const { pending, agreed, refused } = OfferState

/** A price offered by one side of a negotiation, and the state of the negotiation. Amounts are in cents. */
export interface Offer {
  buyerId: number
  sellerId: number
  productId: number
  skuId: number
  /** Price of the SKU without the negotiation. */
  regularPrice: number
  price: number
  offeredBy: OfferSide
  remarks: string
  state: ExistingOfferState
  /** Number of refusals left, by either side. At 0, the buyer can't make another offer. */
  refusalsLeft: number
  /** The seller's latest price. */
  sellerPrice?: number
  time: Date
  /** The side that hasn't seen the latest change. */
  unseenBy?: OfferSide
  /** Sides that have removed the offer from their list. */
  hiddenFrom: OfferSide[]
  /** Order placed at the agreed price, which is valid for one order only. */
  orderId?: number
}

const sides = Object.values(OfferSide)
const otherSide = (side: OfferSide) => (side === OfferSide.buyer ? OfferSide.seller : OfferSide.buyer)

/** Stores the latest offer of each negotiation: a new offer replaces the previous one. */
export class Offers extends Table<Offer> {
  constructor() {
    super('该议价已有新的进展，请刷新后查看')
  }

  /** Offers in the user's list as a buyer or as a seller, newest first. */
  of = (userId: number, side: OfferSide) =>
    this.all()
      .filter((it) => (side === OfferSide.buyer ? it.buyerId : it.sellerId) === userId && !it.hiddenFrom.includes(side))
      .reverse()

  /**
   * Returns the buyer's latest agreed offer for a product or, if there is none, the latest one in another state. Offers
   * whose price has been used by an order are ignored.
   */
  findCurrent(buyerId: number, productId: number): Row<Offer> | undefined {
    const offersWithoutOrder = this.all().filter(
      (it) => it.buyerId === buyerId && it.productId === productId && !it.orderId,
    )
    return offersWithoutOrder.filter(({ state }) => state === agreed).at(-1) ?? offersWithoutOrder.at(-1)
  }
  /** Returns the offer whose agreed price applies to the buyer's next order of this SKU. */
  findAgreed(buyerId: number, productId: number, skuId: number): Row<Offer> | undefined {
    const currentOffer = this.findCurrent(buyerId, productId)
    return currentOffer?.state === agreed && currentOffer.skuId === skuId ? currentOffer : undefined
  }

  /** Adds an offer, which replaces the one with `previousId`. */
  make(offer: Omit<Offer, 'state' | 'time' | 'unseenBy' | 'hiddenFrom'>, previousId?: number, time = new Date()) {
    if (previousId) this.remove(previousId)
    return this.add({ ...offer, state: pending, time, unseenBy: otherSide(offer.offeredBy), hiddenFrom: [] })
  }
  /** Accepts or refuses the other side's offer. Repeating a response has no effect. */
  respond(id: number, userId: number, state: typeof agreed | typeof refused) {
    const offer = this.get(id)
    const { offeredBy, buyerId, sellerId, refusalsLeft } = offer
    if (userId !== (offeredBy === OfferSide.buyer ? sellerId : buyerId)) throw new ApiError('请等待对方的答复')
    if (offer.state === state) return
    if (offer.state !== pending) throw new ApiError('该议价已处理')
    this.put(id, {
      ...offer,
      state,
      refusalsLeft: state === refused ? refusalsLeft - 1 : refusalsLeft,
      unseenBy: offeredBy,
    })
  }
  change(id: number, fields: Partial<Offer>) {
    this.put(id, { ...this.get(id), ...fields })
  }

  /** Records that an order uses the agreed prices of these lines. */
  markPricesUsed(buyerId: number, lines: { productId: number; skuId: number }[], orderId: number) {
    for (const { productId, skuId } of lines) {
      const agreedOffer = this.findAgreed(buyerId, productId, skuId)
      if (agreedOffer) this.change(agreedOffer.id, { orderId })
    }
  }
  /** Makes the agreed prices available again after their order was cancelled. */
  releasePrices(orderId: number) {
    for (const offer of this.all()) if (offer.orderId === orderId) this.change(offer.id, { orderId: undefined })
  }
}

/** Number of the user's unseen offers by notice type. */
export function countUnseenOffers(offers: Offers, userId: number): Record<number, number> {
  const noticeTypes = sides.flatMap((side) =>
    unseenOffers(offers, userId, side).map(({ state }) => offerNoticeTypes[side][state]),
  )
  return Object.fromEntries(noticeTypes.map((type) => [type, noticeTypes.filter((it) => it === type).length]))
}
export function markOffersSeen(offers: Offers, userId: number, noticeTypes: number[]) {
  for (const side of sides)
    for (const { id, state } of unseenOffers(offers, userId, side))
      if (noticeTypes.includes(offerNoticeTypes[side][state])) offers.change(id, { unseenBy: undefined })
}
const unseenOffers = (offers: Offers, userId: number, side: OfferSide) =>
  offers.of(userId, side).filter(({ unseenBy }) => unseenBy === side)
