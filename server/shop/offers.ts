import { type MadeOfferState, offerNotices, OfferSide } from '../../src/types/offers'
import { OfferState } from '../../src/types/shop'
import { Refusal } from '../refusal'
import { type Row, Table } from '../table'

const { pending, agreed, refused } = OfferState

/** The price that a buyer or a seller has named last for some goods. Amounts are in cents. */
export interface Offer {
  buyerId: number
  sellerId: number
  productId: number
  skuId: number
  /** What the goods cost without an offer. */
  source: number
  price: number
  by: OfferSide
  remarks: string
  state: MadeOfferState
  /** How often the buyer may still be refused. */
  bidsLeft: number
  /** The least for which the seller has offered the goods so far. */
  asked?: number
  time: Date
  /** The side that hasn't seen yet how it stands. */
  unseenBy?: OfferSide
  /** Those who have taken it off their lists. */
  hiddenFrom: OfferSide[]
  /** The order that was made at the agreed price; it serves once. */
  orderId?: number
}

const otherSide = (side: OfferSide) => (side === OfferSide.buyer ? OfferSide.seller : OfferSide.buyer)

/** What buyers and sellers offer each other. An answer with a price takes the place of the offer that it answers. */
export class Offers extends Table<Offer> {
  constructor() {
    super('该议价已有新的进展，请刷新后查看')
  }

  /** Everything in which somebody takes a side, the latest first. */
  of = (user: number, side: OfferSide) =>
    this.all()
      .filter((it) => (side === OfferSide.buyer ? it.buyerId : it.sellerId) === user && !it.hiddenFrom.includes(side))
      .reverse()

  /** How far a buyer has come with some goods. An agreement holds until an order has used it. */
  current(buyer: number, product: number): Row<Offer> | undefined {
    const open = this.all().filter((it) => it.buyerId === buyer && it.productId === product && !it.orderId)
    return open.filter(({ state }) => state === agreed).at(-1) ?? open.at(-1)
  }
  /** For what a buyer may have some goods, if the seller has agreed to a price. */
  agreed(buyer: number, product: number, sku: number): Row<Offer> | undefined {
    const current = this.current(buyer, product)
    return current?.state === agreed && current.skuId === sku ? current : undefined
  }

  /** Somebody names a price, for the first time or in answer to an offer. */
  make(offer: Omit<Offer, 'state' | 'time' | 'unseenBy' | 'hiddenFrom'>, answered?: number, time = new Date()) {
    if (answered) this.remove(answered)
    return this.add({ ...offer, state: pending, time, unseenBy: otherSide(offer.by), hiddenFrom: [] })
  }
  /** Somebody takes or refuses what the other side has offered. The same answer twice counts once. */
  answer(id: number, user: number, state: typeof agreed | typeof refused) {
    const offer = this.get(id)
    const { by, buyerId, sellerId, bidsLeft } = offer
    if (user !== (by === OfferSide.buyer ? sellerId : buyerId)) throw new Refusal('请等待对方的答复')
    if (offer.state === state) return
    if (offer.state !== pending) throw new Refusal('该议价已处理')
    this.put(id, { ...offer, state, bidsLeft: state === refused ? bidsLeft - 1 : bidsLeft, unseenBy: by })
  }
  change(id: number, fields: Partial<Offer>) {
    this.put(id, { ...this.get(id), ...fields })
  }

  /** An order has been made at agreed prices; when it is cancelled, they hold again. */
  use(buyer: number, lines: { productId: number; skuId: number }[], orderId: number) {
    for (const { productId, skuId } of lines) {
      const used = this.agreed(buyer, productId, skuId)
      if (used) this.change(used.id, { orderId })
    }
  }
  release(order: number) {
    for (const { id, orderId } of this.all()) if (orderId === order) this.change(id, { orderId: undefined })
  }
}

/** How many offers a user hasn't seen as they stand now, by the kinds of their notices. */
export function offerNews(offers: Offers, user: number): Record<number, number> {
  const news = sides.flatMap((side) => unseen(offers, user, side).map(({ state }) => offerNotices[side][state]))
  return Object.fromEntries(news.map((kind) => [kind, news.filter((it) => it === kind).length]))
}
export function seeOffers(offers: Offers, user: number, kinds: number[]) {
  for (const side of sides)
    for (const { id, state } of unseen(offers, user, side))
      if (kinds.includes(offerNotices[side][state])) offers.change(id, { unseenBy: undefined })
}
const sides = Object.values(OfferSide)
const unseen = (offers: Offers, user: number, side: OfferSide) =>
  offers.of(user, side).filter(({ unseenBy }) => unseenBy === side)
