import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { activePage, usePhone } from './support/browser'

const openPhone = usePhone()
const tap = (phone: Page, name: string | RegExp) => activePage(phone).getByRole('button', { name }).first().tap()
const tapTab = (phone: Page, name: string) => activePage(phone).locator('.tabs').getByText(name, { exact: true }).tap()

test("a reader finds a post by its topic, follows its author, and can't see the author's records once they are private", async () => {
  const writer = await openPhone('#/pages/interactive/index', '13800000001')
  const topic = activePage(writer).locator('.subjects a[href*="topicId"]').first()
  const topicName = (await topic.textContent())!.trim()
  await topic.tap()
  await activePage(writer)
    .getByRole('heading', { name: `# ${topicName}` })
    .waitFor()
  const topicLink = new URL(writer.url()).hash
  await activePage(writer).getByRole('link', { name: '发帖' }).tap()
  await activePage(writer).getByRole('textbox').tap()
  const postText = '雨天 a < b，晴天也是 <img src=x onerror="window.harmed=true">'
  await writer.keyboard.insertText(postText)
  await activePage(writer).getByRole('link', { name: '动态类型' }).tap()
  await tap(writer, '聆听笔记')
  await tap(writer, '发布')
  await activePage(writer)
    .getByRole('heading', { name: `# ${topicName}` })
    .waitFor()
  await tapTab(writer, '最新')
  await activePage(writer).locator('article').first().getByText(postText).waitFor()

  const reader = await openPhone(topicLink, '13800000004')
  await tapTab(reader, '最新')
  const post = activePage(reader).locator('article', { hasText: postText })
  await post.getByText('唱片散步者').tap()
  await tap(reader, '+关注')
  await activePage(reader).getByRole('button', { name: '取消关注' }).waitFor()
  await tapTab(reader, '已拥有')
  await activePage(reader).locator('.tile').first().waitFor()

  await writer.goto('/#/library/have/index')
  await tap(writer, '隐私设置')
  await writer.getByRole('radio', { name: '任何人不可见' }).tap()
  await writer.getByRole('button', { name: '确认' }).tap()
  await writer.getByText('已设置').waitFor()

  await reader.reload()
  await tapTab(reader, '已拥有')
  await activePage(reader).getByText('用户暂未公开').waitFor()
  await reader.goto('/#/pages/interactive/index')
  await tapTab(reader, '已关注')
  await activePage(reader).locator('article').first().getByText(postText).waitFor()
  // The script in the post has never run.
  for (const phone of [writer, reader]) expect(await phone.evaluate(() => 'harmed' in window)).toBe(false)
})
