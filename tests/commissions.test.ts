import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { smsCodeFor } from '../server/users/accounts'
import { OrderState } from '../src/types/order'
import { activePage, usePhone } from './support/browser'
import { tapInCashierFrame, requestSmsCode, saveAddress, fetchOrders, submitOrder, tap } from './support/buyer'
import { savePosterAndReadLink } from './support/poster'

const [DISTRIBUTOR, FRIEND] = ['13800000005', '13911120001']
/** What the distributor earns when the friend buys product 3, in cents. */
const COMMISSION = 11_90
const openPhone = usePhone()

const openRoute = (phone: Page, route: string) => phone.evaluate((to) => (location.hash = `#/${to}`), route)

/** Returns the amount displayed next to a label, in cents. */
async function readAmount(phone: Page, label: string): Promise<number> {
  const element = activePage(phone).locator(':is(a, p, div):has(> :is(b, .yen))', { hasText: label }).last()
  await expect.poll(() => element.textContent()).toMatch(/\d/)
  return Math.round(Number((await element.textContent())!.replace(/[^\d.]/g, '')) * 100)
}

/** Reloads the distributor's page and returns the commissions that are pending and those that can be withdrawn. */
async function readEarnings(phone: Page) {
  await openRoute(phone, 'pages/user/user')
  await openRoute(phone, 'promote/team/team')
  return { pendingAmount: await readAmount(phone, '待结算'), availableAmount: await readAmount(phone, '可提现') }
}

test("an invited friend's order earns the distributor a commission, which can be withdrawn after delivery", async () => {
  const phone = await openPhone('', DISTRIBUTOR)
  const earningsBefore = await readEarnings(phone)
  await activePage(phone).getByText('推广二维码海报').click()
  const friendPhone = await openPhone(await savePosterAndReadLink(phone, '保存到相册'))

  await tap(friendPhone, '同意并继续')
  await tap(friendPhone, '授权登录')
  await activePage(friendPhone).getByLabel('手机号码').fill(FRIEND)
  await requestSmsCode(friendPhone)
  await activePage(friendPhone).getByLabel('短信验证码').fill(smsCodeFor(FRIEND))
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
    pendingAmount: earningsBefore.pendingAmount + COMMISSION,
    availableAmount: earningsBefore.availableAmount,
  })

  await expect.poll(async () => (await fetchOrders(friendPhone, FRIEND))[0]!.state).toBe(OrderState.shipped)
  await openRoute(friendPhone, 'mine/order/order')
  await tap(friendPhone, '确认收货')
  await friendPhone.getByRole('button', { name: '确定' }).click()
  await expect.poll(async () => (await fetchOrders(friendPhone, FRIEND))[0]!.state).toBe(OrderState.completed)
  expect(await readEarnings(phone)).toEqual({
    pendingAmount: earningsBefore.pendingAmount,
    availableAmount: earningsBefore.availableAmount + COMMISSION,
  })
  for (const route of ['promote/withdrawal/income/income', 'promote/withdrawal/index/index']) {
    await openRoute(phone, route)
    await expect.poll(() => readAmount(phone, '可提现')).toBe(earningsBefore.availableAmount + COMMISSION)
  }
})

test.each([
  {
    acceptance: 'immediately',
    applicant: '13911120002',
    additionalFields: {},
    expectedContact: '手机号 13911120002',
  },
  {
    acceptance: 'after a review',
    // The stand-in server reviews applications from phone numbers that end in 9.
    applicant: '13911120009',
    additionalFields: { 请填写你的身份证号: '310101199003077715', 请填写邀请人手机号: DISTRIBUTOR },
    expectedContact: '推荐人 阿森的地下室',
  },
])(
  "a user who applies to become a distributor can open the distributor's page $acceptance",
  async ({ acceptance, applicant, additionalFields, expectedContact }) => {
    const phone = await openPhone('#/promote/info/info', applicant)
    await tap(phone, '马上申请')
    await activePage(phone).getByPlaceholder('请填写你的真实姓名').fill('沈小满')
    for (const [placeholder, text] of Object.entries(additionalFields))
      await activePage(phone).getByPlaceholder(placeholder).fill(text)
    await tap(phone, '请选择出生年月')
    await tap(phone, '确认')
    await activePage(phone).getByRole('checkbox').click()
    await tap(phone, '申请成为合伙人')
    if (acceptance === 'after a review') {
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
      .toBe(expectedContact)
  },
)
