import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { OrderState } from '../src/types/order'
import { activePage, usePhone } from './support/browser'
import { tapInCashierFrame, requestCode, saveAddress, fetchOrders, submitOrder, tap } from './support/buyer'
import { savePosterAndReadLink } from './support/scan'

const [PROMOTER, FRIEND] = ['13800000005', '13911120001']
const openPhone = usePhone()

const goTo = (phone: Page, route: string) => phone.evaluate((to) => (location.hash = `#/${to}`), route)
/** Amount displayed next to a label, in cents. */
async function amountAt(phone: Page, name: string): Promise<number> {
  const place = activePage(phone).locator(':is(a, p, div):has(> :is(b, .yen))', { hasText: name }).last()
  await expect.poll(() => place.textContent()).toMatch(/\d/)
  return Math.round(Number((await place.textContent())!.replace(/[^\d.]/g, '')) * 100)
}
/** Reloads the distributor page and returns its amounts. */
async function earnings(phone: Page) {
  await goTo(phone, 'pages/user/user')
  await goTo(phone, 'promote/team/team')
  return { waiting: await amountAt(phone, '待结算'), available: await amountAt(phone, '可提现') }
}

test("an invited user's order earns the distributor a commission, which can be withdrawn after delivery", async () => {
  const phone = await openPhone('', PROMOTER)
  const before = await earnings(phone)
  await activePage(phone).getByText('推广二维码海报').click()
  const friend = await openPhone(await savePosterAndReadLink(phone, '保存到相册'))

  await tap(friend, '同意并继续')
  await tap(friend, '授权登录')
  await activePage(friend).getByLabel('手机号码').fill(FRIEND)
  await requestCode(friend)
  await activePage(friend).getByLabel('短信验证码').fill(FRIEND.slice(-6))
  await activePage(friend).getByRole('checkbox').click()
  await tap(friend, /^登录$/)
  await activePage(friend).getByText('唱片日历').waitFor()

  await saveAddress(friend, FRIEND)
  await goTo(friend, 'product/detail/detail?id=3')
  await tap(friend, '立即购买')
  await friend.locator('.van-popup').getByRole('button', { name: '立即购买' }).click()
  await submitOrder(friend)
  await tapInCashierFrame(friend, '支付')
  await activePage(friend).getByRole('button', { name: '返回' }).click()
  await activePage(friend).getByText('支付成功').waitFor()
  const paid = await earnings(phone)
  expect(paid).toEqual({ waiting: before.waiting + 11_90, available: before.available })

  await expect.poll(async () => (await fetchOrders(friend, FRIEND))[0]!.state).toBe(OrderState.shipped)
  await goTo(friend, 'mine/order/order')
  await tap(friend, '确认收货')
  await friend.getByRole('button', { name: '确定' }).click()
  await expect.poll(async () => (await fetchOrders(friend, FRIEND))[0]!.state).toBe(OrderState.completed)
  expect(await earnings(phone)).toEqual({ waiting: before.waiting, available: before.available + 11_90 })
  for (const route of ['promote/withdrawal/income/income', 'promote/withdrawal/index/index']) {
    await goTo(phone, route)
    await expect.poll(() => amountAt(phone, '可提现')).toBe(before.available + 11_90)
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
      await goTo(phone, 'promote/info/info')
      await tap(phone, '马上申请')
      await tap(phone, '我知道了')
    }
    const contact = activePage(phone).locator('.user .meta', { hasText: /./ })
    await expect
      .poll(async () => {
        await goTo(phone, 'pages/user/user')
        await goTo(phone, 'promote/team/team')
        return contact.textContent()
      })
      .toBe(says)
  },
)
