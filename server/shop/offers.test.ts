import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { connect, signInUser } from '../../tests/support/app'
import { callServer } from '../../tests/support/server'
import { call } from '../../src/kit/http'
import { notice } from '../../src/kit/notices'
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
import { endpointOf } from '../../src/types/endpoint'
import { OfferSide } from '../../src/types/offers'
import { DeliveryMode, OfferState } from '../../src/types/shop'

const { buyer, seller } = OfferSide
const { pending, agreed, refused, open } = OfferState
const [BUYER, SELLER] = ['13800000001', '13800000002']
/** Copies open to offers, at 102 and 187 yuan: of the seller with an account, and of one that the server acts for. */
const [OWN, PLAYED] = [1021, 1012]

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  connect()
  signInUser(BUYER)
})
afterEach(() => vi.useRealTimers())

const bid = (productId: number, price: string, pid?: unknown) =>
  call('POST', bargaining_send, {
    productId,
    skuId: productId * 10,
    sourcePrice: 1,
    price,
    type: buyer,
    pid: pid as number,
  })
const latest = async (isMyBid: OfferSide, isDeleted: 0 | 1 = 0) =>
  (await callServer('GET', bargaining_list, { page: 1, limit: 10, isMyBid, isDeleted })).list![0]!
const standing = async (id: number) => {
  const { negotiateState, isBargain, salePrice } = await callServer('GET', product_detail, { id })
  return { negotiateState, isBargain, salePrice }
}
const news = async (types: string) => (await callServer('GET', fabulous_auditCount, { types })).map((it) => it.seeCount)

test('an agreed price applies to one order, and applies again when that order is cancelled', async () => {
  expect((await bid(OWN, '60')).ok).toBe(true)
  expect(await standing(OWN)).toMatchObject({ negotiateState: pending, salePrice: 102 })
  const mine = await latest(buyer)
  expect(mine).toMatchObject({ price: 60, sourcePrice: 102, isConsent: 0, isBargaining: 0, nickName: '黑胶老唐' })
  expect((await bid(OWN, '61')).ok).toBe(false)
  expect((await bid(OWN, '61', mine.id)).ok).toBe(false)
  expect((await call('POST', bargaining_agree, { id: mine.id })).ok).toBe(false)

  signInUser(SELLER)
  expect(await latest(seller)).toMatchObject({ id: mine.id, isConsent: 1, isBargaining: 1, nickName: '唱片散步者' })
  expect((await bid(OWN, '80.50', mine.id)).ok).toBe(true)
  signInUser(BUYER)
  expect((await call('POST', bargaining_agree, { id: mine.id })).ok).toBe(false)
  const counter = await latest(buyer)
  expect(counter).toMatchObject({ price: 80.5, type: seller, isConsent: 1 })
  await callServer('POST', bargaining_agree, { id: counter.id })
  await callServer('POST', bargaining_agree, { id: counter.id })
  expect(await standing(OWN)).toMatchObject({ negotiateState: agreed, salePrice: 80.5 })

  const ids = await callServer('POST', purchase_buy, { productId: OWN, quantity: 1 })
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
  expect(await standing(OWN)).toMatchObject({ negotiateState: open, salePrice: 102 })
  expect((await latest(buyer, 1)).id).toBe(counter.id)
  await callServer('POST', order_cancel, { id })
  expect(await standing(OWN)).toMatchObject({ negotiateState: agreed, salePrice: 80.5 })

  signInUser(SELLER)
  expect(await news('28,29')).toEqual([1, 1])
  await callServer('POST', fabulous_auditUpdateIsSee, { types: [29] })
  expect(await news('28,29')).toEqual([1, 0])
})

test('simulated sellers refuse an offer, accept it or make a counter-offer half-way', async () => {
  const answered = async (price: string, pid?: unknown) => {
    await bid(PLAYED, price, pid)
    vi.setSystemTime(Date.now() + 7000)
    const { isAgree, price: named, bargainingNo, id } = await latest(buyer)
    return { isAgree, price: named, bargainingNo, id }
  }
  const no = await answered('90')
  expect(no).toMatchObject({ isAgree: refused, bargainingNo: 2 })
  expect(await standing(PLAYED)).toMatchObject({ negotiateState: refused, isBargain: true })
  const counter = await answered('140', no.id)
  expect(counter).toMatchObject({ isAgree: pending, price: 164 })
  expect(await answered('164', counter.id)).toMatchObject({ isAgree: agreed, price: 164 })
})

test('after three refusals the buyer can delete the offer, but not make another one', async () => {
  for (const price of ['1', '2', '3']) {
    await bid(OWN, price)
    signInUser(SELLER)
    await callServer('POST', bargaining_refuse, { id: (await latest(seller)).id })
    signInUser(BUYER)
  }
  const { id, bargainingNo } = await latest(buyer)
  expect(bargainingNo).toBe(0)
  await callServer('DELETE', endpointOf(bargaining_delete, id))
  expect((await latest(buyer)).id).not.toBe(id)
  expect((await bid(OWN, '100')).ok).toBe(false)
  expect(await standing(OWN)).toMatchObject({ negotiateState: refused, isBargain: false })
})

test.each([
  ['1.2.3', '请输入正确的价格'],
  ['-5', '请输入正确的价格'],
  ['12.345', '请输入两位小数的价格'],
  ['102.01', '你输入的价格高于商品本来价格，请确认输入的价格是否正确'],
])('rejects %s as a price', async (price, why) => {
  expect((await bid(OWN, price)).ok).toBe(false)
  expect(notice.value?.message).toBe(why)
})
