import { expect, test } from 'vitest'
import { connect, openApp, openAppWith, signInUser } from '../../../../tests/support/app'
import { toast } from '@/kit/toasts'
import { activePage, goBack, openPage } from '@/kit/pages'
import { ContentReviewState } from '@/types/contributions'
import { list_rank, news_list, recordLibrary_ranking } from '@/types/endpoints'
import { NewsKind } from '@/types/news'

type OpenedApp = Awaited<ReturnType<typeof openApp>>

const selectedTabs = ({ app }: OpenedApp) =>
  app.findAll('.page:not(.covered) [aria-selected="true"]').map((it) => it.text())
const rankingNames = ({ app }: OpenedApp) => app.findAll('.rankings .name').map((it) => it.text())

test('shows rankings under category tabs, or directly if the language has no categories', async () => {
  const page = await openApp('library/rank/index')
  expect([selectedTabs(page), rankingNames(page)]).toEqual([
    ['华语', '类型'],
    ['民谣 & 弹唱', '摇滚与嘻哈', '流行金曲', '爵士与灵魂'],
  ])
  await page.press('年代')
  expect([selectedTabs(page), rankingNames(page)]).toEqual([
    ['华语', '年代'],
    ['2020s', '2010s', '上世纪的声音'],
  ])
  await page.press('韩语')
  expect([selectedTabs(page), rankingNames(page)]).toEqual([['韩语'], ['深夜 R&B', '独立民谣']])

  const requestCount = page.requestsTo(list_rank).length
  await page.press('韩语')
  expect(page.requestsTo(list_rank), 'does not reload the selected language').toHaveLength(requestCount)

  openPage('library/rankList/index', { id: 1 })
  await page.rendered()
  signInUser()
  goBack()
  await page.rendered()
  expect(rankingNames(page), 'reloads after a sign-in').toEqual(['深夜 R&B', '独立民谣'])
})

test('keeps the selected language when another one fails to load, and retries on the next tap', async () => {
  const page = await openApp('library/rank/index')
  page.network.isDown = true
  await page.press('韩语')
  expect([selectedTabs(page), rankingNames(page).length, toast.value?.message]).toEqual([
    ['华语', '类型'],
    4,
    '网络异常，请稍后重试',
  ])
  page.network.isDown = false
  await page.press('韩语')
  expect(rankingNames(page)).toEqual(['深夜 R&B', '独立民谣'])
})

test('shows ranking scores that the server sends as strings', async () => {
  const server = connect()
  server.network.responses[recordLibrary_ranking] = [{ id: 1, pid: 0, title: '回声', score: '9.3', fieldMap: {} }]
  const { readText } = await openAppWith(server, 'library/rankList/index', { id: 1, title: '榜单' })
  expect(readText()).toContain('9.3分')
})

test('shows "&" and "/" in the title of a ranking, and passes them on to the page with its summaries', async () => {
  const page = await openApp('library/rank/index')
  await page.press('英语')
  const rankingLink = page.app.findAll('.rankings a').find((it) => it.text().startsWith('R&B / Soul'))!
  expect(new URLSearchParams(rankingLink.attributes('href')!.split('?')[1]).get('title')).toBe('R&B / Soul')
  await rankingLink.trigger('click')
  await page.rendered()
  expect(page.readText()).toMatch(/^音乐排行榜R&B \/ Soul最近更新 \d{4}-\d\d-\d\d总结选送1/)
  const { id } = activePage.value!.query
  expect(page.requestsTo(recordLibrary_ranking)[0]!.fields).toEqual({ sourceId: id })

  await page.press('总结')
  expect(activePage.value!.query).toEqual({ id, title: 'R&B / Soul' })
  expect(page.requestsTo(news_list)[0]!.fields).toEqual({
    page: '1',
    limit: '10',
    type: String(NewsKind.rankingSummary),
    state: String(ContentReviewState.accepted),
    rankId: id,
  })
})
