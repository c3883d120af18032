import { expect, test } from 'vitest'
import { activePage, goBack } from '@/kit/pages'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'
import { comment_info, comment_list, comment_seen, moments_fabulous_save } from '@/types/endpoints'
import { FabulousType, MomentType } from '@/types/moments'

/** Opens the page of a comment as a signed-in user. `query` contains additional parameters. */
async function openComment(query: Record<string, string | number> = {}) {
  const connection = connect()
  signInUser()
  const [comment] = await callServer('GET', comment_list, { momentsId: 1 })
  const page = await openAppWith(connection, 'office/comments/comments', { commentId: comment!.id, ...query })
  const write = async (content: string) => {
    await page.app.find('textarea').setValue(content)
    await page.app.find('form').trigger('submit')
    await page.rendered()
  }
  return {
    ...connection,
    ...page,
    comment: comment!,
    write,
    lastSentFields: () => connection.requestsTo(moments_fabulous_save).at(-1)!.fields,
  }
}

test('opening the page from a notification about a reply shows the whole comment and marks the reply as read', async () => {
  const { comment, readText, requestsTo } = await openComment({ isSecond: 1, commentIds: 9 })
  expect(readText()).toContain(comment.content)
  expect(requestsTo(comment_seen).map((it) => it.fields)).toEqual([{ id: '9' }])
})

test("after the user cancels a reply to somebody's reply, the next text they write replies to the comment itself", async () => {
  const { comment, app, press, write, lastSentFields } = await openComment()
  await app.find('.thread li button').trigger('click')
  expect(app.find('textarea').attributes('placeholder')).toBe(`回复${comment.plist![0]!.userDTO!.nickName}`)
  await press('关闭')
  await write('谢谢')
  expect(lastSentFields()).toEqual({
    type: FabulousType.comment,
    momentsId: 1,
    content: '谢谢',
    pid: comment.id,
    toUserId: comment.userId,
  })
  expect(app.findAll('.thread li').at(-1)!.text()).toContain('谢谢')
})

test.each([
  ['post', MomentType.post, '查看原动态', '#/office/detail/detail?contentId=5'],
  ['article', MomentType.articleNote, '查看原文', '#/library/content/content?id=7'],
  ['product', MomentType.productNote, '查看商品', '#/product/detail/detail?id=7'],
])('a comment links to the %s that it belongs to', async (_, type, name, link) => {
  const connection = connect()
  const [comment] = await callServer('GET', comment_list, { momentsId: 1 })
  connection.network.responses[comment_info] = { ...comment, momentsDto: { id: 5, type, productIds: 7 } }
  const { app } = await openAppWith(connection, 'office/comments/comments', { commentId: comment!.id })
  const sourceLink = app.find('.page:not(.covered) .place')
  expect([sourceLink.text(), sourceLink.attributes('href')]).toEqual([name, link])
})

test("a comment liked on the post's page is also shown as liked on its own page, where it can be unliked", async () => {
  const { press, app, rendered } = await openComment()
  const isLiked = () => app.find('.page:not(.covered) .thread .like').attributes('aria-pressed')
  await press('查看原动态')
  await press('点赞')
  expect([activePage.value!.route, isLiked()]).toEqual(['office/detail/detail', 'true'])
  goBack()
  await rendered()
  expect(isLiked()).toBe('true')
  await press('点赞')
  expect(isLiked()).toBe('false')
})

test("if the response to a like is dropped, tapping again doesn't remove the like", async () => {
  const { press, app, network, requestsTo } = await openComment()
  const isLiked = () => app.find('.page:not(.covered) .thread .like').attributes('aria-pressed')
  const failedResponse = new Response('', { status: 502 })
  network.responses = { [moments_fabulous_save]: failedResponse, [comment_info]: failedResponse }
  await press('点赞')
  network.responses = {}
  await callServer('POST', moments_fabulous_save, requestsTo(moments_fabulous_save).at(-1)!.fields)
  const requestCount = requestsTo(moments_fabulous_save).length
  await press('点赞')
  expect([isLiked(), requestsTo(moments_fabulous_save).length]).toEqual(['true', requestCount])
})
