import { expect, test } from 'vitest'
import { OrderState } from '../src/types/order'
import { activePage, dropResponses, usePhone } from './support/browser'
import { tapInCashierFrame, fetchOrders, readAmountDue, tap } from './support/buyer'

const openPhone = usePhone()
const BUYER = '13800000001'

test('a purchase on behalf costs what the buyer has agreed to, and is ordered once despite a dropped response', async () => {
  // `isAgreeDg`: the buyer has already accepted the agreement on such purchases.
  const phone = await openPhone('#/library/applyPurchase/index', BUYER, { isAgreeDg: true })
  await activePage(phone).getByRole('link', { name: '从唱片库导入' }).click()
  await activePage(phone).getByText('橘子汽水').first().click()
  await tap(phone, '确认选择')
  await activePage(phone).getByLabel('代购数量').fill('1')
  await activePage(phone).getByLabel('理想价格').fill('320.5')
  await activePage(phone).getByRole('link', { name: '收货信息' }).click()
  await activePage(phone).getByText('唱片散步者').first().click()
  await tap(phone, '申请代购')
  await activePage(phone).getByText('待平台审核', { exact: true }).waitFor()
  await tap(phone, '查看我的代购')

  const purchaseRequest = activePage(phone).getByRole('button', { name: '理想价格￥320.5' })
  const countProcessedRequests = async () => {
    // Switching to another tab and back reloads the list.
    for (const name of ['未处理', '已处理']) {
      await activePage(phone).getByRole('tab', { name }).click()
      // The app may have ignored the tap as an accidental one. It is then repeated after a moment.
      await activePage(phone).getByRole('tab', { name, selected: true }).waitFor()
    }
    // The rows of the previous tab stay visible until the new ones have loaded.
    await activePage(phone).getByRole('status', { name: '加载中' }).waitFor({ state: 'hidden' })
    await activePage(phone).getByText('理想价格').first().waitFor()
    return purchaseRequest.count()
  }
  await expect.poll(countProcessedRequests, { interval: 1000 }).toBe(1)
  await tap(phone, '橘子汽水的更多操作')
  await phone.getByRole('button', { name: '同意' }).click()
  await phone.getByRole('button', { name: '我知道了' }).click()
  await activePage(phone).getByRole('tab', { name: '代购中' }).click()
  await purchaseRequest.click()
  // The price and the operator's fee of 8 %, which the coupon then waives.
  await expect.poll(() => readAmountDue(phone)).toBe('￥346.14')
  await tap(phone, '不使用优惠券')
  await activePage(phone).getByText('免除券').click()
  await expect.poll(() => readAmountDue(phone)).toBe('￥320.50')

  const ordersBefore = await fetchOrders(phone, BUYER)
  await dropResponses(phone, '**/libraryPurchase/createOrder', { times: 1 })
  await tap(phone, '立即付款')
  await phone.getByText('网络异常').waitFor()
  await tap(phone, '立即付款')
  await phone.frameLocator('iframe').getByText('320.50').waitFor()
  await tapInCashierFrame(phone, '支付')
  await tap(phone, '返回')
  await activePage(phone).getByText('支付成功').waitFor()
  const newOrders = (await fetchOrders(phone, BUYER)).filter(({ id }) => !ordersBefore.some((it) => it.id === id))
  expect(newOrders.map(({ payMoney }) => Number(payMoney))).toEqual([320.5])
  await tap(phone, '返回')
  await activePage(phone).getByRole('tab', { name: '已完成' }).click()
  await purchaseRequest.click()
  await activePage(phone).getByText(String(newOrders[0]!.id)).waitFor()
  expect(
    await activePage(phone)
      .getByRole('button', { name: /付款|取消/ })
      .count(),
  ).toBe(0)
})

test('a buyer who leaves the cashier and cancels the purchase on behalf also cancels its order', async () => {
  const phone = await openPhone('#/library/purchase/index', BUYER)
  await activePage(phone).getByRole('tab', { name: '代购中' }).click()
  await activePage(phone).getByRole('button', { name: '理想价格￥260' }).click()
  await tap(phone, '立即付款')
  await tapInCashierFrame(phone, '取消')
  await tap(phone, '返回')
  await dropResponses(phone, '**/libraryPurchase/update', { times: 1 })
  await tap(phone, '取消代购')
  await phone.getByRole('button', { name: '仍要取消' }).click()
  await activePage(phone).getByText('已取消').waitFor()
  expect((await fetchOrders(phone, BUYER))[0]!.state).toBe(OrderState.cancelled)
})
