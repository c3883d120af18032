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
import { endpointWithId } from '../../src/types/endpoint'
import { OfferSide } from '../../src/types/offers'
import { DeliveryMode, OfferState } from '../../src/types/shop'

const { buyer, seller } = OfferSide
const { pending, agreed, refused, open } = OfferState
const [BUYER, SELLER] = ['13800000001', '13800000002']
/** Products open to offers, at 102 and 187 yuan. The server responds for the seller of the second one. */
const [SELLER_WITH_ACCOUNT_COPY, SIMULATED_SELLER_COPY] = [1021, 1012]

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  connect()
  signInUser(BUYER)
})
afterEach(() => vi.useRealTimers())

const sendOffer = (productId: number, price: string, pid?: unknown) =>
  call('POST', bargaining_send, {
    productId,
    skuId: productId * 10,
    sourcePrice: 1,
    price,
    type: buyer,
    pid: pid as number,
  })
const latestOffer = async (isMyBid: OfferSide, isDeleted: 0 | 1 = 0) =>
  (await callServer('GET', bargaining_list, { page: 1, limit: 10, isMyBid, isDeleted })).list![0]!
const offerStatus = async (id: number) => {
  const { negotiateState, isBargain, salePrice } = await callServer('GET', product_detail, { id })
  return { negotiateState, isBargain, salePrice }
}
const unseenCounts = async (types: string) =>
  (await callServer('GET', fabulous_auditCount, { types })).map((it) => it.seeCount)

test('an agreed price applies to one order, and applies again when that order is cancelled', async () => {
  expect((await sendOffer(SELLER_WITH_ACCOUNT_COPY, '60')).ok).toBe(true)
  expect(await offerStatus(SELLER_WITH_ACCOUNT_COPY)).toMatchObject({ negotiateState: pending, salePrice: 102 })
  const ownOffer = await latestOffer(buyer)
  expect(ownOffer).toMatchObject({ price: 60, sourcePrice: 102, isConsent: 0, isBargaining: 0, nickName: '黑胶老唐' })
  expect((await sendOffer(SELLER_WITH_ACCOUNT_COPY, '61')).ok).toBe(false)
  expect((await sendOffer(SELLER_WITH_ACCOUNT_COPY, '61', ownOffer.id)).ok).toBe(false)
  expect((await call('POST', bargaining_agree, { id: ownOffer.id })).ok).toBe(false)

  signInUser(SELLER)
  expect(await latestOffer(seller)).toMatchObject({
    id: ownOffer.id,
    isConsent: 1,
    isBargaining: 1,
    nickName: '唱片散步者',
  })
  expect((await sendOffer(SELLER_WITH_ACCOUNT_COPY, '80.50', ownOffer.id)).ok).toBe(true)
  signInUser(BUYER)
  expect((await call('POST', bargaining_agree, { id: ownOffer.id })).ok).toBe(false)
  const counter = await latestOffer(buyer)
  expect(counter).toMatchObject({ price: 80.5, type: seller, isConsent: 1 })
  await callServer('POST', bargaining_agree, { id: counter.id })
  await callServer('POST', bargaining_agree, { id: counter.id })
  expect(await offerStatus(SELLER_WITH_ACCOUNT_COPY)).toMatchObject({ negotiateState: agreed, salePrice: 80.5 })

  const ids = await callServer('POST', purchase_buy, { productId: SELLER_WITH_ACCOUNT_COPY, quantity: 1 })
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
  expect(await offerStatus(SELLER_WITH_ACCOUNT_COPY)).toMatchObject({ negotiateState: open, salePrice: 102 })
  expect((await latestOffer(buyer, 1)).id).toBe(counter.id)
  await callServer('POST', order_cancel, { id })
  expect(await offerStatus(SELLER_WITH_ACCOUNT_COPY)).toMatchObject({ negotiateState: agreed, salePrice: 80.5 })

  signInUser(SELLER)
  expect(await unseenCounts('28,29')).toEqual([1, 1])
  await callServer('POST', fabulous_auditUpdateIsSee, { types: [29] })
  expect(await unseenCounts('28,29')).toEqual([1, 0])
})

test('simulated sellers refuse an offer, accept it or make a counter-offer half-way', async () => {
  const offerAndWait = async (price: string, pid?: unknown) => {
    await sendOffer(SIMULATED_SELLER_COPY, price, pid)
    vi.setSystemTime(Date.now() + 7000)
    const { isAgree, price: offeredPrice, bargainingNo, id } = await latestOffer(buyer)
    return { isAgree, price: offeredPrice, bargainingNo, id }
  }
  const refusedOffer = await offerAndWait('90')
  expect(refusedOffer).toMatchObject({ isAgree: refused, bargainingNo: 2 })
  expect(await offerStatus(SIMULATED_SELLER_COPY)).toMatchObject({ negotiateState: refused, isBargain: true })
  const counter = await offerAndWait('140', refusedOffer.id)
  expect(counter).toMatchObject({ isAgree: pending, price: 164 })
  expect(await offerAndWait('164', counter.id)).toMatchObject({ isAgree: agreed, price: 164 })
})

test('after three refusals the buyer can delete the offer, but not make another one', async () => {
  for (const price of ['1', '2', '3']) {
    await sendOffer(SELLER_WITH_ACCOUNT_COPY, price)
    signInUser(SELLER)
    await callServer('POST', bargaining_refuse, { id: (await latestOffer(seller)).id })
    signInUser(BUYER)
  }
  const { id, bargainingNo } = await latestOffer(buyer)
  expect(bargainingNo).toBe(0)
  await callServer('DELETE', endpointWithId(bargaining_delete, id))
  expect((await latestOffer(buyer)).id).not.toBe(id)
  expect((await sendOffer(SELLER_WITH_ACCOUNT_COPY, '100')).ok).toBe(false)
  expect(await offerStatus(SELLER_WITH_ACCOUNT_COPY)).toMatchObject({ negotiateState: refused, isBargain: false })
})

test.each([
  ['1.2.3', '请输入正确的价格'],
  ['-5', '请输入正确的价格'],
  ['12.345', '请输入两位小数的价格'],
  ['102.01', '你输入的价格高于商品本来价格，请确认输入的价格是否正确'],
])('rejects %s as a price', async (price, message) => {
  expect((await sendOffer(SELLER_WITH_ACCOUNT_COPY, price)).ok).toBe(false)
  expect(toast.value?.message).toBe(message)
})
