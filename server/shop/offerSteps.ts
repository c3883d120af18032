/** Steps of a price negotiation, including the automatic responses of sellers without an account. */
import { OfferSide } from '../../src/types/offers'
import { OfferState } from '../../src/types/shop'
import { isSimulated } from '../orders/simulated'
import { ApiError } from '../apiError'
import type { Row } from '../table'
import type { World } from '../world'
import type { Offer } from './offers'
import { checkPurchase } from './products'
import { supplierOf } from './suppliers'

/** Number of refusals after which a buyer can't make another offer for the product. */
const MAX_REFUSALS = 3
const SELLER_RESPONSE_SECONDS = 6

/** `price` is in cents. */
interface OfferFields {
  userId: number
  productId: number
  skuId: number
  price: number
  remarks: string
}

/**
 * Throws if `side` can't make the next offer after `offer`, the latest one. After a refusal, only the buyer can. While
 * `offer` is pending, only the other side can, with a counter-offer.
 */
function checkTurn(offer: Offer, side: OfferSide, { isCounterOffer }: { isCounterOffer: boolean }) {
  const { state, offeredBy, refusalsLeft } = offer
  if (state === OfferState.agreed) throw new ApiError('议价已被同意，可以直接购买')
  if (state === OfferState.refused && (side === OfferSide.seller || refusalsLeft < 1))
    throw new ApiError('议价被拒绝，不能再议价')
  if (state === OfferState.pending && (offeredBy === side || !isCounterOffer))
    throw new ApiError('该商品已在议价中，请等待对方的答复')
}

/** Makes a buyer's first offer for a product, or a new one after a refusal. */
export function makeBuyerOffer(
  world: World,
  { userId, productId, skuId, price, remarks }: OfferFields,
  time?: Date,
): Row<Offer> {
  const { products, offers, accounts } = world
  const goods = products.get(productId)
  const sku = products.getSku(productId, skuId)
  const sellerId = supplierOf(accounts, goods.supplierId).userId
  if (!goods.terms.isBargaining || !sellerId) throw new ApiError('此商品未开启议价')
  if (sellerId === userId) throw new ApiError('自己不能议价自己的商品')
  checkPurchase(goods, sku, 1)
  const previousOffer = offers.findCurrent(userId, productId)
  if (previousOffer) checkTurn(previousOffer, OfferSide.buyer, { isCounterOffer: false })
  const negotiation = { buyerId: userId, sellerId, productId, skuId, regularPrice: sku.price }
  const { sellerPrice, refusalsLeft = MAX_REFUSALS } = previousOffer ?? {}
  return makeOffer(
    world,
    { ...negotiation, offeredBy: OfferSide.buyer, price, remarks, refusalsLeft, sellerPrice },
    previousOffer?.id,
    time,
  )
}

/** Replaces an offer with one at another price: as a response to it, or as the buyer's next attempt after a refusal. */
export function makeCounterOffer(
  world: World,
  offerId: number,
  { userId, price, remarks }: Pick<OfferFields, 'userId' | 'price' | 'remarks'>,
  time?: Date,
) {
  const offer = world.offers.get(offerId)
  const side = offer.sellerId === userId ? OfferSide.seller : OfferSide.buyer
  if (side === OfferSide.buyer && offer.buyerId !== userId) throw new ApiError('该议价不存在')
  checkTurn(offer, side, { isCounterOffer: true })
  const sellerPrice = side === OfferSide.seller ? price : offer.sellerPrice
  return makeOffer(world, { ...offer, offeredBy: side, price, remarks, sellerPrice }, offerId, time)
}

type NewOffer = Parameters<World['offers']['make']>[0]
/** Stores an offer, which replaces the one with `previousId`, and schedules the response of a simulated seller. */
function makeOffer(world: World, offer: NewOffer, previousId?: number, time?: Date): Row<Offer> {
  if (offer.price > offer.regularPrice) throw new ApiError('你输入的价格高于商品本来价格，请确认输入的价格是否正确')
  const storedOffer = world.offers.make(offer, previousId, time)
  const supplier = world.products.get(offer.productId).supplierId
  if (offer.offeredBy === OfferSide.buyer && isSimulated(world, { supplier }))
    world.scheduler.later(SELLER_RESPONSE_SECONDS, () => simulateSeller(world, storedOffer))
  return storedOffer
}

/**
 * Responds for a seller without an account. Refuses offers below half of the regular price, and accepts those that
 * reach 90 % of it or the seller's own last price. Otherwise proposes a price half-way between the two sides, rounded
 * up to whole yuan.
 */
function simulateSeller(world: World, { id, sellerId, price, regularPrice, sellerPrice = regularPrice }: Row<Offer>) {
  if (price < regularPrice / 2) world.offers.respond(id, sellerId, OfferState.refused)
  else if (price >= Math.min(sellerPrice, regularPrice * 0.9)) world.offers.respond(id, sellerId, OfferState.agreed)
  else {
    const halfWay = Math.ceil((price + sellerPrice) / 200) * 100
    makeCounterOffer(world, id, {
      userId: sellerId,
      price: Math.min(sellerPrice, halfWay),
      remarks: '盘况很好，这个价可以马上发货',
    })
  }
}
