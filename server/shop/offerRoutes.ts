import type { Id } from '../../src/types/account'
import {
  bargaining_agree,
  bargaining_delete,
  bargaining_list,
  bargaining_refuse,
  bargaining_send,
} from '../../src/types/endpoints'
import { endpointWithId } from '../../src/types/endpoint'
import { type OfferDraft, type OfferFilter, OfferSide, type PriceOffer } from '../../src/types/offers'
import { OfferState } from '../../src/types/shop'
import { toCents, isAmount } from '../../src/utils/money'
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import type { Row } from '../table'
import { timeText } from '../time'
import type { World } from '../world'
import type { Offer } from './offers'
import { makeCounterOffer, makeBuyerOffer } from './offerSteps'
import { toYuan } from './prices'

/** Builds the response for one side of the negotiation. Only the side that received the latest price can respond. */
function toOfferResponse({ accounts, products }: World, offer: Row<Offer>, side: OfferSide): PriceOffer {
  const { id, title, pic } = products.get(offer.productId)
  const otherUser = accounts.byId(side === OfferSide.buyer ? offer.sellerId : offer.buyerId)
  const canRespond = offer.state === OfferState.pending && offer.offeredBy !== side
  return {
    id: offer.id,
    productId: id,
    product: { id, title, pic },
    skuId: offer.skuId,
    sourcePrice: toYuan(offer.regularPrice),
    price: toYuan(offer.price),
    remarks: offer.remarks,
    type: offer.offeredBy,
    isAgree: offer.state,
    bargainingNo: offer.refusalsLeft,
    isConsent: canRespond ? 1 : 0,
    isBargaining: canRespond ? 1 : 0,
    nickName: otherUser?.nickName,
    avatar: otherUser?.avatar,
    createDate: timeText(offer.time),
  }
}

function listOffers(request: ApiRequest<OfferFilter>) {
  const side = request.number('isMyBid') === OfferSide.seller ? OfferSide.seller : OfferSide.buyer
  const state = request.text('isAgree')
  // Despite its name, `isDeleted` selects the offers whose price an order has used.
  const isUsed = request.number('isDeleted') === 1
  const matchingOffers = request.world.offers
    .of(request.requireUser().id, side)
    .filter((it) => Boolean(it.orderId) === isUsed && (!state || it.state === Number(state)))
  return { list: request.paginate(matchingOffers).map((it) => toOfferResponse(request.world, it, side)) }
}

function parsePrice(text: string): number {
  if (!isAmount(text)) throw new ApiError('请输入正确的价格')
  if (/\.\d{3}/.test(text)) throw new ApiError('请输入两位小数的价格')
  return toCents(text)
}

/** Makes an offer or, with `pid`, a counter-offer. Ignores the regular price and the side that the request contains. */
function sendOffer(request: ApiRequest<OfferDraft>) {
  const { world } = request
  const fields = {
    userId: request.requireUser().id,
    price: parsePrice(request.text('price')),
    remarks: request.text('remarks').trim(),
  }
  const previousId = request.number('pid')
  if (previousId) makeCounterOffer(world, previousId, fields)
  else makeBuyerOffer(world, { ...fields, productId: request.number('productId'), skuId: request.number('skuId') })
  return null
}

const respondWith =
  (state: typeof OfferState.agreed | typeof OfferState.refused) => (request: ApiRequest<{ id: Id }>) => {
    request.world.offers.respond(request.number('id'), request.requireUser().id, state)
    return null
  }

function hideOffer(request: ApiRequest) {
  const { offers } = request.world
  const { id: userId } = request.requireUser()
  const { id, buyerId, sellerId, state, hiddenFrom } = offers.get(request.number('id'))
  if (userId !== buyerId && userId !== sellerId) throw new ApiError('该议价不存在')
  if (state !== OfferState.refused) throw new ApiError('只能删除已拒绝的议价')
  offers.change(id, { hiddenFrom: [...hiddenFrom, userId === buyerId ? OfferSide.buyer : OfferSide.seller] })
  return null
}

/** Endpoints for negotiating prices between buyers and sellers. */
export function offerRoutes({ get, post, delete: remove }: Endpoints) {
  get(bargaining_list, listOffers)
  post(bargaining_send, sendOffer)
  post(bargaining_agree, respondWith(OfferState.agreed))
  post(bargaining_refuse, respondWith(OfferState.refused))
  remove(endpointWithId(bargaining_delete, ':id'), hideOffer)
}
