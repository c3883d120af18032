import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { activePage, usePhone } from './support/browser'

const openPhone = usePhone()
const readScrollTop = (phone: Page) =>
  activePage(phone)
    .locator('.scroll-box')
    .evaluate((it) => it.scrollTop)

async function writeComment(phone: Page, buttonName: string, text: string) {
  await activePage(phone).getByRole('button', { name: buttonName, exact: true }).first().tap()
  await activePage(phone).getByRole('textbox').fill(text)
  await activePage(phone).getByRole('button', { name: '提交' }).tap()
  await activePage(phone).locator('.thread', { hasText: text }).waitFor()
}

test('votes, likes and comments on a post update its card in the feed, which keeps its scroll position', async () => {
  const phone = await openPhone('#/pages/interactive/index', '13900000031')
  const postWithPoll = activePage(phone)
    .locator('article', { has: phone.locator('.poll .tick') })
    .first()
  await expect
    .poll(async () => {
      await activePage(phone).locator('article').last().scrollIntoViewIfNeeded()
      return postWithPoll.count()
    })
    .toBe(1)
  const postLink = (await postWithPoll.getByRole('link', { name: '评论' }).getAttribute('href'))!
  const card = activePage(phone).locator('article', { has: phone.locator(`[href="${postLink}"]`) })
  await card.locator('.preview').scrollIntoViewIfNeeded()
  const scrollTop = await readScrollTop(phone)
  expect(scrollTop).toBeGreaterThan(0)
  const countComments = () => card.getByRole('link', { name: '评论' }).textContent().then(Number)
  const commentCount = await countComments()

  await card.locator('.preview').tap()
  await activePage(phone).locator('.poll button').first().tap()
  await activePage(phone).locator('.poll li.on').waitFor()
  await activePage(phone)
    .getByRole('button', { name: /^点赞 / })
    .tap()
  await activePage(phone).locator('.labelled-icon.on', { hasText: '点赞' }).waitFor()
  await writeComment(phone, '说点什么吧', '晚饭后就放它')

  const otherPhone = await openPhone(postLink, '13900000032')
  await writeComment(otherPhone, '回复', '邻居也听见了')

  await phone.goBack()
  await card.locator('.poll li.on').waitFor()
  expect(await card.getByRole('button', { name: '点赞' }).getAttribute('aria-pressed')).toBe('true')
  expect(await countComments()).toBe(commentCount + 1)
  expect(await readScrollTop(phone)).toBe(scrollTop)

  await card.locator('.preview').tap()
  const thread = activePage(phone).locator('.thread', { hasText: '晚饭后就放它' })
  await thread.getByText('邻居也听见了').waitFor()
  await thread.getByRole('button', { name: '删除评论' }).tap()
  await phone.getByRole('button', { name: '确定' }).tap()
  await thread.waitFor({ state: 'detached' })
  await phone.goBack()
  await expect.poll(countComments).toBe(commentCount)
  expect(await readScrollTop(phone)).toBe(scrollTop)
})

test.each([
  ['a feed', '#/pages/interactive/index', 'article'],
  ['a discussion', '#/office/detail/detail?contentId=1', '.thread'],
])('shows a script in a text, a name or a title as plain text in %s', async (_, link, selector) => {
  const script = '<img src="x" onerror="window.harmed = true"><script>window.harmed = true</script>'
  const phone = await openPhone()
  for (const path of ['moments/info', 'moments/list', 'dialogue/list', 'fabulous/list'])
    await phone.route(`**/api/v3/${path}?*`, async (route) => {
      const response = await route.fetch()
      const text = (await response.text()).replace(
        /"(content|nickName|title)":"/g,
        (start) => start + JSON.stringify(script).slice(1, -1),
      )
      await route.fulfill({ response: response, body: text })
    })
  await phone.goto(`/${link}`)
  await activePage(phone).locator(selector).first().getByText(script).first().waitFor()
  expect(await activePage(phone).locator('script, [onerror]').count()).toBe(0)
  expect(await phone.evaluate(() => 'harmed' in window)).toBe(false)
})
