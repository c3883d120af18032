import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { connect, signInUser } from '../../tests/support/app'
import { callServer } from '../../tests/support/server'
import {
  api_moments_newCount,
  comment_seen,
  fabulous_auditCount,
  fabulous_auditPage,
  fabulous_auditUpdateIsSee,
  fabulous_countComment,
  fabulous_delMsg,
  fabulous_seeFabulousCount,
  fabulous_seeFabulousList,
  moments_fabulous_save,
  moments_list,
  moments_save,
  singer_info,
  singer_save,
  star_conceal,
} from '../../src/types/endpoints'
import { FabulousType, MomentType } from '../../src/types/moments'

const [AUTHOR, READER] = ['13900000011', '13900000012']
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  connect()
  signInUser(AUTHOR)
})
afterEach(() => vi.useRealTimers())

const page = { page: 1, limit: 10 }
const unreadCounts = () => callServer('GET', fabulous_seeFabulousCount)
const unreadTotal = () => callServer('GET', fabulous_countComment)

async function addPost(type: MomentType, productIds?: number) {
  await callServer('POST', moments_save, { type, content: '<p>听完了</p>', treeId: 1, productIds })
  return (await callServer('GET', moments_list, { ...page, type, orderType: 12 }))[0]!.id
}
const addComment = (momentsId: number, content: string) =>
  callServer('POST', moments_fabulous_save, { momentsId, type: FabulousType.comment, content })

test('counts a comment as unread, in its section and in total, until it is read or cleared', async () => {
  const [post, question, message] = [
    await addPost(MomentType.post),
    await addPost(MomentType.question),
    await addPost(MomentType.productNote, 1),
  ]
  await addComment(post, '自己说的不算')
  signInUser(READER)
  const readComment = await addComment(post, '第几版？')
  const clearedComment = await addComment(question, '首版')
  await addComment(message, '到货了')

  signInUser(AUTHOR)
  expect(await unreadCounts()).toMatchObject({ '3_0': 2, '3_13': 1, '3_2': 0 })
  expect(await unreadTotal()).toBe(3)
  const listComments = () =>
    callServer('GET', fabulous_seeFabulousList, { ...page, isMsgDel: 0, momentsType: MomentType.post })
  expect((await listComments()).map(({ content }) => content)).toEqual(['首版', '第几版？'])
  await callServer('POST', comment_seen, { id: readComment.id })
  await callServer('POST', fabulous_delMsg, { id: clearedComment.id })
  expect(await unreadTotal()).toBe(1)
  expect((await listComments()).map(({ id }) => id)).toEqual([readComment.id])
})

test("counts messages under the user's articles and products as new until the user has opened their list", async () => {
  signInUser()
  expect(await callServer('GET', api_moments_newCount)).toEqual({ isNews: 2, isProduct: 2 })
  const [firstMessage] = await callServer('GET', moments_list, { ...page, isProduct: 1, type: MomentType.productNote })
  expect(firstMessage).toMatchObject({
    content: expect.stringContaining('盘面'),
    products: [{ id: firstMessage!.productIds }],
  })
  expect(await callServer('GET', api_moments_newCount)).toEqual({ isNews: 2, isProduct: 0 })
})

test('a submitted catalogue change creates a notice, which is replaced by the result of the review', async () => {
  const notices = async () => (await callServer('GET', fabulous_auditPage, page)).list!.map(({ type }) => type)
  const unseen = async () =>
    (await callServer('GET', fabulous_auditCount, { types: '15,16' })).map(({ seeCount }) => seeCount)
  const { starName, pic } = await callServer('GET', singer_info, { id: 501 })
  const change = (id: number) => callServer('POST', singer_save, { id, starName, pic, imgUrl: pic, brief: '<p>新</p>' })
  await change(501)
  await change(502)
  expect(await notices()).toEqual([15, 15])
  await callServer('POST', star_conceal, { id: 502 })
  expect(await unseen()).toEqual([1, 0])
  vi.setSystemTime(Date.now() + 10_000)
  expect(await notices()).toEqual([16])
  expect(await unseen()).toEqual([0, 1])
  await callServer('POST', fabulous_auditUpdateIsSee, { types: [15, 16] })
  expect(await unseen()).toEqual([0, 0])
})
