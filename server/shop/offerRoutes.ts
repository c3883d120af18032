import type { Id } from '../../src/types/account'
import {
  bargaining_agree,
  bargaining_delete,
  bargaining_list,
  bargaining_refuse,
  bargaining_send,
} from '../../src/types/endpoints'
import { endpointOf } from '../../src/types/endpoint'
import { type OfferDraft, type OfferFilter, OfferSide, type PriceOffer } from '../../src/types/offers'
import { OfferState } from '../../src/types/shop'
import { cents, isAmount } from '../../src/utils/money'
import type { Asked, Endpoints } from '../answer'
import { Refusal } from '../refusal'
import type { Row } from '../table'
import { timeText } from '../time'
import type { World } from '../world'
import type { Offer } from './offers'
import { answerBid, bid } from './offerSteps'
import { yuan } from './prices'

/** Response row of an offer, as one side sees it. Only the side that received the latest price can respond. */
function offerRow({ accounts, products }: World, offer: Row<Offer>, side: OfferSide): PriceOffer {
  const { id, title, pic } = products.get(offer.productId)
  const other = accounts.byId(side === OfferSide.buyer ? offer.sellerId : offer.buyerId)
  const isAsked = offer.state === OfferState.pending && offer.by !== side ? 1 : 0
  return {
    id: offer.id,
    productId: id,
    product: { id, title, pic },
    skuId: offer.skuId,
    sourcePrice: yuan(offer.source),
    price: yuan(offer.price),
    remarks: offer.remarks,
    type: offer.by,
    isAgree: offer.state,
    bargainingNo: offer.bidsLeft,
    isConsent: isAsked,
    isBargaining: isAsked,
    nickName: other?.nickName,
    avatar: other?.avatar,
    createDate: timeText(offer.time),
  }
}

function list(asked: Asked<OfferFilter>) {
  const side = asked.number('isMyBid') === OfferSide.seller ? OfferSide.seller : OfferSide.buyer
  const state = asked.text('isAgree')
  const isUsed = asked.number('isDeleted') === 1
  const wanted = asked.world.offers
    .of(asked.signedIn().id, side)
    .filter((it) => Boolean(it.orderId) === isUsed && (!state || it.state === Number(state)))
  return { list: asked.page(wanted).map((it) => offerRow(asked.world, it, side)) }
}

function priceIn(text: string): number {
  if (!isAmount(text)) throw new Refusal('请输入正确的价格')
  if (/\.\d{3}/.test(text)) throw new Refusal('请输入两位小数的价格')
  return cents(text)
}

/** Buyer, seller and regular price are determined here; the values in the request are ignored. */
function send(asked: Asked<OfferDraft>) {
  const { world } = asked
  const named = {
    userId: asked.signedIn().id,
    price: priceIn(asked.text('price')),
    remarks: asked.text('remarks').trim(),
  }
  const answered = asked.number('pid')
  if (answered) answerBid(world, answered, named)
  else bid(world, { ...named, productId: asked.number('productId'), skuId: asked.number('skuId') })
  return null
}

const answer = (state: typeof OfferState.agreed | typeof OfferState.refused) => (asked: Asked<{ id: Id }>) => {
  asked.world.offers.answer(asked.number('id'), asked.signedIn().id, state)
  return null
}

function hide(asked: Asked) {
  const { offers } = asked.world
  const { id: user } = asked.signedIn()
  const { id, buyerId, sellerId, state, hiddenFrom } = offers.get(asked.number('id'))
  if (user !== buyerId && user !== sellerId) throw new Refusal('该议价不存在')
  if (state !== OfferState.refused) throw new Refusal('只能删除已拒绝的议价')
  offers.change(id, { hiddenFrom: [...hiddenFrom, user === buyerId ? OfferSide.buyer : OfferSide.seller] })
  return null
}

/** Endpoints for negotiating prices between buyers and sellers. */
export function offerRoutes({ get, post, delete: remove }: Endpoints) {
  get(bargaining_list, list)
  post(bargaining_send, send)
  post(bargaining_agree, answer(OfferState.agreed))
  post(bargaining_refuse, answer(OfferState.refused))
  remove(endpointOf(bargaining_delete, ':id'), hide)
}
