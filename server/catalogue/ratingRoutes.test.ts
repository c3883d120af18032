import { beforeEach, expect, test } from 'vitest'
import { connect, signInUser } from '../../tests/support/app'
import { callServer } from '../../tests/support/server'
import { BehaviorCode } from '../../src/types/behavior'
import { RatingBindType, RatingScoreType } from '../../src/types/catalogue'
import { FabulousType } from '../../src/types/moments'
import {
  behavior_is,
  behavior_save,
  fabulous_save,
  library_all,
  library_commont_list,
  library_info,
  library_score,
  score_delete,
  score_save,
} from '../../src/types/endpoints'

/** Phone numbers. */
const [ANNA, BEN] = ['13900000001', '13900000002']

/** An unreleased album, which has no ratings yet. */
let unratedAlbumId: number
beforeEach(async () => {
  connect()
  const [found] = await callServer('GET', library_all, { search: 'Sunprint' })
  unratedAlbumId = found!.id
})

const bindType = RatingBindType.music
const fetchRatings = (fields = {}) =>
  callServer('GET', library_commont_list, { bindType, recordLibraryId: unratedAlbumId, ...fields })
const fetchSummary = () => callServer('GET', library_score, { bindType, orderId: unratedAlbumId })

function rate(score: number, evaluateText: string, fields = {}) {
  const part = { bindId: 0, bindType: String(bindType), evaluateText: '', buyShow: '' }
  const scoreList = JSON.stringify([
    { ...part, score, scoreType: RatingScoreType.catalogueScore },
    { ...part, score: 0, scoreType: RatingScoreType.catalogueText, evaluateText },
  ])
  return callServer('POST', score_save, {
    orderId: unratedAlbumId,
    isOpen: 1,
    isAnonymity: 0,
    // Another user's id, which the server must ignore.
    uid: 301,
    scoreList,
    ...fields,
  })
}

test('a new rating changes the average at once, and only its author can delete it', async () => {
  expect(await fetchRatings()).toEqual([])
  signInUser(ANNA)
  await rate(8, '第一遍就喜欢')
  signInUser(BEN)
  await rate(9.5, '')
  expect(await fetchSummary()).toEqual({ musicAvg: 8.8, musicNo: 2 })
  expect((await callServer('GET', library_info, { id: unratedAlbumId })).musicScore).toBe(8.8)

  const [, annasRating] = await fetchRatings()
  expect(annasRating).toMatchObject({ musicScore: 8, evaluateText: '第一遍就喜欢', nickName: '乐迷0001' })
  await expect(callServer('POST', score_delete, { uniqueId: annasRating!.uniqueId })).rejects.toThrow('refused')
  signInUser(ANNA)
  await callServer('POST', score_delete, { uniqueId: annasRating!.uniqueId })
  expect(await fetchSummary()).toEqual({ musicAvg: 9.5, musicNo: 1 })
})

test("rejects ratings from visitors who aren't signed in, and scores above 10", async () => {
  await expect(rate(8, '')).rejects.toThrow('signed-out')
  signInUser()
  await expect(rate(11, '')).rejects.toThrow('refused')
  expect(await fetchRatings()).toEqual([])
})

test('hides the author of an anonymous rating from other users', async () => {
  signInUser(ANNA)
  await rate(7, '不留名', { isAnonymity: 1 })
  expect(await fetchRatings()).toMatchObject([{ isAnonymity: 1, nickName: '乐迷0001' }])
  signInUser(BEN)
  const [row] = await fetchRatings()
  expect(row).toMatchObject({ isAnonymity: 1, uid: 0 })
  expect(row).not.toHaveProperty('nickName')
})

test('each user can like a rating and take the like back; ratings can be sorted by likes or by date', async () => {
  signInUser(ANNA)
  await rate(8, '旧的')
  await rate(9, '新的')
  const [, oldRating] = await fetchRatings()
  const like = { ...BehaviorCode.likeRating, bindId: oldRating!.id }
  const toggleLike = () => callServer('POST', behavior_save, like)
  await toggleLike()
  signInUser(BEN)
  await toggleLike()
  await toggleLike()
  expect(await fetchRatings({ sort: 'thumbsDesc' })).toMatchObject([
    { evaluateText: '旧的', numberLikes: 1, isLike: false },
    { numberLikes: 0 },
  ])
  expect(await fetchRatings({ sort: 'timeAsc' })).toMatchObject([{ evaluateText: '旧的' }, { evaluateText: '新的' }])
  signInUser(ANNA)
  expect(await callServer('GET', behavior_is, like)).toBe(true)
})

test('accepting an agreement a second time keeps it accepted', async () => {
  signInUser()
  const acceptance = { ...BehaviorCode.acceptAgreement, bindId: 1 }
  for (const _ of [1, 2]) await callServer('POST', behavior_save, acceptance)
  expect(await callServer('GET', behavior_is, acceptance)).toBe(true)
})

test("marking a version as wanted doesn't mark it as owned, and can be undone", async () => {
  const id = 101
  const toggleWanted = () => callServer('POST', fabulous_save, { momentsId: id, state: 2, type: FabulousType.want })
  const before = await callServer('GET', library_info, { id })
  signInUser(ANNA)
  await toggleWanted()
  expect(await callServer('GET', library_info, { id })).toMatchObject({
    isWant: 1,
    isHave: 0,
    wantNo: before.wantNo! + 1,
    haveNo: before.haveNo,
  })
  await toggleWanted()
  expect(await callServer('GET', library_info, { id })).toEqual(before)
})
