import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { connect, signInUser } from '../../tests/support/app'
import { callServer } from '../../tests/support/server'
import { call } from '../../src/kit/http'
import { toast } from '../../src/kit/toasts'
import {
  address_get_default,
  bargaining_agree,
  bargaining_delete,
  bargaining_list,
  bargaining_refuse,
  bargaining_send,
  fabulous_auditCount,
  fabulous_auditUpdateIsSee,
  order_cancel,
  order_create,
  order_detail,
  product_detail,
  purchase_buy,
  purchase_list,
} from '../../src/types/endpoints'
import type { Id } from '../../src/types/account'
import { endpointWithId } from '../../src/types/endpoint'
import { offerNoticeTypes, OfferSide } from '../../src/types/offers'
import { DeliveryMode, OfferState } from '../../src/types/shop'

const { buyer, seller } = OfferSide
const { pending, agreed, refused, open } = OfferState
/** Phone numbers of the users. */
const [BUYER, SELLER] = ['13800000001', '13800000002']
// Ids of used records for which buyers can make offers
/** Sold by `SELLER` for 102 yuan. */
const SELLERS_RECORD = 1021
/** Costs 187 yuan. Its seller has no account, so the server responds to offers after six seconds. */
const SIMULATED_SELLERS_RECORD = 1012

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  connect()
  signInUser(BUYER)
})
afterEach(() => vi.useRealTimers())

/** Makes an offer or, with `previousOfferId`, a counter-offer. */
function sendOffer(productId: number, price: string, previousOfferId?: Id) {
  // Wrong values that the server must ignore.
  const ignoredFields = { sourcePrice: 1, type: buyer }
  const skuId = productId * 10
  return call('POST', bargaining_send, { productId, skuId, price, pid: previousOfferId, ...ignoredFields })
}
/**
 * Returns the latest offer whose price no order uses; with `isUsedInOrder`, the latest one whose price an order uses.
 */
async function fetchLatestOffer(side: OfferSide, { isUsedInOrder = false } = {}) {
  const query = { page: 1, limit: 10, isMyBid: side, isDeleted: isUsedInOrder ? 1 : 0 }
  return (await callServer('GET', bargaining_list, query)).list![0]!
}
const offerStatus = async (id: number) => {
  const { negotiateState, isBargain, salePrice } = await callServer('GET', product_detail, { id })
  return { negotiateState, isBargain, salePrice }
}
const unseenCounts = async (noticeTypes: string) =>
  (await callServer('GET', fabulous_auditCount, { types: noticeTypes })).map((it) => it.seeCount)

test('buyer and seller make offers in turn; the agreed price applies to one order, and again when that order is cancelled', async () => {
  expect((await sendOffer(SELLERS_RECORD, '60')).ok).toBe(true)
  expect(await offerStatus(SELLERS_RECORD)).toMatchObject({ negotiateState: pending, salePrice: 102 })
  const ownOffer = await fetchLatestOffer(buyer)
  expect(ownOffer).toMatchObject({ price: 60, sourcePrice: 102, isConsent: 0, isBargaining: 0, nickName: '黑胶老唐' })
  expect((await sendOffer(SELLERS_RECORD, '61')).ok).toBe(false)
  expect((await sendOffer(SELLERS_RECORD, '61', ownOffer.id)).ok).toBe(false)
  expect((await call('POST', bargaining_agree, { id: ownOffer.id })).ok).toBe(false)

  signInUser(SELLER)
  expect(await fetchLatestOffer(seller)).toMatchObject({
    id: ownOffer.id,
    isConsent: 1,
    isBargaining: 1,
    nickName: '唱片散步者',
  })
  expect((await sendOffer(SELLERS_RECORD, '80.50', ownOffer.id)).ok).toBe(true)
  signInUser(BUYER)
  expect((await call('POST', bargaining_agree, { id: ownOffer.id })).ok).toBe(false)
  const counterOffer = await fetchLatestOffer(buyer)
  expect(counterOffer).toMatchObject({ price: 80.5, type: seller, isConsent: 1 })
  await callServer('POST', bargaining_agree, { id: counterOffer.id })
  // Repeating the request has no effect.
  await callServer('POST', bargaining_agree, { id: counterOffer.id })
  expect(await offerStatus(SELLERS_RECORD)).toMatchObject({ negotiateState: agreed, salePrice: 80.5 })

  const ids = await callServer('POST', purchase_buy, { productId: SELLERS_RECORD, quantity: 1 })
  expect(await callServer('GET', purchase_list, { ids })).toMatchObject([
    { price: 102, isBargaining: 1, negotiatePrice: 80.5 },
  ])
  const address = await callServer('GET', address_get_default)
  const request = {
    ids,
    mode: DeliveryMode.mail,
    orderType: 1,
    node: '',
    merchantId: 1,
    addressId: address.id,
    couponIds: '',
  }
  const id = await callServer('POST', order_create, request)
  expect((await callServer('GET', order_detail, { id })).money).toBe(80.5)
  expect(await offerStatus(SELLERS_RECORD)).toMatchObject({ negotiateState: open, salePrice: 102 })
  expect((await fetchLatestOffer(buyer, { isUsedInOrder: true })).id).toBe(counterOffer.id)
  await callServer('POST', order_cancel, { id })
  expect(await offerStatus(SELLERS_RECORD)).toMatchObject({ negotiateState: agreed, salePrice: 80.5 })

  signInUser(SELLER)
  const [pendingNotice, agreedNotice] = offerNoticeTypes[seller]
  const noticeTypes = `${pendingNotice},${agreedNotice}`
  expect(await unseenCounts(noticeTypes)).toEqual([1, 1])
  await callServer('POST', fabulous_auditUpdateIsSee, { types: [agreedNotice] })
  expect(await unseenCounts(noticeTypes)).toEqual([1, 0])
})

test('simulated sellers refuse low offers, accept high ones, and otherwise make a counter-offer half-way', async () => {
  const offerAndWait = async (price: string, previousOfferId?: Id) => {
    await sendOffer(SIMULATED_SELLERS_RECORD, price, previousOfferId)
    vi.setSystemTime(Date.now() + 7000)
    return fetchLatestOffer(buyer)
  }
  const refusedOffer = await offerAndWait('90')
  // `bargainingNo` is the number of refusals left.
  expect(refusedOffer).toMatchObject({ isAgree: refused, bargainingNo: 2 })
  expect(await offerStatus(SIMULATED_SELLERS_RECORD)).toMatchObject({ negotiateState: refused, isBargain: true })
  const counterOffer = await offerAndWait('140', refusedOffer.id)
  expect(counterOffer).toMatchObject({ isAgree: pending, price: 164 })
  expect(await offerAndWait('164', counterOffer.id)).toMatchObject({ isAgree: agreed, price: 164 })
})

test('after three refusals the buyer can delete the offer, but not make another one', async () => {
  for (const price of ['1', '2', '3']) {
    await sendOffer(SELLERS_RECORD, price)
    signInUser(SELLER)
    await callServer('POST', bargaining_refuse, { id: (await fetchLatestOffer(seller)).id })
    signInUser(BUYER)
  }
  const { id, bargainingNo } = await fetchLatestOffer(buyer)
  expect(bargainingNo).toBe(0)
  await callServer('DELETE', endpointWithId(bargaining_delete, id))
  expect((await fetchLatestOffer(buyer)).id).not.toBe(id)
  expect((await sendOffer(SELLERS_RECORD, '100')).ok).toBe(false)
  expect(await offerStatus(SELLERS_RECORD)).toMatchObject({ negotiateState: refused, isBargain: false })
})

test.each([
  ['1.2.3', '请输入正确的价格'],
  ['-5', '请输入正确的价格'],
  ['12.345', '请输入两位小数的价格'],
  ['102.01', '你输入的价格高于商品本来价格，请确认输入的价格是否正确'],
])('rejects %s as a price', async (price, message) => {
  expect((await sendOffer(SELLERS_RECORD, price)).ok).toBe(false)
  expect(toast.value?.message).toBe(message)
})
