import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import type { Product, Sku } from '../src/types/shop'
import { activePage, retryUntilVisible, usePhone, visit } from './support/browser'
import { callApi, submitOrder, tap } from './support/buyer'

const openPhone = usePhone()
const SELLER = '13900000331'
const VERSION_ID = 201
/** The stand-in server rejects listings whose title contains "退回". */
const REJECTED_TITLE = '退回的首版'
const ACCEPTED_TITLE = '难得的首版'

const waitForText = (phone: Page, text: string | RegExp) => activePage(phone).getByText(text).first().waitFor()
const fill = (phone: Page, label: string, value: string) => activePage(phone).getByLabel(label).fill(value)

const createPhoto = (colour: string) => ({
  name: `${colour}.svg`,
  mimeType: 'image/svg+xml',
  buffer: Buffer.from(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"><path d="M0 0h9v9z" fill="${colour}"/></svg>`,
  ),
})

async function becomeSeller(phone: Page) {
  await tap(phone, '去入驻')
  for (const [label, value] of [
    ['商家名称', '慢转唱片'],
    ['收件人', '许晚'],
    ['退货地址', '小河直街 26 号'],
  ])
    await fill(phone, label!, value!)
  for (const input of await activePage(phone).getByLabel('联系电话').all()) await input.fill(SELLER)
  await tap(phone, '提交')
}

async function selectGrade(phone: Page, rowName: RegExp, grade: string) {
  await tap(phone, rowName)
  const sheet = phone.getByRole('dialog').filter({ hasText: grade })
  await sheet.getByRole('radio', { name: grade, exact: true }).click()
  await sheet.getByRole('button', { name: '确认' }).click()
  await sheet.waitFor({ state: 'hidden' })
}

/** Reloads the seller's listings until this text appears in the tab, because the review takes a few seconds. */
async function waitForTextInTab(phone: Page, tabName: string, text: string) {
  const loadTab = async () => {
    await visit(phone, '#/consignment/consignment/index')
    // Dismiss the dialog that asks new sellers to complete their details.
    await phone.getByRole('button', { name: '取消' }).click()
    await activePage(phone).getByRole('tab', { name: tabName }).click()
  }
  await retryUntilVisible(loadTab, activePage(phone).getByText(text))
}

test('a new seller offers two copies of a record, corrects the rejected listing and sells one copy', async () => {
  const phone = await openPhone(`#/library/version/index?id=${VERSION_ID}`, SELLER)
  await tap(phone, '我要寄卖此唱片')
  await becomeSeller(phone)
  // After the registration, the listing form opens with the version already selected.
  await waitForText(phone, '黑胶唱片LP')
  await fill(phone, '商品标题', REJECTED_TITLE)
  const chooser = phone.waitForEvent('filechooser')
  // The button for adding pictures shows how many there are.
  await tap(phone, '（0/15）')
  await (await chooser).setFiles(['red', 'green', 'blue'].map(createPhoto))
  await fill(phone, '零售价', '66.5')
  await fill(phone, '库存', '2')
  await selectGrade(phone, /^外套评级 /, 'NM')
  await selectGrade(phone, /^唱片评级 /, 'VG+')
  await tap(phone, '确认发布')
  await waitForText(phone, '版本介绍')

  await waitForTextInTab(phone, '审核失败', '名称与实物不符')
  await tap(phone, '编辑')
  await expect.poll(() => activePage(phone).getByLabel('零售价').inputValue()).toBe('66.5')
  await fill(phone, '商品标题', ACCEPTED_TITLE)
  await tap(phone, '提交修改')
  await activePage(phone).getByRole('tab', { name: '审核失败' }).waitFor()
  await waitForTextInTab(phone, '在卖', ACCEPTED_TITLE)

  const buyer = '13800000001'
  const buyerPhone = await openPhone('', buyer)
  const listPath = `/api/product/list?recordLibraryId=${VERSION_ID}&searchTitle=${encodeURIComponent(ACCEPTED_TITLE)}`
  const [product] = await callApi<Product[]>(buyerPhone, buyer, listPath)
  await buyerPhone.goto(`/#/product/detail/detail?id=${product!.id}`)
  await tap(buyerPhone, '立即购买')
  await buyerPhone.locator('.van-popup').getByRole('button', { name: '立即购买' }).click()
  await submitOrder(buyerPhone)
  await buyerPhone.getByRole('button', { name: '确定' }).click()
  await waitForText(buyerPhone, '支付成功')
  const [sku] = await callApi<Sku[]>(buyerPhone, buyer, `/api/product/sku?id=${product!.id}`)
  expect(sku!.stock).toBe(1)
})
