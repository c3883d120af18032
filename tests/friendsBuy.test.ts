import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { activePage, retryUntilVisible, usePhone, visit } from './support/browser'
import { callApi, tapInCashierFrame, fetchOrders, submitOrder, tap } from './support/buyer'

const openPhone = usePhone()
/** Member with a lower regular price. In an activity, the activity price must apply instead. */
const MEMBER = '13800000001'

const readQuery = (phone: Page) => new URLSearchParams(phone.url().split('?')[1])
/** Submits the order. Pays with the balance as far as it goes, and the rest at the cashier. */
async function submitAndPay(phone: Page) {
  await submitOrder(phone)
  const useBalance = phone.getByRole('button', { name: '确定' })
  const cashier = phone.locator('iframe')
  await useBalance.or(cashier).or(activePage(phone).getByText('支付成功')).first().waitFor()
  if (await useBalance.isVisible()) await useBalance.click()
  await cashier.or(activePage(phone).getByText('支付成功')).first().waitFor()
  if (await cashier.isVisible()) {
    await tapInCashierFrame(phone, '支付')
    await tap(phone, '返回')
  }
  await activePage(phone).getByText('支付成功').waitFor()
}
/** Reloads the page until the friends' actions appear. */
const reloadUntilVisible = (phone: Page, text: string) =>
  retryUntilVisible(() => phone.reload(), activePage(phone).getByText(text))

test('friends cut a bargain to its floor price, and the starter buys the product at exactly that price', async () => {
  const phone = await openPhone('#/activity/bargain/index/index', MEMBER)
  const row = activePage(phone).locator('article', { hasText: 'Kitchen Radio' })
  await row.getByText('￥128.04').waitFor()
  await row.click()
  await activePage(phone).locator('.deal').getByText('￥128.04').waitFor()
  await tap(phone, '发起砍价')
  await tap(phone, '立即砍价')
  await phone.getByText(/您砍了/).waitFor()
  const superiorId = readQuery(phone).get('id')!
  for (const friend of ['13911113001', '13911113002', '13911113003', '13911113004', '13911113005'])
    await callApi(phone, friend, '/api/activity/carterActivityPurchaseRecords', { acpId: '501', type: '5', superiorId })
  await reloadUntilVisible(phone, '立即购买')
  await tap(phone, '立即购买')
  await activePage(phone).locator('.goods').getByText('￥128.04').waitFor()
  await submitAndPay(phone)
  const [order] = await fetchOrders(phone, MEMBER)
  expect([order!.money, order!.orderType]).toEqual([128.04, 7])
  await phone.evaluate((id) => (location.hash = `#/activity/bargain/kjDetail/kjDetail?id=${id}`), superiorId)
  await tap(phone, '查看订单详情')
  await activePage(phone).getByText(String(order!.id)).waitFor()
})

test('a user starts a team, pays and sees it completed, and then joins another team', async () => {
  const phone = await openPhone('#/activity/group/index/index', MEMBER)
  const row = activePage(phone).locator('article', { hasText: 'Kitchen Radio' })
  await row.getByText('￥168.00').waitFor()
  await row.click()
  await tap(phone, /￥168.00\s*发起拼团/)
  await activePage(phone).locator('.goods').getByText('￥168.00').waitFor()
  await submitAndPay(phone)
  const [startedTeamOrder] = await fetchOrders(phone, MEMBER)
  expect([startedTeamOrder!.money, startedTeamOrder!.orderType, startedTeamOrder!.stateName]).toEqual([
    168,
    4,
    '待成团',
  ])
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
