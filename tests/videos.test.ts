import { expect, test } from 'vitest'
import { activePage, dropResponses, retryUntilVisible, usePhone, visit } from './support/browser'
import { swipeVideos } from './support/swipeVideos'

const openPhone = usePhone()
/** Video list of a record that has no videos yet. */
const EMPTY_LIST = '#/library/videos/index?id=3'

test("a user's video appears on its record after the operator's review, and other users can play and like it", async () => {
  const author = await openPhone(EMPTY_LIST, '13900000061')
  const tap = (name: string) => author.getByRole('button', { name, exact: true }).tap()
  await activePage(author).getByText('暂无数据').waitFor()
  await activePage(author).getByRole('link', { name: '发布欣赏视频', exact: true }).tap()
  await activePage(author).getByLabel('视频标题').fill('第一次听，手都在抖')
  await tap('上传视频')
  const chooser = author.waitForEvent('filechooser')
  await tap('确定上传')
  await (await chooser).setFiles('server/videos/deck.mp4')
  // The user submits the form before the upload has finished. The app waits for the upload, and then copes with a
  // dropped response.
  await dropResponses(author, '**/api/v3/material/save')
  await tap('确认发布')
  await tap('我知道了')
  await activePage(author).getByRole('link', { name: '发布欣赏视频', exact: true }).waitFor()

  const otherPhone = await openPhone('#/pages/home/index', '13900000062')
  const card = activePage(otherPhone).getByRole('button', { name: /第一次听，手都在抖/ })
  await retryUntilVisible(() => visit(otherPhone, EMPTY_LIST), card)
  const duration = '01:16'
  expect(await card.innerText()).toContain(duration)
  await card.tap()
  await otherPhone.waitForFunction(() => (document.querySelector('video')?.currentTime ?? 0) > 0)

  const like = activePage(otherPhone).getByRole('button', { name: '点赞' })
  await like.tap()
  await expect.poll(() => like.innerText()).toBe('1')
  // The video list was loaded before the like. Opening the video from it again must show the like as well.
  await activePage(otherPhone).getByRole('button', { name: '返回' }).tap()
  await card.tap()
  expect([await like.innerText(), await like.getAttribute('aria-pressed')]).toEqual(['1', 'true'])

  await visit(author, '#/myPost/videos/index')
  await tap('播放第一次听，手都在抖')
  await author.waitForFunction(() => (document.querySelector('video')?.currentTime ?? 0) > 0)
})

test('swiping up plays one video after the other in the order of the list, including those not yet loaded there', async () => {
  const phone = await openPhone()
  const titlesInList: string[] = []
  phone.on('response', async (response) => {
    if (!response.url().includes('/material/library?')) return
    const { data } = (await response.json()) as { data: { list: { title: string }[] } }
    titlesInList.push(...data.list.map(({ title }) => title))
  })
  await phone.goto('/#/library/videos/index?id=1')
  await activePage(phone).locator('.tile-grid button').first().tap()

  const videoCount = 23
  const states = await swipeVideos(phone, await phone.context().newCDPSession(phone), videoCount)
  expect(states.map(({ title }) => title)).toEqual(titlesInList.slice(0, videoCount))
  for (const { title, playingTitles } of states) expect(playingTitles).toEqual([title])
  // Only the visible video and its neighbours have a video element, which saves memory.
  expect(Math.max(...states.map(({ videoElementCount }) => videoElementCount))).toBe(3)
})
