import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { NewsKind, WantedType } from '../src/types/news'
import { activePage, usePhone } from './support/browser'
import { callApi, tap } from './support/buyer'

const openPhone = usePhone()
const openLink = (phone: Page, name: string | RegExp) => activePage(phone).getByRole('link', { name }).first().click()

const [WRITER, READER] = ['13900000041', '13900000042']
const HTML_WITH_SCRIPTS = '<p>正文</p><img src="x" onerror="window.harmed = true"><script>window.harmed = true</script>'
const COMMENT = 'a < b <img src=x onerror="window.harmed = true">'

test('readers and the author see articles and comments as written, and scripts in them never run', async () => {
  const writer = await openPhone('#/pages/mall/index', WRITER)
  const wantedPost = {
    type: String(NewsKind.wanted),
    purchaseType: String(WantedType.record),
    title: '求购 <b>首版</b>',
    details: HTML_WITH_SCRIPTS,
    idealPrice: '300',
  }
  await callApi(writer, WRITER, '/api/v3/news/save', wantedPost)

  const reader = await openPhone('#/pages/mall/index', READER)
  await openLink(reader, '求购专区')
  await openLink(reader, '唱片求购')
  await openLink(reader, /求购 <b>首版<\/b>/)
  await activePage(reader).getByText('正文').waitFor()
  await tap(reader, '请输入留言...')
  await activePage(reader).getByRole('textbox').fill(COMMENT)
  await tap(reader, '提交')
  await activePage(reader).getByText(COMMENT, { exact: true }).waitFor()
  expect(await reader.evaluate(() => 'harmed' in window)).toBe(false)

  // The author is notified and can delete the comment.
  await writer.goto('/#/mine/news/news')
  await openLink(writer, /查看原文/)
  await activePage(writer).getByText(COMMENT, { exact: true }).waitFor()
  await tap(writer, '删除')
  await writer.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await activePage(writer).getByText('暂无留言').waitFor()
  expect(await writer.evaluate(() => 'harmed' in window)).toBe(false)
})

test('the banners and the link to the platform rules on the home tab open articles', async () => {
  const phone = await openPhone('', READER)
  await tap(phone, '横幅 1')
  await activePage(phone).getByRole('heading', { name: '第一次买黑胶' }).waitFor()
  await phone.goBack()
  await openLink(phone, '平台规则说明')
  await openLink(phone, /唱片品相分级标准/)
  await activePage(phone).getByText('唱片和封套分别评级').waitFor()
})
