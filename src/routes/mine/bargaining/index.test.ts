import { config } from '@vue/test-utils'
import { beforeEach, expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'
import { dialogs } from '@/kit/dialogs'
import { toast } from '@/kit/toasts'
import { bargaining_agree, bargaining_list, bargaining_send, fabulous_auditUpdateIsSee } from '@/types/endpoints'
import { offerNoticeTypes, OfferSide } from '@/types/offers'
import { OfferState } from '@/types/shop'

// Bottom sheets emit `closed` at the end of their transition, which the default stub never runs.
config.global.stubs = { transition: false }

const ROUTE = 'mine/bargaining/index'
const SELLER_MOBILE = '13800000002'
let connection: ReturnType<typeof connect>
beforeEach(() => {
  connection = connect()
  signInUser()
})

async function open(path = ROUTE, query = {}) {
  const page = await openAppWith(connection, path, query)
  const field = (label: string) => page.app.find<HTMLInputElement>(`.page:not(.covered) [aria-label="${label}"]`)
  return {
    ...page,
    field,
    rows: () => page.app.findAll('.page:not(.covered) li.sec').map((it) => it.text()),
    async submitOffer(price: string) {
      await field('价格').setValue(price)
      await page.press('确认')
    },
    async confirmDialog() {
      dialogs[0]!.answer(true)
      await page.rendered()
    },
  }
}

test('submits an offer once despite a double tap and a dropped response, and keeps the input until the server has confirmed it', async () => {
  const product = await open('product/detail/detail', { id: 1021 })
  await product.press('议价')
  // The field removes the repeated decimal point.
  await product.field('价格').setValue('70..5')
  await product.field('出价理由或条件').setValue('包邮吗？')
  // The server receives the offer, but the responses to it and to the follow-up request are dropped.
  connection.network.droppedPath = 'all'
  void product.tap('确认')
  await product.press('确认')
  expect([product.field('价格').element.value, product.field('出价理由或条件').element.value]).toEqual([
    '70.5',
    '包邮吗？',
  ])
  expect(dialogs).toEqual([])

  connection.network.droppedPath = undefined
  await product.press('确认')
  expect(connection.requestsTo(bargaining_send).map((it) => it.fields)).toEqual([
    { productId: 1021, skuId: 10210, sourcePrice: 102, price: '70.5', type: OfferSide.buyer, remarks: '包邮吗？' },
  ])
  expect(dialogs[0]!.content).toContain('请耐心等候卖家的回复')
  await product.confirmDialog()
  expect(product.readText()).toContain('议价中')
})

test('a seller makes a counter-offer, and the buyer accepts it', async () => {
  signInUser(SELLER_MOBILE)
  const seller = await open()
  await seller.press('我出售的商品')
  expect(seller.rows()[0]).toMatch(/唱片散步者.*429\.00.*出价 ￥343\.00.*优惠 ￥86\.00.*议价中.*拒绝.*出价.*同意/s)
  await seller.press('出价', 'li.sec')
  await seller.submitOffer('400')
  expect(connection.requestsTo(bargaining_send)[0]!.fields).toMatchObject({
    price: '400',
    type: OfferSide.seller,
    pid: expect.anything(),
  })
  expect(dialogs[0]!.content).toContain('请耐心等候买家的回复')
  await seller.confirmDialog()
  expect(seller.rows()[0]).not.toContain('同意')
  seller.app.unmount()

  signInUser()
  const buyer = await open()
  await buyer.press('同意', 'li.sec')
  expect(buyer.rows()[0]).toMatch(/出价 ￥400\.00.*已同意$/s)
})

test('a refused offer can be answered with a new one or deleted, and opening 议价失败 clears its red dot', async () => {
  const offers = await open()
  const tabsWithDot = () => offers.app.findAll('.page:not(.covered) [role="tab"]:has(.dot)').map((it) => it.text())
  await offers.press('拒绝')
  expect(offers.rows()[1]).toMatch(/已拒绝.*删除.*继续出价/s)
  await offers.press('议价失败')
  expect(offers.rows()).toHaveLength(3)
  const refusalNoticeType = offerNoticeTypes[OfferSide.buyer][OfferState.refused]
  expect(connection.requestsTo(fabulous_auditUpdateIsSee)[0]!.fields).toEqual({ types: [refusalNoticeType] })
  expect(tabsWithDot()).toEqual(['我出价的商品', '议价成功'])
  await offers.press('删除')
  await offers.confirmDialog()
  expect(offers.rows()).toHaveLength(2)
})

test('after a failed request, shows the actual state of the offer, and the user can send the new price again', async () => {
  const offers = await open()
  connection.network.responses[bargaining_agree] = new Response('', { status: 504 })
  await offers.press('同意')
  expect(connection.requestsTo(bargaining_list)).toHaveLength(2)
  expect(offers.rows()[1]).toContain('议价中')

  await offers.press('出价')
  connection.network.responses[bargaining_send] = new Response('', { status: 504 })
  await offers.submitOffer('140')
  expect(toast.value?.message).toBe('网络异常，请稍后重试')
  delete connection.network.responses[bargaining_send]
  await offers.press('确认')
  await offers.confirmDialog()
  expect(offers.rows()[0]).toContain('出价 ￥140.00')
})

test("doesn't mistake an offer made on another device for the one that failed", async () => {
  const product = await open('product/detail/detail', { id: 1021 })
  await product.press('议价')
  await callServer('POST', bargaining_send, {
    productId: 1021,
    skuId: 10210,
    sourcePrice: 102,
    price: 40,
    type: OfferSide.buyer,
  })
  connection.network.responses[bargaining_send] = new Response('', { status: 504 })
  await product.submitOffer('70')
  expect([toast.value?.message, dialogs.length]).toEqual(['网络异常，请稍后重试', 0])
})

test('after a dropped response, reports an offer as accepted although the 议价中 tab no longer contains it', async () => {
  const offers = await open()
  await offers.press('议价中')
  connection.network.droppedPath = bargaining_agree
  await offers.press('同意')
  expect([toast.value?.message, offers.rows().some((it) => it.includes('同意'))]).toEqual(['已同意', false])
})
