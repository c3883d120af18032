import { beforeEach, expect, test } from 'vitest'
import { connect, signedIn } from '../../tests/support/app'
import { answerOf } from '../../tests/support/server'
import { msg, notice } from '@/kit/notices'
import {
  moments_fabulous_save,
  moments_info,
  moments_list,
  moments_save,
  poll_vote,
  shield_save,
} from '@/types/endpoints'
import { FabulousType, type Moment, type QyPoll } from '@/types/moments'
import { loadMoment, loadMoments, type ShownMoment, shownMoment, voteCount } from './moments'
import { countComment, deleteMoment, shieldSave, stateOf, stillThere, submitFabulous, submitPoll } from './momentState'

test.each([
  ['/a.png,/b.jpg', false, ['/a.png', '/b.jpg']],
  ['/film.MP4', true, []],
  ['/film.mp4?x=1', true, []],
  ['/mp4/a.png', false, ['/mp4/a.png']],
  ['/film.mp4,/b.jpg', false, ['/film.mp4', '/b.jpg']],
  [undefined, false, []],
])('the media of %s', (url, isHaveVideo, pictures) => {
  expect(shownMoment({ url } as Moment)).toMatchObject({ isHaveVideo, pictures })
})

test.each([
  ['[{"count":3},{"name":"没人选"},{"count":"2"}]', 5],
  ['broken', 0],
])('the votes in %s', (optionJson, total) => {
  expect(voteCount({ optionJson } as QyPoll)).toBe(total)
})

let line: ReturnType<typeof connect>
let post: ShownMoment
beforeEach(async () => {
  line = connect()
  signedIn()
  post = await first({ type: 1 })
})
async function first(fields = {}): Promise<ShownMoment> {
  const answer = await loadMoments({ limit: 3, orderType: 12, ...fields })
  if (!answer.ok) throw new Error(answer.why)
  return answer.data![0]!
}
const like = (moment = post) => submitFabulous(moment, FabulousType.like)

test('a post gives no more than its words, and of those no more than a phone can draw', async () => {
  const words = '唱'.repeat(10_000_000)
  line.line.answers[moments_list] = [
    { id: 1, type: 1, content: `<p>看<img src="data:image/png;base64,AAAA"/>${words}` },
  ]
  const { content } = await first()
  expect(content.slice(0, 6)).toBe('<p>看唱唱')
  expect(content.length).toBeLessThan(100_000)
})

test('a like counts once however often it is tapped, in every list, and not before the server has accepted', async () => {
  const likes = post.count.fabulousCount
  const inOtherList = await first({ type: 1, limit: 1 })
  const taps = [like(), like()]
  expect(stateOf(post).isPraise).toBe(0)
  await Promise.all(taps)
  expect(line.sentTo(moments_fabulous_save)).toHaveLength(1)
  expect(stateOf(inOtherList)).toMatchObject({ isPraise: 1, count: { fabulousCount: likes + 1 } })
  line.line.down = true
  await like()
  expect(stateOf(post).isPraise).toBe(1)
  expect(notice.value?.message).toContain('网络异常')
  line.line.down = false
  await like()
  expect(stateOf(post)).toMatchObject({ isPraise: 0, count: { fabulousCount: likes } })
})

test('who likes, collects or votes reads of no bad line when only the answer got lost', async () => {
  const voting = await first({ searchTitle: '晚饭后放的唱片' })
  msg('–')
  line.line.lost = moments_fabulous_save
  await like()
  await submitFabulous(post, FabulousType.collect)
  expect([stateOf(post), notice.value?.message]).toMatchObject([{ isPraise: 1, isCollection: 1 }, '–'])
  line.line.lost = poll_vote
  await submitPoll(voting, 1)
  expect([stateOf(voting).qyPoll?.isVote, notice.value?.message]).toEqual([1, '投票成功'])
})

test('a collection whose answer got lost is not undone by the second tap', async () => {
  const collect = () => submitFabulous(post, FabulousType.collect)
  const { answers } = line.line
  await answerOf('POST', moments_fabulous_save, { type: FabulousType.collect, momentsId: post.id })
  answers[moments_fabulous_save] = answers[moments_info] = new Response('', { status: 502 })
  await collect()
  delete answers[moments_fabulous_save]
  delete answers[moments_info]
  await collect()
  expect(stateOf(post).isCollection).toBe(1)
  expect(await answerOf('GET', moments_info, { id: post.id })).toMatchObject({ isCollection: 1 })
  await collect()
  expect(stateOf(post).isCollection).toBe(0)
})

test('an answer that was on its way before a change does not undo it, a later one counts', async () => {
  let arrive: (moments: Moment[]) => void = () => {}
  line.line.answers[moments_list] = new Promise<Moment[]>((done) => (arrive = done))
  const onItsWay = first()
  await like()
  countComment(post.id, 1)
  arrive([post])
  await onItsWay
  expect(stateOf(post)).toMatchObject({ isPraise: 1, count: { commentCount: post.count.commentCount + 1 } })
  await loadMoment(post.id)
  expect(stateOf(post)).toMatchObject({ isPraise: 1, count: { commentCount: post.count.commentCount } })
})

test('a vote turns the poll to its result, and a hidden post leaves the lists', async () => {
  const voting = await first({ searchTitle: '晚饭后放的唱片' })
  await submitPoll(voting, 1)
  expect(line.sentTo(poll_vote)[0]!.fields).toEqual({ pollId: voting.qyPoll!.id, pollOptionCode: 1 })
  expect(stateOf(voting).qyPoll).toMatchObject({ isVote: 1 })
  await shieldSave(voting)
  expect(line.sentTo(shield_save)).toHaveLength(1)
  expect(stillThere([voting, post])).toEqual([post])
})

test('a vote whose answer got lost is known by the poll, whose flags may be text', async () => {
  const voting = await first({ searchTitle: '晚饭后放的唱片' })
  const optionJson = '[{"code":0,"isVote":"0"},{"code":1,"isVote":"1"}]'
  line.line.answers[poll_vote] = new Response('', { status: 502 })
  line.line.answers[moments_info] = { ...voting, qyPoll: { ...voting.qyPoll, optionJson } }
  await submitPoll(voting, 0)
  expect(notice.value?.message).not.toBe('投票成功')
  await submitPoll(voting, 1)
  expect(notice.value?.message).toBe('投票成功')
})

test('a deleted post leaves the lists; one that the server keeps stays', async () => {
  await answerOf('POST', moments_save, { type: 1, content: '<p>一会儿就删</p>', treeId: 1 })
  const own = await first({ type: 1 })
  expect(await deleteMoment(own)).toBe(true)
  expect(await deleteMoment(post)).toBe(false)
  expect(stillThere([own, post])).toEqual([post])
})

test('who is not signed in is sent to the sign-in page and likes nothing', async () => {
  localStorage.clear()
  await like()
  expect(line.sentTo(moments_fabulous_save)).toEqual([])
})
