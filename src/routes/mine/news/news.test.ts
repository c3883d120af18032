import { beforeEach, expect, test, vi } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'
import { dialogs } from '@/kit/dialogs'
import { toast } from '@/kit/toasts'
import { activePage, goBack } from '@/kit/pages'
import { comment_seen, fabulous_delMsg, moments_list, user_centre } from '@/types/endpoints'
import { MomentType } from '@/types/moments'

let connection: ReturnType<typeof connect>
beforeEach(() => {
  connection = connect()
  signInUser()
})

async function open() {
  const page = await openAppWith(connection, 'mine/news/news')
  const rows = () => page.app.findAll('.page:not(.covered) li').map((it) => it.text())
  const unreadCount = (name: string) => {
    const tab = page.app.findAll('.page:not(.covered) [role="tab"]').find((it) => it.text().startsWith(name))!
    return Number(tab.text().slice(name.length))
  }
  return { ...page, rows, unreadCount }
}

test('opens a reply in its thread and lowers the unread counts after going back, even on a slow connection', async () => {
  const news = await open()
  await news.press(/首页留言评论/)
  await news.press(/深度探索/)
  const [tabCount, filterCount] = [news.unreadCount('首页留言评论'), news.unreadCount('深度探索')]
  // Marking the reply as read takes longer than going back.
  const originalFetch = fetch
  vi.stubGlobal('fetch', async (...args: Parameters<typeof fetch>) => {
    if (String(args[0]) === String(comment_seen)) await new Promise((resolve) => setTimeout(resolve, 300))
    return originalFetch(...args)
  })
  await news.press(/^回复：第二面/)
  expect(activePage.value?.query).toMatchObject({ isSecond: 'true', commentIds: expect.any(String) })
  expect(news.readText()).toContain('为什么B面听起来像换了一间屋子？')
  goBack()
  await news.rendered()
  await vi.waitFor(() =>
    expect([news.unreadCount('首页留言评论'), news.unreadCount('深度探索')]).toEqual([tabCount - 1, filterCount - 1]),
  )
})

test('removes the notice about a reviewed edit only once the server has confirmed it; edits in review have no button for it', async () => {
  const news = await open()
  await news.press(/唱片库修改/)
  expect(news.unreadCount('唱片库修改')).toBe(0)
  expect(news.rows()[0]).toMatch(/数据修改 审核中$/)
  const rowsBefore = news.rows()
  // The first notice that can be removed.
  const refusedIndex = rowsBefore.findIndex((it) => it.includes('审核失败'))
  connection.network.responses[fabulous_delMsg] = new Response('', { status: 504 })
  const clearFirstNotice = async () => {
    await news.press('清除提醒')
    dialogs[0]!.answer(true)
    await news.rendered()
  }
  await clearFirstNotice()
  expect(news.rows()).toEqual(rowsBefore)
  delete connection.network.responses[fabulous_delMsg]
  await clearFirstNotice()
  expect(toast.value?.message).toBe('清除成功')
  expect(news.rows()).toEqual(rowsBefore.filter((_, index) => index !== refusedIndex))
})

test("shows messages as plain text with a link to the commented article; only the user's own can be deleted", async () => {
  const { id } = await callServer('GET', user_centre)
  const [foreignMessage, secondMessage] = await callServer('GET', moments_list, {
    isNews: 1,
    type: MomentType.articleNote,
  })
  const ownMessage = { ...secondMessage!, userDTO: { id, nickName: '唱片散步者' } }
  connection.network.responses[moments_list] = [foreignMessage, ownMessage]
  signInUser(undefined, { id })
  const news = await open()
  // Part of the message, not an HTML tag.
  expect(news.rows()[0]).toContain('<回来时>')
  expect(news.rows().map((it) => it.includes('删除'))).toEqual([false, true])
  expect(news.rows()[0]).toContain('查看原文：一张借出去三年的唱片')
})
