import { expect, test } from 'vitest'
import { connect, openApp, openAppWith, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'
import { dialogs } from '@/kit/dialogs'
import { toast } from '@/kit/toasts'
import { activePage, goBack, openPage } from '@/kit/pages'
import {
  behavior_save,
  library_commont_list,
  library_info,
  library_list,
  library_score,
  material_library,
  score_delete,
  score_save,
} from '@/types/endpoints'
import { BehaviorCode } from '@/types/behavior'
import { RatingBindType, RatingScoreType } from '@/types/catalogue'
import { RecordReviewState } from '@/types/contributions'
import { ShareChannel } from '@/types/payment'

const PAGE = 'library/detail/index'
const RECORD_ID = 1

/** Opens another page and returns, which reloads the record. */
async function leaveAndReturn({ rendered }: { rendered: () => Promise<void> }) {
  openPage('pages/about/about')
  await rendered()
  goBack()
  await rendered()
}
/** Signs in a new user who has rated the record. */
async function signInAsRatingAuthor() {
  const mobile = '13800000009'
  signInUser(mobile)
  const bindType = RatingBindType.music
  const ratingPart = { bindId: 0, bindType, buyShow: '' }
  const scoreList = [
    { ...ratingPart, score: 7.5, scoreType: RatingScoreType.catalogueScore, evaluateText: '' },
    { ...ratingPart, score: 0, scoreType: RatingScoreType.catalogueText, evaluateText: '我的评价' },
  ]
  const rating = { orderId: RECORD_ID, isOpen: 1, isAnonymity: 0, scoreList: JSON.stringify(scoreList) }
  await callServer('POST', score_save, rating)
  const [savedRating] = await callServer('GET', library_commont_list, { bindType, recordLibraryId: RECORD_ID })
  // The app recognises the user's own ratings by the user id, which the server has just assigned.
  signInUser(mobile, { id: savedRating!.uid })
}

test('shows a record with its versions, the ratings by users and by the press, and its videos', async () => {
  const { readText, requestsTo } = await openApp(PAGE, { id: 1 })
  const titleAndArtists = ['潮汐邮局Tidal Post Office', '林雾/Lin Wu、北岸四重奏']
  const song = '给六月的明信片'
  const ratingTitles = ['音乐性总评分', '唱片总评分']
  const carouselPosition = '1/3'
  for (const text of [...titleAndArtists, song, ...ratingTitles, carouselPosition]) expect(readText()).toContain(text)
  expect(requestsTo(library_list)[0]!.fields).toMatchObject({
    pid: '1',
    limit: '5',
    isFailed: '1',
    orderField: 'Issue_date',
    selectTypeList: '[{"type":"Issue_date"}]',
  })
  expect(requestsTo(material_library)[0]!.fields).toMatchObject({
    recordLibraryId: '1',
    limit: '4',
    state: '2',
    rootCode: 'video',
    sortRules: 'top',
  })
  const ratingsQuery = {
    recordLibraryId: '1',
    page: '1',
    limit: '3',
    sourceType: '6',
    scoreType: String(RatingScoreType.catalogueText),
    isOpen: '1',
    state: '1',
  }
  expect(requestsTo(library_commont_list).map((it) => it.fields)).toEqual([
    { ...ratingsQuery, bindType: String(RatingBindType.music) },
    { ...ratingsQuery, bindType: String(RatingBindType.press) },
  ])
})

test('shows placeholders for the missing data of a record, and 10.0 points without ratings', async () => {
  const server = connect()
  Object.assign(server.network.responses, {
    [library_info]: {
      id: 5,
      pid: 0,
      title: '无题',
      pic: '',
      url: '',
      star: '',
      state: RecordReviewState.accepted,
      fieldMap: {},
    },
    [library_list]: [],
    [library_score]: {},
    [library_commont_list]: [],
    [material_library]: {},
  })
  const page = { ...server, ...(await openAppWith(server, PAGE, { id: 5 })) }
  expect(page.readText()).toContain('10.0分')
  expect(page.readText()).not.toContain('人评分')
  expect(page.readText()).toMatch(/暂无欣赏视频\s*去发布/)
  await page.press('作词/Lyrics 作曲/Compose 演唱/Vocal ...')
  expect(page.readText()).toContain('演唱Vocal By--')
})

test('likes and unlikes a rating, and lets its author delete it after confirmation', async () => {
  const server = connect()
  await signInAsRatingAuthor()
  const page = { ...server, ...(await openAppWith(server, PAGE, { id: RECORD_ID })) }
  expect(page.readText()).toContain('我的评价')
  expect(page.app.findAll('[aria-label="删除"]')).toHaveLength(1)

  const likeButton = () => page.app.find('[aria-label="点赞"]')
  await page.press('点赞')
  expect([likeButton().text(), likeButton().attributes('aria-pressed')]).toEqual(['1', 'true'])
  await page.press('点赞')
  expect([likeButton().text(), likeButton().attributes('aria-pressed')]).toEqual(['0', 'false'])
  expect(page.requestsTo(behavior_save)[0]!.fields).toMatchObject(BehaviorCode.likeRating)

  async function deleteRating(isConfirmed: boolean) {
    await page.press('删除')
    dialogs[0]!.answer(isConfirmed)
    await page.settled()
  }
  await deleteRating(false)
  expect(page.requestsTo(score_delete)).toEqual([])
  expect(page.readText()).toContain('我的评价')
  await deleteRating(true)
  expect(page.requestsTo(score_delete)).toHaveLength(1)
  expect(page.readText()).not.toContain('我的评价')
})

test('a second tap on the like button after a dropped response keeps the like instead of removing it', async () => {
  const server = connect()
  await signInAsRatingAuthor()
  const { app, press } = await openAppWith(server, PAGE, { id: RECORD_ID })
  const droppedResponse = new Response('', { status: 502 })
  server.network.responses = { [behavior_save]: droppedResponse, [library_commont_list]: droppedResponse }
  await press('点赞')
  server.network.responses = {}
  // The first like has reached the server after all.
  await callServer('POST', behavior_save, server.requestsTo(behavior_save).at(-1)!.fields)
  const requestCount = server.requestsTo(behavior_save).length
  await press('点赞')
  expect(app.find('[aria-label="点赞"]').attributes('aria-pressed')).toBe('true')
  expect(server.requestsTo(behavior_save)).toHaveLength(requestCount)
})

test('offers a retry when loading fails, and keeps the loaded data when a later reload fails', async () => {
  const server = connect()
  server.network.isDown = true
  const page = { ...server, ...(await openAppWith(server, PAGE, { id: 1 })) }
  expect(page.readText()).toContain('加载失败')
  server.network.isDown = false
  await page.press('重试')
  const loadedText = page.readText()
  expect(loadedText).toContain('潮汐邮局')

  server.network.isDown = true
  await leaveAndReturn(page)
  expect(page.readText()).toBe(loadedText)
})

test('shows a retry button instead of "暂无欣赏视频" when the videos fail to load', async () => {
  const server = connect()
  server.network.responses[material_library] = new Response('', { status: 502 })
  const page = { ...server, ...(await openAppWith(server, PAGE, { id: 1 })) }
  expect(page.readText()).not.toContain('暂无欣赏视频')
  delete server.network.responses[material_library]
  await page.press('加载失败，点击重试')
  expect(page.app.find('.film').exists()).toBe(true)
})

test("doesn't open the form for editing a record while a change is under review", async () => {
  const { app, network, settled } = await openApp(PAGE, { id: 1 })
  network.responses[library_info] = { state: RecordReviewState.waiting }
  await app.find('.page:not(.covered) [alt="修改"]').trigger('click')
  await settled()
  expect(toast.value?.message).toBe('该唱片正在审核中，无法修改')
  expect(activePage.value?.route).toBe(PAGE)
})

test.each([
  ['the name and id of a signed-in user', { id: 7, nickName: '小 满！' }, '小满给你分享了一张唱片', 7],
  ['no name and id if signed out', undefined, '给你分享了一张唱片', undefined],
])('the share card contains %s', async (_, user, title, userId) => {
  const server = connect()
  if (user) signInUser('13800000001', user)
  await openAppWith(server, PAGE, { id: 1 })
  expect(activePage.value!.createShareCard!(ShareChannel.chat)).toEqual({
    title,
    picture: expect.stringContaining('/pictures/'),
    query: { isShare: true, id: '1', userId },
  })
})
