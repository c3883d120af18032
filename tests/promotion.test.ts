import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { OrderState } from '../src/types/order'
import { activePage, usePhone } from './support/browser'
import { tapInCashierFrame, requestCode, saveAddress, fetchOrders, submitOrder, tap } from './support/buyer'
import { savePosterAndReadLink } from './support/scan'

const [PROMOTER, FRIEND] = ['13800000005', '13911120001']
const openPhone = usePhone()

const openRoute = (phone: Page, route: string) => phone.evaluate((to) => (location.hash = `#/${to}`), route)
/** Amount displayed next to a label, in cents. */
async function readAmount(phone: Page, name: string): Promise<number> {
  const element = activePage(phone).locator(':is(a, p, div):has(> :is(b, .yen))', { hasText: name }).last()
  await expect.poll(() => element.textContent()).toMatch(/\d/)
  return Math.round(Number((await element.textContent())!.replace(/[^\d.]/g, '')) * 100)
}
/** Reloads the distributor page and returns its amounts. */
async function readEarnings(phone: Page) {
  await openRoute(phone, 'pages/user/user')
  await openRoute(phone, 'promote/team/team')
  return { pendingAmount: await readAmount(phone, '待结算'), availableAmount: await readAmount(phone, '可提现') }
}

test("an invited user's order earns the distributor a commission, which can be withdrawn after delivery", async () => {
  const phone = await openPhone('', PROMOTER)
  const earningsBefore = await readEarnings(phone)
  await activePage(phone).getByText('推广二维码海报').click()
  const friendPhone = await openPhone(await savePosterAndReadLink(phone, '保存到相册'))

  await tap(friendPhone, '同意并继续')
  await tap(friendPhone, '授权登录')
  await activePage(friendPhone).getByLabel('手机号码').fill(FRIEND)
  await requestCode(friendPhone)
  await activePage(friendPhone).getByLabel('短信验证码').fill(FRIEND.slice(-6))
  await activePage(friendPhone).getByRole('checkbox').click()
  await tap(friendPhone, /^登录$/)
  await activePage(friendPhone).getByText('唱片日历').waitFor()

  await saveAddress(friendPhone, FRIEND)
  await openRoute(friendPhone, 'product/detail/detail?id=3')
  await tap(friendPhone, '立即购买')
  await friendPhone.locator('.van-popup').getByRole('button', { name: '立即购买' }).click()
  await submitOrder(friendPhone)
  await tapInCashierFrame(friendPhone, '支付')
  await activePage(friendPhone).getByRole('button', { name: '返回' }).click()
  await activePage(friendPhone).getByText('支付成功').waitFor()
  const earningsAfterPayment = await readEarnings(phone)
  expect(earningsAfterPayment).toEqual({
    pendingAmount: earningsBefore.pendingAmount + 11_90,
    availableAmount: earningsBefore.availableAmount,
  })

  await expect.poll(async () => (await fetchOrders(friendPhone, FRIEND))[0]!.state).toBe(OrderState.shipped)
  await openRoute(friendPhone, 'mine/order/order')
  await tap(friendPhone, '确认收货')
  await friendPhone.getByRole('button', { name: '确定' }).click()
  await expect.poll(async () => (await fetchOrders(friendPhone, FRIEND))[0]!.state).toBe(OrderState.completed)
  expect(await readEarnings(phone)).toEqual({
    pendingAmount: earningsBefore.pendingAmount,
    availableAmount: earningsBefore.availableAmount + 11_90,
  })
  for (const route of ['promote/withdrawal/income/income', 'promote/withdrawal/index/index']) {
    await openRoute(phone, route)
    await expect.poll(() => readAmount(phone, '可提现')).toBe(earningsBefore.availableAmount + 11_90)
  }
})

test.each([
  { applicant: '13911120002', isReviewed: false, asks: {}, says: '手机号 13911120002' },
  {
    applicant: '13911120009',
    isReviewed: true,
    asks: { 请填写你的身份证号: '310101199003077715', 请填写邀请人手机号: PROMOTER },
    says: '推荐人 阿森的地下室',
  },
])(
  'a distributor application by $applicant opens the distributor centre, at once or after its review',
  async ({ applicant, isReviewed, asks, says }) => {
    const phone = await openPhone('#/promote/info/info', applicant)
    await tap(phone, '马上申请')
    await activePage(phone).getByPlaceholder('请填写你的真实姓名').fill('沈小满')
    for (const [hint, text] of Object.entries(asks)) await activePage(phone).getByPlaceholder(hint).fill(text)
    await tap(phone, '请选择出生年月')
    await tap(phone, '确认')
    await activePage(phone).getByRole('checkbox').click()
    await tap(phone, '申请成为合伙人')
    if (isReviewed) {
      await activePage(phone).getByText('审核中').waitFor()
      await openRoute(phone, 'promote/info/info')
      await tap(phone, '马上申请')
      await tap(phone, '我知道了')
    }
    const contact = activePage(phone).locator('.user .meta', { hasText: /./ })
    await expect
      .poll(async () => {
        await openRoute(phone, 'pages/user/user')
        await openRoute(phone, 'promote/team/team')
        return contact.textContent()
      })
      .toBe(says)
  },
)
