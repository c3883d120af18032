import type { VueWrapper } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { announceNewPost } from '@/community/momentState'
import { dialogs } from '@/kit/dialogs'
import { activePage, goBack, openPage } from '@/kit/pages'
import { getStorage, setStorage } from '@/kit/storage'
import { moments_list, poll_vote, star_hotList } from '@/types/endpoints'
import { type Moment, MomentType } from '@/types/moments'
import { connect, openApp, openAppWith, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'

const ROUTE = 'pages/interactive/index'

async function readOn(app: VueWrapper, rendered: () => Promise<void>) {
  const box = app.find('.scroll-box').element
  vi.spyOn(box, 'scrollHeight', 'get').mockReturnValue(1000)
  box.scrollTop = 900
  box.dispatchEvent(new Event('scroll'))
  await rendered()
}

test('each tab requests its own feed, starting at the first page', async () => {
  const line = connect()
  signInUser()
  const { press } = await openAppWith(line, ROUTE)
  const asked: Record<string, string>[] = []
  for (const tab of ['综合', '最新', '已关注', '提问']) {
    await press(tab)
    asked.push(line.requestsTo(moments_list).at(-1)!.fields)
  }
  const first = { page: '1', limit: '3' }
  expect(asked).toEqual([
    { ...first, type: '1', dateType: '1', orderType: '1', isWeight: '1' },
    { ...first, type: '1', dateType: '1', orderType: '12' },
    { ...first, type: '1', followed: '1', toUserId: '1', orderType: '2' },
    { ...first, type: '2', orderType: '2' },
  ])
})

test('a tap reloads a hot list that failed to load; the other lists stay', async () => {
  const line = connect()
  line.network.responses[star_hotList] = new Response(null, { status: 502 })
  const { app, press } = await openAppWith(line, ROUTE)
  const rows = () => app.findAll('.hot').map((it) => it.findAll('li').length)
  expect(rows()).toEqual([4, 0, 4])
  line.network.responses = {}
  await press('加载失败，点击重试')
  expect(rows()).toEqual([4, 4, 4])
})

test('shows cached posts until the server responds, then replaces them', async () => {
  const line = connect()
  await openAppWith(line, ROUTE)
  const [held, ...others] = getStorage('officeList')
  expect(others).toHaveLength(2)

  const again = connect()
  setStorage('officeList', [{ ...(held as Moment), content: '上次看到的这一条' }])
  again.network.isDown = true
  const { readText, press, app } = await openAppWith(again, ROUTE)
  expect(readText()).toContain('上次看到的这一条')
  again.network.isDown = false
  await press('综合')
  expect(readText()).not.toContain('上次看到的这一条')
  expect(readText()).toContain('近期参与')
  expect(app.findAll('.page:not(.covered) article')).toHaveLength(3)
})

test('going back refreshes the feed; when scrolled down, only if the user has posted something', async () => {
  const { app, rendered, requestsTo } = await openApp(ROUTE)
  const links = () => app.findAll('article').map((it) => it.find('a[href*="office/detail"]').attributes('href'))
  const comeBack = async () => {
    openPage('pages/about/about')
    await rendered()
    goBack()
    await rendered()
    return requestsTo(moments_list).length
  }
  const before = links()
  expect(await comeBack()).toBe(2)
  expect(links()).toEqual(before)

  await readOn(app, rendered)
  const both = links()
  expect(new Set(both).size).toBe(6)
  expect(await comeBack()).toBe(3)
  expect(links()).toEqual(both)
  for (const [type, feed] of [
    [MomentType.post, '最新'],
    [MomentType.question, '提问'],
  ] as const) {
    announceNewPost(type)
    await comeBack()
    expect([app.find('.feeds .on').text(), links().length]).toEqual([feed, 3])
  }
})

test('going back to 已关注 removes the posts of a user who was unfollowed, even when scrolled down', async () => {
  const line = connect()
  signInUser()
  const [post] = (await callServer('GET', moments_list, { followed: 1, orderType: 2 })) ?? []
  const { app, press, tap, rendered } = await openAppWith(line, ROUTE)
  await press('已关注')
  await readOn(app, rendered)
  const namesOf = () => app.findAll('.page:not(.covered) article').map((it) => it.text().slice(0, 4))
  const before = namesOf()
  openPage('topics/home/home', { userId: post!.userId })
  await rendered()
  await tap('取消关注')
  dialogs[0]!.answer(true)
  await rendered()
  goBack()
  await rendered()
  expect(namesOf()).toEqual([...before.filter((name) => name !== before[0]), expect.any(String), expect.any(String)])
})

test('a tap on an open poll votes; a tap on a closed one opens its post', async () => {
  const line = connect()
  signInUser()
  const [post] = await callServer('GET', moments_list, { limit: 1, searchTitle: '晚饭后放的唱片' })
  line.network.responses[moments_list] = [post, { ...post, id: 9001, qyPoll: { ...post!.qyPoll, isEnd: 1 } }]
  const { app, rendered } = await openAppWith(line, ROUTE)
  const poll = (place: number) => app.findAll('article')[place]!.find('.poll')
  expect(poll(1).text()).toContain('人参与 投票已结束')
  await poll(0).find('button').trigger('click')
  await rendered()
  expect(poll(0).findAll('li.on')).toHaveLength(1)
  await poll(1).find('button').trigger('click')
  expect(activePage.value).toMatchObject({ route: 'office/detail/detail', query: { contentId: '9001' } })
  expect(line.requestsTo(poll_vote)).toHaveLength(1)
})

test('removes a post from the feed as soon as the user hides it', async () => {
  const line = connect()
  signInUser()
  const { app, rendered, press } = await openAppWith(line, ROUTE)
  const first = () => app.find('article a[href*="office/detail"]').attributes('href')
  const hidden = first()
  await press('更多操作')
  dialogs[0]!.answer(0)
  await rendered()
  expect(first()).not.toBe(hidden)
})

test('report reasons that failed to load are loaded with the next tap', async () => {
  const { network, app, press, rendered } = await openApp(ROUTE)
  network.isDown = true
  await press('更多操作')
  dialogs[0]!.answer(1)
  await rendered()
  const kinds = () => app.findAll('.van-popup .chip').length
  expect(kinds()).toBe(0)
  network.isDown = false
  await press('提交')
  expect(kinds()).toBeGreaterThan(0)
})
