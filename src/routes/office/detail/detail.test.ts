import { expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { closeLayer } from '@/kit/layers'
import { NETWORK_ERROR, toast } from '@/kit/toasts'
import { activePage, goBack, openPage } from '@/kit/pages'
import {
  comment_delete,
  comment_info,
  comment_list,
  comment_seen,
  moments_delete,
  moments_fabulous_save,
  moments_info,
  moments_list,
  moments_save,
} from '@/types/endpoints'
import { FabulousType, MomentSortOrder, MomentType } from '@/types/moments'
import { Accounts, SAMPLE_MOBILE } from '../../../../server/users/accounts'
import { connect, openApp, openAppWith, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'

/** Field of requests that post a comment or reply. Likes use the same endpoint with another type. */
const type = FabulousType.comment

/** The signed-in user. Their id decides which comments they may delete. */
const { id } = new Accounts().findOrCreateByMobile(SAMPLE_MOBILE)

/** Opens a moment as a signed-in user. Returns helpers for writing and deleting comments. */
async function openMoment(contentId: number, { query = {}, connection = connect() } = {}) {
  signInUser(SAMPLE_MOBILE, { id })
  const page = await openAppWith(connection, 'office/detail/detail', { contentId, ...query })
  const findOnActivePage = (selector: string) => page.app.findAll(`.page:not(.covered) ${selector}`)
  return {
    ...connection,
    ...page,
    findOnActivePage,
    async write(content: string) {
      // `ReplyBox` ignores input for 200 ms after a text was sent.
      await new Promise((resume) => setTimeout(resume, 220))
      await findOnActivePage('textarea')[0]!.setValue(content)
      await findOnActivePage('form')[0]!.trigger('submit')
      await page.rendered()
    },
    async pressAndConfirm(name: string) {
      await page.press(name)
      dialogs[0]!.answer(true)
      await page.rendered()
    },
    lastSentFields: () => connection.requestsTo(moments_fabulous_save).at(-1)!.fields,
  }
}

test("resubmitting a comment or reply after a dropped response doesn't post it twice", async () => {
  const { press, write, readText, network, lastSentFields, requestsTo } = await openMoment(1)
  for (const button of ['回复', '说点什么吧']) {
    await press(button)
    const text = `舍不得写两遍：${button}`
    const countOnPage = () => readText().split(text).length - 1
    const failedResponse = new Response('', { status: 502 })
    network.responses = {
      [moments_fabulous_save]: failedResponse,
      [comment_list]: failedResponse,
      [comment_info]: failedResponse,
    }
    await write(text)
    network.responses = {}
    // The server has received the text after all; only the response was dropped.
    await callServer('POST', moments_fabulous_save, lastSentFields())
    const requestCount = requestsTo(moments_fabulous_save).length
    await write(text)
    expect(requestsTo(moments_fabulous_save)).toHaveLength(requestCount)
    expect(countOnPage()).toBe(1)

    // Writing the same text again on purpose creates a second comment.
    await press(button)
    network.responses = { [moments_fabulous_save]: failedResponse }
    await write(text)
    network.responses = {}
    await write(text)
    expect(countOnPage()).toBe(2)
  }
})

test('comments and replies are sent with the right parent and recipient, and appear in the right place', async () => {
  const { press, write, findOnActivePage, readText, lastSentFields } = await openMoment(1)
  const [first] = await callServer('GET', comment_list, { momentsId: 1, page: 1, limit: 10 })

  await press('回复')
  await write('答评论')
  expect(lastSentFields()).toEqual({ type, momentsId: 1, content: '答评论', pid: first!.id, toUserId: first!.userId })
  // The last item is the button for the remaining replies.
  expect(findOnActivePage('.thread')[0]!.findAll('li').at(-2)!.text()).toContain('答评论')

  const reply = first!.plist![1]!
  await findOnActivePage('.thread li button')[1]!.trigger('click')
  expect(findOnActivePage('textarea')[0]!.attributes('placeholder')).toBe(`回复${reply.userDTO!.nickName}`)
  await write('答回复')
  expect(lastSentFields()).toEqual({
    type,
    momentsId: 1,
    content: '答回复',
    pid: first!.id,
    replyId: reply.id,
    toUserId: reply.userId,
  })
  expect(readText()).toContain('评论(6)')

  await press('说点什么吧')
  await write('新评论')
  expect(lastSentFields()).toEqual({ type, momentsId: 1, content: '新评论' })
  expect(findOnActivePage('.thread')[0]!.text()).toContain('新评论')
  expect(readText()).toContain('评论(7)')
})

test('the request for a comment on a question states that the moment is a question', async () => {
  const connection = connect()
  const [question] = await callServer('GET', moments_list, { type: MomentType.question })
  const { press, write, lastSentFields } = await openMoment(question!.id, { connection })
  await press('说点什么吧')
  await write('不是补印的')
  expect(lastSentFields()).toMatchObject({ momentsType: MomentType.question })
})

test('keeps the text of a comment that failed to send, so that it can be sent again', async () => {
  const { press, write, findOnActivePage, network, rendered, readText } = await openMoment(1)
  await press('说点什么吧')
  network.isDown = true
  await write('舍不得再写一遍')
  expect(findOnActivePage('textarea')[0]!.element).toHaveProperty('value', '舍不得再写一遍')
  network.isDown = false
  await findOnActivePage('form')[0]!.trigger('submit')
  await rendered()
  expect(findOnActivePage('textarea')).toHaveLength(0)
  expect(readText()).toContain('舍不得再写一遍')
})

test('a reply that failed to send is reported as failed, even if an earlier reply, not displayed yet, has the same text', async () => {
  const connection = connect()
  signInUser(SAMPLE_MOBILE, { id })
  const [comment] = await callServer('GET', comment_list, { momentsId: 1, page: 1, limit: 10 })
  await callServer('POST', moments_fabulous_save, { type, momentsId: 1, content: '谢谢', pid: comment!.id })
  const { press, write, findOnActivePage, readText, network } = await openMoment(1, { connection })
  expect(readText()).not.toContain('谢谢')
  await press('回复')
  network.responses[moments_fabulous_save] = new Response('', { status: 502 })
  await write('谢谢')
  expect([toast.value?.message, findOnActivePage('textarea')[0]?.element]).toMatchObject([
    NETWORK_ERROR,
    { value: '谢谢' },
  ])
})

test('the back key closes the open reply box instead of the page', async () => {
  const { press, findOnActivePage, rendered } = await openMoment(1)
  await press('说点什么吧')
  expect(closeLayer()).toBe(true)
  await rendered()
  expect(findOnActivePage('textarea')).toHaveLength(0)
  expect(closeLayer()).toBe(false)
})

test('all replies to a comment can be expanded, including a newly written one, which appears only once', async () => {
  const { press, write, findOnActivePage } = await openMoment(1)
  const replies = () =>
    findOnActivePage('.thread')[0]!
      .findAll('li')
      .map((it) => it.text())
  await press('查看全部21条回复')
  // 20 replies, and the button for the remaining ones.
  expect(replies()).toHaveLength(21)
  await press('回复')
  await write('我的还在路上')
  await press('查看全部4条回复')
  expect(replies()).toHaveLength(25)
  expect(replies().filter((it) => it.includes('我的还在路上'))).toHaveLength(1)
})

test('shortens a very long comment; 查看全文 opens the full text on its own page', async () => {
  const connection = connect()
  signInUser(SAMPLE_MOBILE, { id })
  await callServer('POST', moments_fabulous_save, { type, momentsId: 1, content: `${'很长'.repeat(20_000)}完` })
  const { press, readText } = await openMoment(1, { connection })
  // The other comments, such as 请问编号是多少号, are still displayed.
  expect([readText().length < 10_000, readText().includes('请问编号是多少号')]).toEqual([true, true])
  await press('查看全文')
  expect([readText().length > 40_000, readText().includes('查看全文')]).toEqual([true, false])
})

test("users can delete their own comments and replies; replies don't change the comment count", async () => {
  const { press, write, pressAndConfirm, findOnActivePage, readText, requestsTo } = await openMoment(1)
  expect(findOnActivePage('[aria-label^="删除"]')).toHaveLength(0)
  await press('说点什么吧')
  await write('说错了')
  await press('回复')
  await write('真的')
  await pressAndConfirm('删除回复')
  expect(readText()).toContain('评论(7)')
  await pressAndConfirm('删除评论')
  expect(readText()).toContain('评论(6)')
  expect(readText()).not.toContain('说错了')
  expect(requestsTo(comment_delete)).toHaveLength(2)
})

test('the feed shows the new comment count after going back from a post', async () => {
  const connection = connect()
  signInUser()
  const { app, press, rendered } = await openAppWith(connection, 'pages/interactive/index')
  const countsText = () => app.find('.page:not(.covered) article .actions').text()
  const { contentId } = Object.fromEntries(
    new URLSearchParams(app.find('article .actions a').attributes('href')!.split('?')[1]),
  )
  const countsBeforeComment = countsText()
  const moment = await callServer('GET', moments_info, { id: contentId })
  openPage('office/detail/detail', { contentId })
  await rendered()
  await press('说点什么吧')
  await app.find('textarea').setValue('好')
  await app.find('form').trigger('submit')
  await rendered()
  goBack()
  await vi.waitFor(() => expect(countsText()).not.toBe(countsBeforeComment))
  expect(countsText()).toContain(`${moment.count!.commentCount + 1}分享`)
})

test('the page of a deleted moment shows that it no longer exists', async () => {
  const connection = connect()
  signInUser()
  await callServer('POST', moments_save, { type: MomentType.post, content: '<p>一会儿就删</p>', treeId: 1 })
  const [newMoment] = await callServer('GET', moments_list, {
    type: MomentType.post,
    orderType: MomentSortOrder.latest,
  })
  await callServer('POST', moments_delete, { id: newMoment!.id })
  const { readText } = await openMoment(newMoment!.id, { connection })
  expect(readText()).toContain('该动态不存在')
})

test('a signed-out user can read comments but not delete them; tapping an author opens the sign-in page', async () => {
  const { app, rendered } = await openApp('office/detail/detail', { contentId: 1 })
  expect(app.findAll('.thread')).not.toEqual([])
  expect(app.findAll('[aria-label^="删除"]')).toEqual([])
  await app.find('article .user').trigger('click')
  await rendered()
  expect(activePage.value?.route).toBe('pages/applogin/index')
})

test('opening a moment from a notification about a comment marks the comment as read', async () => {
  const { requestsTo } = await openMoment(1, { query: { isNews: 1, commentId: 12 } })
  expect(requestsTo(comment_seen)[0]!.fields).toEqual({ id: '12' })
})
