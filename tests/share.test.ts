import { expect, test } from 'vitest'
import { encodeScene } from '../server/operator/programCodeRoutes'
import { activePage, usePhone } from './support/browser'
import { requestCode } from './support/buyer'

const openPhone = usePhone()

/** Shares a page as a signed-in user and opens the copied link as another user. */
async function openSharedLink(link: string) {
  const phone = await openPhone(link)
  await phone.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await phone.evaluate(() => localStorage.setItem('prd_userInfo', '{"id":7,"nickName":"小满"}'))
  await activePage(phone).locator('img').first().waitFor()
  await activePage(phone).getByRole('button', { name: '分享' }).tap()
  await phone.getByText('链接已复制').waitFor()
  const sharedUrl = await phone.evaluate(() => navigator.clipboard.readText())
  const site = new URL('/', phone.url()).href
  expect(sharedUrl.startsWith(site)).toBe(true)
  return openPhone(sharedUrl.slice(site.length))
}

test('a shared link to a record opens the record for another user', async () => {
  const visitor = await openSharedLink('#/library/detail/index?id=12')
  await activePage(visitor).getByText('唱片介绍').waitFor()
  expect(new URL(visitor.url()).hash).toBe('#/library/detail/index?isShare=true&id=12&userId=7')
})

test('opening a shared link to the home tab sets the sharer as referrer', async () => {
  const visitor = await openSharedLink('')
  await activePage(visitor).locator('.tile').first().waitFor()
  expect(await visitor.evaluate(() => localStorage.getItem('prd_pidCode'))).toBe('"7"')
})

test('scanning a pickup code opens the order after staff have signed in', async () => {
  const phone = await openPhone(`#/pages/web/web?scene=${encodeScene(7, 'QH 20&48')}`)
  const page = activePage(phone)
  await page.getByRole('button', { name: '同意并继续' }).tap()
  await page.getByRole('button', { name: '授权登录' }).tap()
  await page.getByPlaceholder('请输入手机号码').fill('13900000011')
  await requestCode(phone)
  await page.getByPlaceholder('请输入短信验证码').fill('000011')
  await page.getByRole('checkbox').tap()
  await page.getByRole('button', { name: '登录', exact: true }).tap()
  await phone.frameLocator('iframe').getByText('QH 20&48').waitFor()
})
