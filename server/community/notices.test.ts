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
import { FabulousType, MomentSortOrder, MomentType } from '../../src/types/moments'
import { CommentSection, editNoticeTypesByEntry } from '../../src/types/userCentre'

/** Phone numbers. */
const [AUTHOR, READER] = ['13900000011', '13900000012']
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  connect()
  signInUser(AUTHOR)
})
afterEach(() => vi.useRealTimers())

const firstPage = { page: 1, limit: 10 }
const fetchUnreadCounts = () => callServer('GET', fabulous_seeFabulousCount)
const fetchUnreadTotal = () => callServer('GET', fabulous_countComment)

async function addMoment(type: MomentType, productId?: number) {
  await callServer('POST', moments_save, { type, content: '<p>听完了</p>', treeId: 1, productIds: productId })
  const [newMoment] = await callServer('GET', moments_list, {
    ...firstPage,
    type,
    orderType: MomentSortOrder.latest,
  })
  return newMoment!.id
}
const addComment = (momentsId: number, content: string) =>
  callServer('POST', moments_fabulous_save, { momentsId, type: FabulousType.comment, content })

test('counts a comment as unread, in its section and in total, until it is read or cleared', async () => {
  const postId = await addMoment(MomentType.post)
  const questionId = await addMoment(MomentType.question)
  const productNoteId = await addMoment(MomentType.productNote, 1)
  // The user's own comments aren't counted.
  await addComment(postId, '自己说的不算')
  signInUser(READER)
  const commentToRead = await addComment(postId, '第几版？')
  const commentToClear = await addComment(questionId, '首版')
  await addComment(productNoteId, '到货了')

  signInUser(AUTHOR)
  expect(await fetchUnreadCounts()).toMatchObject({
    [`3_${CommentSection.community}`]: 2,
    [`3_${CommentSection.goods}`]: 1,
    [`3_${CommentSection.exploration}`]: 0,
  })
  expect(await fetchUnreadTotal()).toBe(3)
  // `MomentType.post` selects the comments on all community moments, including questions.
  const listComments = () =>
    callServer('GET', fabulous_seeFabulousList, { ...firstPage, isMsgDel: 0, momentsType: MomentType.post })
  expect((await listComments()).map(({ content }) => content)).toEqual(['首版', '第几版？'])
  await callServer('POST', comment_seen, { id: commentToRead.id })
  await callServer('POST', fabulous_delMsg, { id: commentToClear.id })
  expect(await fetchUnreadTotal()).toBe(1)
  expect((await listComments()).map(({ id }) => id)).toEqual([commentToRead.id])
})

test("counts notes under the user's articles and products as new until the user has opened the list of notes", async () => {
  // The sample user has received two notes of each type.
  signInUser()
  expect(await callServer('GET', api_moments_newCount)).toEqual({ isNews: 2, isProduct: 2 })
  const [productNote] = await callServer('GET', moments_list, {
    ...firstPage,
    isProduct: 1,
    type: MomentType.productNote,
  })
  expect(productNote).toMatchObject({
    content: expect.stringContaining('盘面'),
    products: [{ id: productNote!.productIds }],
  })
  expect(await callServer('GET', api_moments_newCount)).toEqual({ isNews: 2, isProduct: 0 })
})

test('a submitted catalogue change creates a notice, which is replaced by the result of the review', async () => {
  const [artistId, otherArtistId] = [501, 502]
  const [pendingType, acceptedType] = editNoticeTypesByEntry.artist
  const types = [pendingType, acceptedType]
  const fetchNoticeTypes = async () =>
    (await callServer('GET', fabulous_auditPage, firstPage)).list!.map(({ type }) => type)
  const fetchUnreadNoticeCounts = async () =>
    (await callServer('GET', fabulous_auditCount, { types: types.join(',') })).map(({ seeCount }) => seeCount)
  const { starName, pic } = await callServer('GET', singer_info, { id: artistId })
  const change = (id: number) => callServer('POST', singer_save, { id, starName, pic, imgUrl: pic, brief: '<p>新</p>' })
  await change(artistId)
  await change(otherArtistId)
  expect(await fetchNoticeTypes()).toEqual([pendingType, pendingType])
  // Withdraws the second change, which also removes its notice.
  await callServer('POST', star_conceal, { id: otherArtistId })
  expect(await fetchUnreadNoticeCounts()).toEqual([1, 0])
  const reviewMs = 10_000
  vi.setSystemTime(Date.now() + reviewMs)
  expect(await fetchNoticeTypes()).toEqual([acceptedType])
  expect(await fetchUnreadNoticeCounts()).toEqual([0, 1])
  await callServer('POST', fabulous_auditUpdateIsSee, { types })
  expect(await fetchUnreadNoticeCounts()).toEqual([0, 0])
})
