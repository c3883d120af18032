import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { RefundMethod, RefundType } from '../src/types/refund'
import { ListingKind } from '../src/types/shop'
import { activePage, usePhone } from './support/browser'
import { callApi, fetchOrders, submitOrder, tap } from './support/buyer'

const openPhone = usePhone()
const [BUYER, SELLER] = ['13800000001', '13800000002']

const waitForText = (phone: Page, text: string | RegExp) => activePage(phone).getByText(text).first().waitFor()
const packagePhoto = {
  name: 'packed.svg',
  mimeType: 'image/svg+xml',
  buffer: Buffer.from('<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"><path d="M0 0h9v9z"/></svg>'),
}

/** Copy of a record that the seller offers. */
interface RecordListing {
  productId: number
  salePrice: number
  stock: number
}

/** Buys a record from the seller and returns the order id. */
async function buy(phone: Page): Promise<number> {
  const listPath = `/api/v3/supplierProduct/list?userId=301&searchType=${ListingKind.records}&limit=30`
  const listings = await callApi<RecordListing[]>(phone, BUYER, listPath)
  // The buyer's balance must cover the price.
  const listing = listings.find(({ stock, salePrice }) => stock > 0 && Number(salePrice) < 120)!
  await phone.goto(`/#/product/detail/detail?id=${listing.productId}`)
  await tap(phone, '立即购买')
  await phone.locator('.van-popup').getByRole('button', { name: '立即购买' }).click()
  await submitOrder(phone)
  await phone.getByRole('button', { name: '确定' }).click()
  await waitForText(phone, '支付成功')
  return (await fetchOrders(phone, BUYER))[0]!.id
}

/** Ships the first order in the seller's order list. */
async function ship(phone: Page) {
  await activePage(phone).getByRole('tab', { name: '待发货' }).click()
  await tap(phone, '发货')
  await tap(phone, '快递公司')
  await phone.getByRole('button', { name: '中通快递' }).click()
  await activePage(phone).getByLabel('快递单号').fill('78001234')
  const chooser = phone.waitForEvent('filechooser')
  // The button for adding pictures shows how many there are.
  await tap(phone, '（0/15）')
  await (await chooser).setFiles([packagePhoto])
  await tap(phone, '确定')
  await phone.getByRole('button', { name: '确认发货' }).click()
  await waitForText(phone, '我卖出的')
}

/**
 * Completes one step of the open after-sales request as the seller: opens its sheet, confirms it and the dialog that
 * follows, and waits for the request's new state.
 */
async function completeReturnStep(phone: Page, openButton: string, confirmButton: string, newState: string) {
  await tap(phone, openButton)
  await phone.getByRole('dialog').getByRole('button', { name: confirmButton, exact: true }).click()
  await phone
    .getByRole('dialog')
    .filter({ hasText: '提示' })
    .getByRole('button', { name: /确[定认]/ })
    .click()
  await waitForText(phone, newState)
}

test('a seller ships a record, the buyer returns it, and the refund is paid once despite a dropped response', async () => {
  const [buyer, seller] = [await openPhone('', BUYER), await openPhone('', SELLER)]
  const orderId = await buy(buyer)
  await seller.goto('/#/supplier/order/order')
  await ship(seller)

  await buyer.goto(`/#/mine/orderDet/orderDet?id=${orderId}`)
  await waitForText(buyer, '中通快递')
  await tap(buyer, '确认收货')
  await buyer.getByRole('button', { name: '确定' }).click()
  await expect.poll(async () => (await fetchOrders(buyer, BUYER))[0]!.stateName).toBe('已完成')

  const returnRequest = {
    orderId: String(orderId),
    refundType: String(RefundType.goods),
    refundReason: '1',
    refundMethod: String(RefundMethod.byCourier),
    apiType: '1',
  }
  await callApi(buyer, BUYER, '/api/orderRefund/save', returnRequest)
  await seller.goto('/#/supplier/order/order')
  await activePage(seller).getByRole('tab', { name: '售后中心' }).click()
  await activePage(seller).getByRole('link').first().click()
  await completeReturnStep(seller, '售后审核', '审核确认', '待退回商品')
  // The buyer sends the record back and enters the tracking number.
  const refund = (await fetchOrders(buyer, BUYER))[0]!.orderRefundList![0]!
  await buyer.request.put('/api/orderRefund/update', {
    form: { id: refund.id, express: '顺丰速运', expressNo: 'SF1' },
    headers: { authorityToken: `user-${BUYER}` },
  })
  await seller.reload()
  await completeReturnStep(seller, '退货确认', '退货确认', '卖家已收货')
  await completeReturnStep(seller, '售后审核', '审核确认', '待退款')

  let refundRequestCount = 0
  await seller.route('**/api/orderRefund/order/refund', async (route) => {
    refundRequestCount++
    await route.fetch()
    await route.abort()
  })
  await completeReturnStep(seller, '退款审核', '确认', '退款中')
  expect(refundRequestCount).toBe(1)
  await expect.poll(async () => (await fetchOrders(buyer, BUYER))[0]!.stateName, { timeout: 20_000 }).toBe('已退款')
  await seller.reload()
  await waitForText(seller, '已退款')
})
