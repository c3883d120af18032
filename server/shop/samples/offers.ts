import { OfferState } from '../../../src/types/shop'
import { Scheduler } from '../../scheduler'
import { timeInDays } from '../../time'
import type { People } from '../../users/samples/people'
import type { World } from '../../world'
import { makeCounterOffer, makeBid } from '../offerSteps'
import { availableStock } from '../products'

const { agreed, refused } = OfferState

interface SampleOffer {
  /** Index among the seller's products that are open to offers. */
  place: number
  /** Offered price as a fraction of the regular price. */
  share: number
  remarks?: string
  /** Days since the offer was made. */
  ago: number
  /** The seller's responses, each to an offer of its own: agreed, refused or a counter-offer. */
  answers?: (typeof agreed | typeof refused | { share: number; remarks: string })[]
}

/** Offers of the sample user. `seller` is the index of the seller; 0 is the one with an account. */
const bids: (SampleOffer & { seller: number })[] = [
  { seller: 4, place: 2, share: 0.3, ago: 12, answers: [refused, refused, refused] },
  { seller: 3, place: 1, share: 0.45, remarks: '封套有折痕，可以便宜一点吗？', ago: 6, answers: [refused] },
  { seller: 2, place: 4, share: 0.92, ago: 2, answers: [agreed] },
  {
    seller: 1,
    place: 3,
    share: 0.7,
    remarks: '想和另外两张一起买',
    ago: 1,
    answers: [{ share: 0.85, remarks: '盘况很好，最低这个价，今天可以发货' }],
  },
  { seller: 0, place: 1, share: 0.8, remarks: '找这个版本很久了，可以的话今晚就付款。', ago: 0.1 },
]

/** Offers of other users to the seller with an account. */
const received: SampleOffer[] = [
  { place: 6, share: 0.4, ago: 8, answers: [refused] },
  { place: 8, share: 0.9, remarks: '包邮吗？', ago: 3, answers: [agreed] },
  { place: 10, share: 0.65, ago: 1.5, answers: [{ share: 0.8, remarks: '这个价可以' }] },
]

/** Adds an offer with the seller's responses. Automatic responses are disabled. */
export function addSampleOffer(
  world: World,
  userId: number,
  productId: number,
  { share, remarks = '', ago, answers = [] }: Omit<SampleOffer, 'place'>,
) {
  const still = { ...world, scheduler: new Scheduler() }
  const sku = world.products.get(productId).skus[0]!
  const priceAt = (part: number) => Math.round((sku.price * part) / 100) * 100
  for (const answer of answers.length > 0 ? answers : [undefined]) {
    const made = { userId, productId, skuId: sku.id, price: priceAt(share), remarks }
    const { id, sellerId } = makeBid(still, made, timeInDays(-ago))
    if (typeof answer === 'number') world.offers.respond(id, sellerId, answer)
    else if (answer)
      makeCounterOffer(still, id, { userId: sellerId, ...answer, price: priceAt(answer.share) }, timeInDays(-ago * 0.7))
  }
}

/** Adds offers in every state, for the sample user and for the seller with an account. */
export function addSampleOffers(world: World, { writerIds, sampleUserId }: People) {
  const goodsOf = (seller: number, place: number) =>
    world.products
      .all()
      .filter(
        ({ supplierId, terms, skus }) =>
          supplierId === writerIds[seller] && terms.isBargaining && availableStock(skus[0]!) > 0,
      )[place]!.id
  for (const [index, it] of received.entries()) addSampleOffer(world, writerIds[30 + index]!, goodsOf(0, it.place), it)
  for (const it of bids) addSampleOffer(world, sampleUserId, goodsOf(it.seller, it.place), it)
}
