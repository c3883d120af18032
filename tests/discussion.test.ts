import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { activePage, usePhone } from './support/browser'

const openPhone = usePhone()
const place = (phone: Page) =>
  activePage(phone)
    .locator('.scroll-box')
    .evaluate((it) => it.scrollTop)

async function say(phone: Page, to: string, text: string) {
  await activePage(phone).getByRole('button', { name: to, exact: true }).first().tap()
  await activePage(phone).getByRole('textbox').fill(text)
  await activePage(phone).getByRole('button', { name: '提交' }).tap()
  await activePage(phone).locator('.thread', { hasText: text }).waitFor()
}

test('votes, likes and comments on a post update its card in the feed, which keeps its scroll position', async () => {
  const phone = await openPhone('#/pages/interactive/index', '13900000031')
  const open = activePage(phone)
    .locator('article', { has: phone.locator('.poll .tick') })
    .first()
  await expect
    .poll(async () => {
      await activePage(phone).locator('article').last().scrollIntoViewIfNeeded()
      return open.count()
    })
    .toBe(1)
  const post = (await open.getByRole('link', { name: '评论' }).getAttribute('href'))!
  const card = activePage(phone).locator('article', { has: phone.locator(`[href="${post}"]`) })
  await card.locator('.preview').scrollIntoViewIfNeeded()
  const left = await place(phone)
  expect(left).toBeGreaterThan(0)
  const comments = () => card.getByRole('link', { name: '评论' }).textContent().then(Number)
  const before = await comments()

  await card.locator('.preview').tap()
  await activePage(phone).locator('.poll button').first().tap()
  await activePage(phone).locator('.poll li.on').waitFor()
  await activePage(phone)
    .getByRole('button', { name: /^点赞 / })
    .tap()
  await activePage(phone).locator('.press.on', { hasText: '点赞' }).waitFor()
  await say(phone, '说点什么吧', '晚饭后就放它')

  const other = await openPhone(post, '13900000032')
  await say(other, '回复', '邻居也听见了')

  await phone.goBack()
  await card.locator('.poll li.on').waitFor()
  expect(await card.getByRole('button', { name: '点赞' }).getAttribute('aria-pressed')).toBe('true')
  expect(await comments()).toBe(before + 1)
  expect(await place(phone)).toBe(left)

  await card.locator('.preview').tap()
  const thread = activePage(phone).locator('.thread', { hasText: '晚饭后就放它' })
  await thread.getByText('邻居也听见了').waitFor()
  await thread.getByRole('button', { name: '删除评论' }).tap()
  await phone.getByRole('button', { name: '确定' }).tap()
  await thread.waitFor({ state: 'detached' })
  await phone.goBack()
  await expect.poll(comments).toBe(before)
  expect(await place(phone)).toBe(left)
})

test.each([
  ['a feed', '#/pages/interactive/index', 'article'],
  ['a discussion', '#/office/detail/detail?contentId=1', '.thread'],
])('shows a script in a text, a name or a title as plain text in %s', async (_, link, words) => {
  const harm = '<img src="x" onerror="window.harmed = true"><script>window.harmed = true</script>'
  const phone = await openPhone()
  for (const path of ['moments/info', 'moments/list', 'dialogue/list', 'fabulous/list'])
    await phone.route(`**/api/v3/${path}?*`, async (route) => {
      const answer = await route.fetch()
      const text = (await answer.text()).replace(
        /"(content|nickName|title)":"/g,
        (start) => start + JSON.stringify(harm).slice(1, -1),
      )
      await route.fulfill({ response: answer, body: text })
    })
  await phone.goto(`/${link}`)
  await activePage(phone).locator(words).first().getByText(harm).first().waitFor()
  expect(await activePage(phone).locator('script, [onerror]').count()).toBe(0)
  expect(await phone.evaluate(() => 'harmed' in window)).toBe(false)
})
