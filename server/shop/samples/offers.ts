import { OfferState } from '../../../src/types/shop'
import { Scheduler } from '../../scheduler'
import { timeInDays } from '../../time'
import type { People } from '../../users/samples/people'
import type { World } from '../../world'
import { makeCounterOffer, makeBuyerOffer } from '../offerSteps'
import { availableStock } from '../products'

const { agreed, refused } = OfferState

interface SampleOffer {
  /** Index among the seller's products that are open to offers. */
  productIndex: number
  /** Offered price as a fraction of the regular price. */
  priceShare: number
  remarks?: string
  daysAgo: number
  /** The seller's responses. If there are several, the buyer repeats the offer after each refusal. */
  responses?: (typeof agreed | typeof refused | { share: number; remarks: string })[]
}

/** Offers of the sample user. `sellerIndex` 0 is the seller with an account. */
const sampleUserOffers: (SampleOffer & { sellerIndex: number })[] = [
  { sellerIndex: 4, productIndex: 2, priceShare: 0.3, daysAgo: 12, responses: [refused, refused, refused] },
  {
    sellerIndex: 3,
    productIndex: 1,
    priceShare: 0.45,
    remarks: '封套有折痕，可以便宜一点吗？',
    daysAgo: 6,
    responses: [refused],
  },
  { sellerIndex: 2, productIndex: 4, priceShare: 0.92, daysAgo: 2, responses: [agreed] },
  {
    sellerIndex: 1,
    productIndex: 3,
    priceShare: 0.7,
    remarks: '想和另外两张一起买',
    daysAgo: 1,
    responses: [{ share: 0.85, remarks: '盘况很好，最低这个价，今天可以发货' }],
  },
  { sellerIndex: 0, productIndex: 1, priceShare: 0.8, remarks: '找这个版本很久了，可以的话今晚就付款。', daysAgo: 0.1 },
]

/** Offers of other users to the seller with an account. */
const offersToSeller: SampleOffer[] = [
  { productIndex: 6, priceShare: 0.4, daysAgo: 8, responses: [refused] },
  { productIndex: 8, priceShare: 0.9, remarks: '包邮吗？', daysAgo: 3, responses: [agreed] },
  { productIndex: 10, priceShare: 0.65, daysAgo: 1.5, responses: [{ share: 0.8, remarks: '这个价可以' }] },
]

/** Adds an offer with the seller's responses. Automatic responses are disabled. */
export function addSampleOffer(
  world: World,
  userId: number,
  productId: number,
  { priceShare, remarks = '', daysAgo, responses = [] }: Omit<SampleOffer, 'productIndex'>,
) {
  const frozenWorld = { ...world, scheduler: new Scheduler() }
  const sku = world.products.get(productId).skus[0]!
  const priceForShare = (part: number) => Math.round((sku.price * part) / 100) * 100
  for (const answer of responses.length > 0 ? responses : [undefined]) {
    const offer = { userId, productId, skuId: sku.id, price: priceForShare(priceShare), remarks }
    const { id, sellerId } = makeBuyerOffer(frozenWorld, offer, timeInDays(-daysAgo))
    if (typeof answer === 'number') world.offers.respond(id, sellerId, answer)
    else if (answer)
      makeCounterOffer(
        frozenWorld,
        id,
        { userId: sellerId, ...answer, price: priceForShare(answer.share) },
        timeInDays(-daysAgo * 0.7),
      )
  }
}

/** Adds offers in every state, for the sample user and for the seller with an account. */
export function addSampleOffers(world: World, { writerIds, sampleUserId }: People) {
  const productIdAt = (seller: number, place: number) =>
    world.products
      .all()
      .filter(
        ({ supplierId, terms, skus }) =>
          supplierId === writerIds[seller] && terms.isBargaining && availableStock(skus[0]!) > 0,
      )[place]!.id
  for (const [index, it] of offersToSeller.entries())
    addSampleOffer(world, writerIds[30 + index]!, productIdAt(0, it.productIndex), it)
  for (const it of sampleUserOffers)
    addSampleOffer(world, sampleUserId, productIdAt(it.sellerIndex, it.productIndex), it)
}
