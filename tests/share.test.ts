import { expect, test } from 'vitest'
import { encodeScene } from '../server/operator/programCodeRoutes'
import { smsCodeFor } from '../server/users/accounts'
import { activePage, usePhone } from './support/browser'
import { requestSmsCode } from './support/buyer'

const openPhone = usePhone()

const SHARER_ID = 7

/** Taps the share button of a page as a signed-in user, and opens the copied link on another phone. */
async function shareAndOpenLink(link: string) {
  const phone = await openPhone(link)
  await phone.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  const userInfo = JSON.stringify({ id: SHARER_ID, nickName: '小满' })
  await phone.evaluate((text) => localStorage.setItem('prd_userInfo', text), userInfo)
  await activePage(phone).locator('img').first().waitFor()
  await activePage(phone).getByRole('button', { name: '分享' }).tap()
  await phone.getByText('链接已复制').waitFor()
  const sharedUrl = await phone.evaluate(() => navigator.clipboard.readText())
  const siteUrl = new URL('/', phone.url()).href
  expect(sharedUrl.startsWith(siteUrl)).toBe(true)
  return openPhone(sharedUrl.slice(siteUrl.length))
}

test('a shared link to a record opens the record for another user', async () => {
  const visitor = await shareAndOpenLink('#/library/detail/index?id=12')
  await activePage(visitor).getByText('唱片介绍').waitFor()
  expect(new URL(visitor.url()).hash).toBe(`#/library/detail/index?isShare=true&id=12&userId=${SHARER_ID}`)
})

test('opening a shared link to the home tab stores the user who shared it as the referrer', async () => {
  const visitor = await shareAndOpenLink('')
  await activePage(visitor).locator('.tile').first().waitFor()
  expect(await visitor.evaluate(() => localStorage.getItem('prd_pidCode'))).toBe(`"${SHARER_ID}"`)
})

test("staff who scan a buyer's pickup code see it on the store's management page after signing in", async () => {
  const [pickupCode, staff] = ['QH 20&48', '13900000011']
  const phone = await openPhone(`#/pages/web/web?scene=${encodeScene(SHARER_ID, pickupCode)}`)
  const page = activePage(phone)
  await page.getByRole('button', { name: '同意并继续' }).tap()
  await page.getByRole('button', { name: '授权登录' }).tap()
  await page.getByPlaceholder('请输入手机号码').fill(staff)
  await requestSmsCode(phone)
  await page.getByPlaceholder('请输入短信验证码').fill(smsCodeFor(staff))
  await page.getByRole('checkbox').tap()
  await page.getByRole('button', { name: '登录', exact: true }).tap()
  await phone.frameLocator('iframe').getByText(pickupCode).waitFor()
})
