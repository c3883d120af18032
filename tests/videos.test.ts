import { expect, test } from 'vitest'
import { activePage, retryUntilVisible, usePhone, visit } from './support/browser'
import { swipeVideos } from './swipeVideos'

const openPhone = usePhone()
/** Video list of a record without any videos. */
const LIST = '#/library/videos/index?id=3'

test("a posted video appears in its record's list after the review, and other users can play and like it", async () => {
  const author = await openPhone(LIST, '13900000061')
  const tap = (name: string) => author.getByRole('button', { name, exact: true }).tap()
  await activePage(author).getByText('暂无数据').waitFor()
  await activePage(author).getByRole('link', { name: '发布欣赏视频', exact: true }).tap()
  await activePage(author).getByLabel('视频标题').fill('第一次听，手都在抖')
  await tap('上传视频')
  const chooser = author.waitForEvent('filechooser')
  await tap('确定上传')
  await (await chooser).setFiles('server/videos/deck.mp4')
  // The form is submitted before the upload has finished, so the app waits for the upload. The response to the
  // submission is then dropped.
  await author.route('**/api/v3/material/save', async (route) => {
    await route.fetch()
    await route.abort()
  })
  await tap('确认发布')
  await tap('我知道了')
  await activePage(author).getByRole('link', { name: '发布欣赏视频', exact: true }).waitFor()

  const otherPhone = await openPhone('#/pages/home/index', '13900000062')
  const card = activePage(otherPhone).getByRole('button', { name: /第一次听，手都在抖/ })
  await retryUntilVisible(() => visit(otherPhone, LIST), card)
  expect(await card.innerText()).toContain('01:16')
  await card.tap()
  await otherPhone.waitForFunction(() => (document.querySelector('video')?.currentTime ?? 0) > 0)

  const like = activePage(otherPhone).getByRole('button', { name: '点赞' })
  await like.tap()
  await expect.poll(() => like.innerText()).toBe('1')
  // The card was loaded before the like, so it must be updated.
  await activePage(otherPhone).getByRole('button', { name: '返回' }).tap()
  await card.tap()
  expect([await like.innerText(), await like.getAttribute('aria-pressed')]).toEqual(['1', 'true'])

  await visit(author, '#/myPost/videos/index')
  await tap('播放第一次听，手都在抖')
  await author.waitForFunction(() => (document.querySelector('video')?.currentTime ?? 0) > 0)
})

test('swiping plays all videos in order, beyond those the list had loaded, and only one at a time', async () => {
  const phone = await openPhone()
  const titles: string[] = []
  phone.on('response', async (response) => {
    if (!response.url().includes('/material/library?')) return
    const { data } = (await response.json()) as { data: { list: { title: string }[] } }
    titles.push(...data.list.map(({ title }) => title))
  })
  await phone.goto('/#/library/videos/index?id=1')
  await activePage(phone).locator('.tile-grid button').first().tap()

  const states = await swipeVideos(phone, await phone.context().newCDPSession(phone), 23)
  expect(states.map(({ title }) => title)).toEqual(titles.slice(0, 23))
  expect(states.filter(({ title, playingTitles }) => playingTitles.join() !== title)).toEqual([])
  expect(Math.max(...states.map(({ videoElementCount }) => videoElementCount))).toBe(3)
})
