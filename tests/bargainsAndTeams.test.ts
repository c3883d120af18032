import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { ActivityType, OrderType } from '../src/types/cart'
import { activePage, retryUntilVisible, usePhone, visit } from './support/browser'
import { callApi, tapInCashierFrame, fetchOrders, submitOrder, tap } from './support/buyer'

const openPhone = usePhone()
/** Id that the product has within the bargain activity. It differs from the product's own id. */
const ACTIVITY_PRODUCT_ID = '501'
/** Member whose regular price is lower than the activity price. Members pay the activity price as well. */
const MEMBER = '13800000001'

const readQuery = (phone: Page) => new URLSearchParams(phone.url().split('?')[1])

/** Submits the order and pays with the balance. If that isn't sufficient, pays the rest at the cashier. */
async function submitAndPay(phone: Page) {
  await submitOrder(phone)
  const confirmBalanceButton = phone.getByRole('button', { name: '确定' })
  const cashier = phone.locator('iframe')
  await confirmBalanceButton.or(cashier).or(activePage(phone).getByText('支付成功')).first().waitFor()
  if (await confirmBalanceButton.isVisible()) await confirmBalanceButton.click()
  await cashier.or(activePage(phone).getByText('支付成功')).first().waitFor()
  if (await cashier.isVisible()) {
    await tapInCashierFrame(phone, '支付')
    await tap(phone, '返回')
  }
  await activePage(phone).getByText('支付成功').waitFor()
}

/** Reloads the page until this text appears, because the participants' actions aren't displayed live. */
const reloadUntilVisible = (phone: Page, text: string) =>
  retryUntilVisible(() => phone.reload(), activePage(phone).getByText(text))

test('a user starts a bargain, friends cut it to its lowest price, and the user buys the product at that price', async () => {
  const phone = await openPhone('#/activity/bargain/index/index', MEMBER)
  const activityRow = activePage(phone).locator('article', { hasText: 'Kitchen Radio' })
  await activityRow.getByText('￥128.04').waitFor()
  await activityRow.click()
  await activePage(phone).locator('.deal').getByText('￥128.04').waitFor()
  await tap(phone, '发起砍价')
  await tap(phone, '立即砍价')
  await phone.getByText(/您砍了/).waitFor()
  const bargainId = readQuery(phone).get('id')!
  // With the id of a bargain as `superiorId`, the request cuts the price of that bargain.
  const fields = { acpId: ACTIVITY_PRODUCT_ID, type: String(ActivityType.bargain), superiorId: bargainId }
  for (const friend of ['13911113001', '13911113002', '13911113003', '13911113004', '13911113005'])
    await callApi(phone, friend, '/api/activity/carterActivityPurchaseRecords', fields)
  await reloadUntilVisible(phone, '立即购买')
  await tap(phone, '立即购买')
  await activePage(phone).locator('.goods').getByText('￥128.04').waitFor()
  await submitAndPay(phone)
  const [order] = await fetchOrders(phone, MEMBER)
  expect(order).toMatchObject({ money: 128.04, orderType: OrderType.bargain })
  await phone.evaluate((id) => (location.hash = `#/activity/bargain/kjDetail/kjDetail?id=${id}`), bargainId)
  await tap(phone, '查看订单详情')
  await activePage(phone).getByText(String(order!.id)).waitFor()
})

test('a user starts a team, pays for the product, sees the team completed, and then joins another team', async () => {
  const phone = await openPhone('#/activity/group/index/index', MEMBER)
  const activityRow = activePage(phone).locator('article', { hasText: 'Kitchen Radio' })
  await activityRow.getByText('￥168.00').waitFor()
  await activityRow.click()
  await tap(phone, /￥168.00\s*发起拼团/)
  await activePage(phone).locator('.goods').getByText('￥168.00').waitFor()
  await submitAndPay(phone)
  const [startedTeamOrder] = await fetchOrders(phone, MEMBER)
  expect(startedTeamOrder).toMatchObject({ money: 168, orderType: OrderType.team, stateName: '待成团' })
  await visit(phone, `#/activity/group/ptDetail/ptDetail?id=${startedTeamOrder!.groupId}`)
  await reloadUntilVisible(phone, '拼团成功啦~')

  await phone.goto('/#/activity/group/detail/detail?acid=301&id=6')
  await activePage(phone).locator('li', { hasText: '去参团' }).first().click()
  await tap(phone, '我要参团')
  await submitAndPay(phone)
  const [joinedTeamOrder] = await fetchOrders(phone, MEMBER)
  expect(joinedTeamOrder!.money).toBe(168)
  expect(joinedTeamOrder!.groupId).not.toBe(startedTeamOrder!.groupId)
  await visit(phone, `#/activity/group/ptDetail/ptDetail?id=${joinedTeamOrder!.groupId}`)
  await reloadUntilVisible(phone, '拼团成功啦~')
})
