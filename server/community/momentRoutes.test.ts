import { beforeEach, expect, test } from 'vitest'
import { connect, signInUser } from '../../tests/support/app'
import { callServer } from '../../tests/support/server'
import type { UntypedFields } from '../../src/types/endpoint'
import {
  behavior_save,
  comment_delete,
  comment_info,
  comment_list,
  comment_replies,
  moments_delete,
  moments_fabulous_save,
  moments_info,
  moments_list,
  moments_save,
  poll_save,
  poll_vote,
  shield_save,
  topic_list,
  topic_save,
} from '../../src/types/endpoints'
import { BehaviorCode } from '../../src/types/behavior'
import { FabulousType, type MomentDraft, MomentSortOrder, MomentType, type PollOption } from '../../src/types/moments'

/** Phone numbers. */
const [ANNA, BEN, CARL] = ['13900000001', '13900000002', '13900000003']
let server: ReturnType<typeof connect>['server']
beforeEach(() => {
  server = connect().server
  signInUser(ANNA)
})

const fetchFeed = (fields: UntypedFields = {}) =>
  callServer('GET', moments_list, {
    limit: 10,
    type: MomentType.post,
    orderType: MomentSortOrder.latest,
    ...fields,
  })
/** Returns the new post as the feed contains it. */
const addPost = async (draft: Partial<MomentDraft> = {}) => {
  await callServer('POST', moments_save, {
    type: MomentType.post,
    content: '<p>新到的</p>',
    treeId: 1,
    isAnonymous: 0,
    ...draft,
  })
  return (await fetchFeed({ type: draft.type ?? MomentType.post }))[0]!
}
const createPoll = (endTime = '2099-01-01 20:00') =>
  callServer('POST', poll_save, {
    title: '放哪面',
    endTime,
    optionJson: JSON.stringify([
      { code: 0, name: 'A' },
      { code: 1, name: 'B' },
    ]),
  })
const sendInteraction = (momentsId: number, fields: UntypedFields) =>
  callServer('POST', moments_fabulous_save, { momentsId, ...fields })
const addComment = async (momentsId: number, content: string, fields: UntypedFields = {}) =>
  (await sendInteraction(momentsId, { type: FabulousType.comment, content, ...fields }))!

test('a new post comes first in the feed, with its HTML unchanged and all linked items', async () => {
  const topic = await callServer('POST', topic_save, { title: '海边听的', isExamine: 1 })
  const poll = await createPoll()
  // The app sanitizes the HTML before rendering.
  const content = '<p onclick="steal()">新到的</p>'
  const post = await addPost({
    content,
    dialogueId: topic.id,
    pollId: poll.id,
    singerStarIds: [501],
    recordLibrary: { id: 102 },
    url: '/a.png,/b.png',
  })
  expect(post).toMatchObject({
    content,
    url: '/a.png,/b.png',
    time: '刚刚',
    treeTitle: '晒碟开箱',
    userDTO: { nickName: '乐迷0001' },
    qyDialogu: { title: '海边听的' },
    qyPoll: { title: '放哪面', isEnd: 0, isVote: 0 },
    singerStar: [{ starName: '林雾' }],
    recordLibrary: { id: 102, pid: 1 },
    count: { browseCount: 0, fabulousCount: 0, commentCount: 0 },
  })
})

test("a user's second like takes back their own like only, and opening a post counts as a view", async () => {
  const { id } = await addPost()
  for (const type of [FabulousType.like, FabulousType.collect]) await sendInteraction(id, { type })
  signInUser(BEN)
  for (const _ of [1, 2]) await sendInteraction(id, { type: FabulousType.like })
  expect(await callServer('GET', moments_info, { id })).toMatchObject({
    isPraise: 0,
    isCollection: 0,
    count: { browseCount: 1, fabulousCount: 1 },
  })
  signInUser(ANNA)
  expect((await fetchFeed())[0]).toMatchObject({ isPraise: 1, isCollection: 1, count: { browseCount: 1 } })
})

test('accepts only one vote per user, and none after the poll has ended', async () => {
  const poll = await createPoll()
  const vote = (pollOptionCode: number, pollId = poll.id) => callServer('POST', poll_vote, { pollId, pollOptionCode })
  await vote(0)
  signInUser(BEN)
  const pollAfterVote = await vote(1)
  expect(pollAfterVote).toMatchObject({ isVote: 1 })
  expect(JSON.parse(pollAfterVote.optionJson) as PollOption[]).toMatchObject([
    { name: 'A', count: 1, proportion: 50, isVote: 0 },
    { name: 'B', count: 1, proportion: 50, isVote: 1 },
  ])
  await expect(vote(0)).rejects.toThrow('refused')
  const endedPoll = await createPoll('2020-01-01 20:00')
  await expect(vote(0, endedPoll.id)).rejects.toThrow('refused')
})

test('all replies in a thread are listed below its first comment, and are deleted with this comment', async () => {
  const { id } = await addPost()
  signInUser(BEN)
  const comment = await addComment(id, '第几版？')
  signInUser(ANNA)
  const reply = await addComment(id, '首版', { pid: comment.id, toUserId: comment.userId })
  signInUser(BEN)
  const secondReply = await addComment(id, '羡慕', { pid: comment.id, replyId: reply.id, toUserId: reply.userId })
  expect(secondReply).toMatchObject({
    pid: comment.id,
    replyId: reply.id,
    toUserDTO: { nickName: '乐迷0001', isLandlord: 1 },
  })
  for (const content of ['1', '2']) await addComment(id, content, { pid: comment.id })

  const [row] = await callServer('GET', comment_list, { momentsId: id, limit: 10 })
  expect(row).toMatchObject({
    content: '第几版？',
    commentsNo: 4,
    plist: [{ content: '首版' }, { content: '羡慕' }, { content: '1' }],
  })
  expect(await callServer('GET', comment_replies, { pid: comment.id, page: 2, limit: 3 })).toMatchObject([
    { content: '2' },
  ])
  expect((await callServer('GET', comment_info, { id: comment.id })).plist).toHaveLength(4)
  expect((await fetchFeed())[0]!.count!.commentCount).toBe(1)

  signInUser(CARL)
  await expect(callServer('POST', comment_delete, { id: comment.id })).rejects.toThrow('refused')
  signInUser(ANNA)
  await callServer('POST', comment_delete, { id: comment.id })
  expect(await callServer('GET', comment_list, { momentsId: id })).toEqual([])
  expect(await callServer('GET', comment_replies, { pid: comment.id })).toEqual([])
})

test('filters the feed by followed users, leaves out hidden posts, and searches the titles of linked records', async () => {
  const linkedRecord = { id: 3, title: '青い踏切' }
  const { id, userId } = await addPost({ recordLibrary: { id: linkedRecord.id } })
  signInUser(BEN)
  const followedFeed = () => fetchFeed({ followed: 1 })
  expect(await followedFeed()).toEqual([])
  await callServer('POST', behavior_save, { ...BehaviorCode.followUser, bindId: userId })
  expect(await followedFeed()).toMatchObject([{ id }])
  expect((await fetchFeed({ searchTitle: linkedRecord.title }))[0]).toMatchObject({ id })
  await callServer('POST', shield_save, { momentsId: id })
  expect(await followedFeed()).toEqual([])
  signInUser(ANNA)
  expect((await fetchFeed())[0]).toMatchObject({ id })
})

test.each<[string, () => Promise<unknown>]>([
  ['a post with empty rich text', () => addPost({ content: '<div><br></div>' })],
  ['a post with 10 million characters', () => addPost({ content: '<'.repeat(10_000_000) })],
  ['a post without a category', () => addPost({ treeId: undefined })],
  [
    'a post with more than three products',
    () => addPost({ productsList: [1, 2, 3, 4].map((productId) => ({ productId })) }),
  ],
  ["a note on a product that doesn't exist", () => addPost({ type: MomentType.productNote, productIds: 99_999_999 })],
  ["deleting another user's post", () => callServer('POST', moments_delete, { id: 1 })],
  [
    'a second post with the same poll',
    async () => {
      const { id: pollId } = await createPoll()
      await addPost({ pollId }).catch(() => expect.unreachable())
      await addPost({ pollId })
    },
  ],
])('rejects %s', async (_, sendRequest) => {
  await expect(sendRequest()).rejects.toThrow('refused')
})

test('the post editor reuses a topic whose title is entered again; the topic form rejects the title', async () => {
  const title = '海边听的'
  const saveTopicFromPostEditor = () => callServer('POST', topic_save, { title, isExamine: 1 })
  const { id } = await saveTopicFromPostEditor()
  await addPost({ dialogueId: id })
  signInUser(BEN)
  await addPost({ dialogueId: (await saveTopicFromPostEditor()).id })
  expect(await callServer('GET', topic_list, { search: '海边' })).toMatchObject([{ id, participantsNO: 2 }])
  await expect(callServer('POST', topic_save, { title, subtitle: '另一个' })).rejects.toThrow('refused')
})

test('serves every picture of the sample posts', async () => {
  const moments = [
    ...(await fetchFeed({ limit: 500 })),
    ...(await fetchFeed({ limit: 500, type: MomentType.question })),
  ]
  const pictureUrls = moments.flatMap(({ url = '', userDTO, products = [] }) => [
    ...url.split(','),
    userDTO!.avatar,
    ...products.map(({ pic }) => pic),
  ])
  const missingUrls: string[] = []
  for (const url of new Set(pictureUrls))
    if (url && !url.endsWith('.mp4') && !(await server.request(url)).ok) missingUrls.push(url)
  expect(moments.length).toBeGreaterThan(200)
  expect(missingUrls).toEqual([])
})
