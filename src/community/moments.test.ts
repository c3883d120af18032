import { beforeEach, expect, test } from 'vitest'
import { connect, signInUser } from '../../tests/support/app'
import { callServer } from '../../tests/support/server'
import { msg, toast } from '@/kit/toasts'
import {
  moments_fabulous_save,
  moments_info,
  moments_list,
  moments_save,
  poll_vote,
  shield_save,
} from '@/types/endpoints'
import { FabulousType, type Moment, type PollDetail, MomentSortOrder, MomentType } from '@/types/moments'
import { loadMoment, loadMoments, type ShownMoment, toShownMoment, countVotes } from './moments'
import {
  adjustCommentCount,
  deleteMoment,
  shieldSave,
  stateOf,
  visibleMoments,
  submitFabulous,
  submitPoll,
} from './momentState'

test.each([
  ['/a.png,/b.jpg', false, ['/a.png', '/b.jpg']],
  ['/film.MP4', true, []],
  ['/film.mp4?x=1', true, []],
  ['/mp4/a.png', false, ['/mp4/a.png']],
  ['/film.mp4,/b.jpg', false, ['/film.mp4', '/b.jpg']],
  [undefined, false, []],
])('detects the pictures or the video in %s', (url, isHaveVideo, pictures) => {
  expect(toShownMoment({ url } as Moment)).toMatchObject({ isHaveVideo, pictures })
})

test.each([
  ['[{"count":3},{"name":"没人选"},{"count":"2"}]', 5],
  ['broken', 0],
])('counts the votes in %s', (optionJson, total) => {
  expect(countVotes({ optionJson } as PollDetail)).toBe(total)
})

let connection: ReturnType<typeof connect>
let post: ShownMoment
beforeEach(async () => {
  connection = connect()
  signInUser()
  post = await loadFirstMoment({ type: MomentType.post })
})
async function loadFirstMoment(fields = {}): Promise<ShownMoment> {
  const response = await loadMoments({ limit: 3, orderType: MomentSortOrder.latest, ...fields })
  if (!response.ok) throw new Error(response.reason)
  return response.data![0]!
}
const loadMomentWithPoll = () => loadFirstMoment({ searchTitle: '晚饭后放的唱片' })
const OPTION_CODE = 1
const like = (moment = post) => submitFabulous(moment, FabulousType.like)

test("removes embedded images from a post's text and limits its length", async () => {
  const words = '唱'.repeat(10_000_000)
  connection.network.responses[moments_list] = [
    { id: 1, type: MomentType.post, content: `<p>看<img src="data:image/png;base64,AAAA"/>${words}` },
  ]
  const { content } = await loadFirstMoment()
  expect(content.slice(0, 6)).toBe('<p>看唱唱')
  expect(content.length).toBeLessThan(100_000)
})

test('two quick taps send one like, which all lists show once the server has accepted it; a later tap removes it', async () => {
  const likes = post.count.fabulousCount
  const postInOtherList = await loadFirstMoment({ type: MomentType.post, limit: 1 })
  const taps = [like(), like()]
  expect(stateOf(post).isPraise).toBe(0)
  await Promise.all(taps)
  expect(connection.requestsTo(moments_fabulous_save)).toHaveLength(1)
  expect(stateOf(postInOtherList)).toMatchObject({ isPraise: 1, count: { fabulousCount: likes + 1 } })
  connection.network.isDown = true
  await like()
  expect(stateOf(post).isPraise).toBe(1)
  expect(toast.value?.message).toContain('网络异常')
  connection.network.isDown = false
  await like()
  expect(stateOf(post)).toMatchObject({ isPraise: 0, count: { fabulousCount: likes } })
})

test('shows no network error when a like, collect or vote was saved but its response was dropped', async () => {
  const momentWithPoll = await loadMomentWithPoll()
  msg('previous toast')
  connection.network.droppedPath = moments_fabulous_save
  await like()
  await submitFabulous(post, FabulousType.collect)
  expect([stateOf(post), toast.value?.message]).toMatchObject([{ isPraise: 1, isCollection: 1 }, 'previous toast'])
  connection.network.droppedPath = poll_vote
  await submitPoll(momentWithPoll, OPTION_CODE)
  expect([stateOf(momentWithPoll).qyPoll?.isVote, toast.value?.message]).toEqual([1, '投票成功'])
})

test("a second tap on collect after a dropped response doesn't undo the first", async () => {
  const collect = () => submitFabulous(post, FabulousType.collect)
  const { responses } = connection.network
  // The server saves the first tap, but the app receives only errors.
  await callServer('POST', moments_fabulous_save, { type: FabulousType.collect, momentsId: post.id })
  responses[moments_fabulous_save] = responses[moments_info] = new Response('', { status: 502 })
  await collect()
  delete responses[moments_fabulous_save]
  delete responses[moments_info]
  await collect()
  expect(stateOf(post).isCollection).toBe(1)
  expect(await callServer('GET', moments_info, { id: post.id })).toMatchObject({ isCollection: 1 })
  await collect()
  expect(stateOf(post).isCollection).toBe(0)
})

test("a response requested before a change doesn't undo the change, but a later response applies", async () => {
  let respond: (moments: Moment[]) => void = () => {}
  connection.network.responses[moments_list] = new Promise<Moment[]>((resolve) => (respond = resolve))
  const pendingResponse = loadFirstMoment()
  await like()
  adjustCommentCount(post.id, 1)
  respond([post])
  await pendingResponse
  expect(stateOf(post)).toMatchObject({ isPraise: 1, count: { commentCount: post.count.commentCount + 1 } })
  await loadMoment(post.id)
  expect(stateOf(post)).toMatchObject({ isPraise: 1, count: { commentCount: post.count.commentCount } })
})

test("shows the poll's result after a vote, and removes a hidden post from the lists", async () => {
  const momentWithPoll = await loadMomentWithPoll()
  await submitPoll(momentWithPoll, OPTION_CODE)
  expect(connection.requestsTo(poll_vote)[0]!.fields).toEqual({
    pollId: momentWithPoll.qyPoll!.id,
    pollOptionCode: OPTION_CODE,
  })
  expect(stateOf(momentWithPoll).qyPoll).toMatchObject({ isVote: 1 })
  await shieldSave(momentWithPoll)
  expect(connection.requestsTo(shield_save)).toHaveLength(1)
  expect(visibleMoments([momentWithPoll, post])).toEqual([post])
})

test("detects a saved vote after a dropped response, even if the poll's flags are strings", async () => {
  const momentWithPoll = await loadMomentWithPoll()
  const optionJson = '[{"code":0,"isVote":"0"},{"code":1,"isVote":"1"}]'
  connection.network.responses[poll_vote] = new Response('', { status: 502 })
  connection.network.responses[moments_info] = { ...momentWithPoll, qyPoll: { ...momentWithPoll.qyPoll, optionJson } }
  await submitPoll(momentWithPoll, 0)
  expect(toast.value?.message).not.toBe('投票成功')
  await submitPoll(momentWithPoll, 1)
  expect(toast.value?.message).toBe('投票成功')
})

test('removes a deleted post from the lists, and keeps a post that the server refuses to delete', async () => {
  await callServer('POST', moments_save, { type: MomentType.post, content: '<p>一会儿就删</p>', treeId: 1 })
  const ownPost = await loadFirstMoment({ type: MomentType.post })
  expect(await deleteMoment(ownPost)).toBe(true)
  expect(await deleteMoment(post)).toBe(false)
  expect(visibleMoments([ownPost, post])).toEqual([post])
})

test("doesn't send a like for a visitor who isn't signed in", async () => {
  localStorage.clear()
  await like()
  expect(connection.requestsTo(moments_fabulous_save)).toEqual([])
})
