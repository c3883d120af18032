import type { VueWrapper } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { announceNewPost } from '@/community/momentState'
import { dialogs } from '@/kit/dialogs'
import { activePage, goBack, openPage } from '@/kit/pages'
import { getStorage, setStorage } from '@/kit/storage'
import { moments_list, poll_vote, star_hotList } from '@/types/endpoints'
import { type Moment, MomentSortOrder, MomentType } from '@/types/moments'
import { connect, openApp, openAppWith, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'

const ROUTE = 'pages/interactive/index'
/** Positions in the menu "更多操作" of a post. */
const POST_MENU = { hide: 0, report: 1 }

async function loadNextPage(app: VueWrapper, rendered: () => Promise<void>) {
  const box = app.find('.scroll-box').element
  vi.spyOn(box, 'scrollHeight', 'get').mockReturnValue(1000)
  box.scrollTop = 900
  box.dispatchEvent(new Event('scroll'))
  await rendered()
}

test('each tab requests its own feed, starting at the first page', async () => {
  const connection = connect()
  signInUser()
  const { press } = await openAppWith(connection, ROUTE)
  const requestedFields: Record<string, string>[] = []
  for (const tab of ['综合', '最新', '已关注', '提问']) {
    await press(tab)
    requestedFields.push(connection.requestsTo(moments_list).at(-1)!.fields)
  }
  // `type` 1: posts, 2: questions. `orderType` 1: mixed, 2 and 12: newest first. `dateType` 1: only recent posts.
  // `isWeight` 1: sorted by weight.
  const firstPage = { page: '1', limit: '3' }
  expect(requestedFields).toEqual([
    { ...firstPage, type: '1', dateType: '1', orderType: '1', isWeight: '1' },
    { ...firstPage, type: '1', dateType: '1', orderType: '12' },
    { ...firstPage, type: '1', followed: '1', toUserId: '1', orderType: '2' },
    { ...firstPage, type: '2', orderType: '2' },
  ])
})

test('a tap reloads a trending list that failed to load', async () => {
  const connection = connect()
  connection.network.responses[star_hotList] = new Response(null, { status: 502 })
  const { app, press } = await openAppWith(connection, ROUTE)
  const rows = () => app.findAll('.hot').map((it) => it.findAll('li').length)
  expect(rows()).toEqual([4, 0, 4])
  connection.network.responses = {}
  await press('加载失败，点击重试')
  expect(rows()).toEqual([4, 4, 4])
})

test('shows cached posts until the server responds, then replaces them', async () => {
  const connection = connect()
  await openAppWith(connection, ROUTE)
  const [cachedPost, ...otherCachedPosts] = getStorage('officeList')
  expect(otherCachedPosts).toHaveLength(2)

  const secondConnection = connect()
  setStorage('officeList', [{ ...(cachedPost as Moment), content: '上次看到的这一条' }])
  secondConnection.network.isDown = true
  const { readText, press, app } = await openAppWith(secondConnection, ROUTE)
  expect(readText()).toContain('上次看到的这一条')
  secondConnection.network.isDown = false
  await press('综合')
  expect(readText()).not.toContain('上次看到的这一条')
  // The trending topics have loaded too.
  expect(readText()).toContain('近期参与')
  expect(app.findAll('.page:not(.covered) article')).toHaveLength(3)
})

test('the feed reloads on return to the tab, except when scrolled down; a new post opens the tab that contains it', async () => {
  const { app, rendered, requestsTo } = await openApp(ROUTE)
  const postLinks = () => app.findAll('article').map((it) => it.find('a[href*="office/detail"]').attributes('href'))
  const returnAndCountRequests = async () => {
    openPage('pages/about/about')
    await rendered()
    goBack()
    await rendered()
    return requestsTo(moments_list).length
  }
  const initialLinks = postLinks()
  expect(await returnAndCountRequests()).toBe(2)
  expect(postLinks()).toEqual(initialLinks)

  await loadNextPage(app, rendered)
  const linksOfTwoPages = postLinks()
  expect(new Set(linksOfTwoPages).size).toBe(6)
  expect(await returnAndCountRequests()).toBe(3)
  expect(postLinks()).toEqual(linksOfTwoPages)
  for (const [type, tabName] of [
    [MomentType.post, '最新'],
    [MomentType.question, '提问'],
  ] as const) {
    announceNewPost(type)
    await returnAndCountRequests()
    expect([app.find('.feeds .on').text(), postLinks().length]).toEqual([tabName, 3])
  }
})

test('after unfollowing a user, the feed 已关注 no longer contains their posts, even when scrolled down', async () => {
  const connection = connect()
  signInUser()
  const [firstPost] = (await callServer('GET', moments_list, { followed: 1, orderType: MomentSortOrder.newest })) ?? []
  const { app, press, tap, rendered } = await openAppWith(connection, ROUTE)
  await press('已关注')
  await loadNextPage(app, rendered)
  // Each card begins with the author's name. Four characters are enough to tell the sample users apart.
  const authorNames = () => app.findAll('.page:not(.covered) article').map((it) => it.text().slice(0, 4))
  const initialNames = authorNames()
  openPage('topics/home/home', { userId: firstPost!.userId })
  await rendered()
  await tap('取消关注')
  dialogs[0]!.answer(true)
  await rendered()
  goBack()
  await rendered()
  expect(authorNames()).toEqual([
    ...initialNames.filter((name) => name !== initialNames[0]),
    // Other posts take the place of the two that were removed.
    expect.any(String),
    expect.any(String),
  ])
})

test('a tap on an open poll votes; a tap on a closed poll opens its post', async () => {
  const connection = connect()
  signInUser()
  const [postWithOpenPoll] = await callServer('GET', moments_list, { limit: 1, searchTitle: '晚饭后放的唱片' })
  const postWithClosedPoll = { ...postWithOpenPoll, id: 9001, qyPoll: { ...postWithOpenPoll!.qyPoll, isEnd: 1 } }
  connection.network.responses[moments_list] = [postWithOpenPoll, postWithClosedPoll]
  const { app, rendered } = await openAppWith(connection, ROUTE)
  const poll = (index: number) => app.findAll('article')[index]!.find('.poll')
  expect(poll(1).text()).toContain('人参与 投票已结束')
  await poll(0).find('button').trigger('click')
  await rendered()
  expect(poll(0).findAll('li.on')).toHaveLength(1)
  await poll(1).find('button').trigger('click')
  expect(activePage.value).toMatchObject({ route: 'office/detail/detail', query: { contentId: '9001' } })
  expect(connection.requestsTo(poll_vote)).toHaveLength(1)
})

test('removes a post from the feed as soon as the user hides it', async () => {
  const connection = connect()
  signInUser()
  const { app, rendered, press } = await openAppWith(connection, ROUTE)
  const firstPostLink = () => app.find('article a[href*="office/detail"]').attributes('href')
  const hiddenPostLink = firstPostLink()
  await press('更多操作')
  dialogs[0]!.answer(POST_MENU.hide)
  await rendered()
  expect(firstPostLink()).not.toBe(hiddenPostLink)
})

test('if the reasons for reporting a post fail to load, tapping 提交 loads them again', async () => {
  const { network, app, press, rendered } = await openApp(ROUTE)
  network.isDown = true
  await press('更多操作')
  dialogs[0]!.answer(POST_MENU.report)
  await rendered()
  const reasonCount = () => app.findAll('.van-popup .chip').length
  expect(reasonCount()).toBe(0)
  network.isDown = false
  await press('提交')
  expect(reasonCount()).toBeGreaterThan(0)
})
