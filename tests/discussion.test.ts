import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { activePage, usePhone } from './support/browser'

const openPhone = usePhone()
const readScrollTop = (phone: Page) =>
  activePage(phone)
    .locator('.scroll-box')
    .evaluate((it) => it.scrollTop)

/** Writes a comment on the open post, or a reply to its first comment, and waits until it appears. */
async function writeComment(phone: Page, buttonName: string, text: string) {
  await activePage(phone).getByRole('button', { name: buttonName, exact: true }).first().tap()
  await activePage(phone).getByRole('textbox').fill(text)
  await activePage(phone).getByRole('button', { name: '提交' }).tap()
  await activePage(phone).locator('.thread', { hasText: text }).waitFor()
}

test('after voting, liking and commenting on a post, the user finds its card updated at the same place in the feed', async () => {
  const phone = await openPhone('#/pages/interactive/index', '13900000031')
  const postWithPoll = activePage(phone)
    .locator('article', { has: phone.locator('.poll .tick') })
    .first()
  // Scroll until the feed contains a post with a poll.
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
  const readCommentCount = () => card.getByRole('link', { name: '评论' }).textContent().then(Number)
  const commentCountBefore = await readCommentCount()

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
  expect(await readCommentCount()).toBe(commentCountBefore + 1)
  expect(await readScrollTop(phone)).toBe(scrollTop)

  await card.locator('.preview').tap()
  const thread = activePage(phone).locator('.thread', { hasText: '晚饭后就放它' })
  await thread.getByText('邻居也听见了').waitFor()
  await thread.getByRole('button', { name: '删除评论' }).tap()
  await phone.getByRole('button', { name: '确定' }).tap()
  await thread.waitFor({ state: 'detached' })
  await phone.goBack()
  await expect.poll(readCommentCount).toBe(commentCountBefore)
  expect(await readScrollTop(phone)).toBe(scrollTop)
})

test.each([
  ['a feed', '#/pages/interactive/index', 'article'],
  ['a discussion', '#/office/detail/detail?contentId=1', '.thread'],
])('%s shows scripts in texts, names and titles as plain text', async (_, link, selector) => {
  const script = '<img src="x" onerror="window.harmed = true"><script>window.harmed = true</script>'
  const phone = await openPhone()
  for (const path of ['moments/info', 'moments/list', 'dialogue/list', 'fabulous/list'])
    await phone.route(`**/api/v3/${path}?*`, async (route) => {
      const response = await route.fetch()
      // Insert the script at the start of each text, name and title.
      const body = (await response.text()).replace(
        /"(content|nickName|title)":"/g,
        (fieldStart) => fieldStart + JSON.stringify(script).slice(1, -1),
      )
      await route.fulfill({ response, body })
    })
  await phone.goto(`/${link}`)
  await activePage(phone).locator(selector).first().getByText(script).first().waitFor()
  expect(await activePage(phone).locator('script, [onerror]').count()).toBe(0)
  expect(await phone.evaluate(() => 'harmed' in window)).toBe(false)
})
