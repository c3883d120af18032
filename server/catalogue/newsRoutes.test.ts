import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { connect, signInUser } from '../../tests/support/app'
import { callServer } from '../../tests/support/server'
import type { UntypedFields } from '../../src/types/endpoint'
import {
  moments_delete,
  moments_list,
  moments_save,
  news_count,
  news_delete,
  news_info,
  news_list,
  news_save,
} from '../../src/types/endpoints'
import { MomentType } from '../../src/types/moments'
import { NewsKind, WantedType } from '../../src/types/news'

/** Phone numbers. */
const [AUTHOR, READER, OTHER_READER] = ['13800000077', '13800000078', '13800000079']
/** Type of articles in a category of the dictionary `deep_exploration`. */
const EXPLORATION = 12
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  connect()
  signInUser(AUTHOR)
})
afterEach(() => vi.useRealTimers())

const save = (type: number, title: string, extraFields: UntypedFields = {}) =>
  callServer('POST', news_save, { type, title, pic: '', details: '<p>正文</p>', isAnonymous: 0, ...extraFields })
const fetchArticles = (type: number) => callServer('GET', news_list, { type, limit: 100 })
const fetchTitles = async (type: number) => (await fetchArticles(type)).map(({ title }) => title)

test('others see articles only after approval, and approved articles cannot be deleted; wanted posts appear at once and can be deleted', async () => {
  await save(EXPLORATION, '母带的气味')
  const titleToReject = '退回的稿子'
  await save(EXPLORATION, titleToReject)
  await save(NewsKind.wanted, '求购唱机', { purchaseType: WantedType.merchandise })
  expect(await fetchTitles(EXPLORATION)).toEqual(expect.arrayContaining(['母带的气味', titleToReject]))
  signInUser(READER)
  expect(await fetchTitles(EXPLORATION)).not.toContain('母带的气味')
  expect(await fetchTitles(NewsKind.wanted)).toContain('求购唱机')

  const reviewMs = 10_000
  vi.setSystemTime(Date.now() + reviewMs)
  expect(await fetchTitles(EXPLORATION)).toContain('母带的气味')
  signInUser(AUTHOR)
  expect(await callServer('GET', news_count, { types: `${NewsKind.musicNews},${EXPLORATION}` })).toEqual({
    checkingNo: 0,
    checkSuccessNo: 1,
    checkFailNo: 1,
  })
  const idOf = async (type: number, title: string) => (await fetchArticles(type)).find((it) => it.title === title)!.id
  const approvedId = await idOf(EXPLORATION, '母带的气味')
  await expect(callServer('POST', news_delete, { id: approvedId })).rejects.toThrow('refused')
  await callServer('POST', news_delete, { id: await idOf(NewsKind.wanted, '求购唱机') })
  expect(await fetchTitles(NewsKind.wanted)).not.toContain('求购唱机')
})

test('hides the author of an anonymous wanted post from others, but lets the author delete notes below it', async () => {
  await save(NewsKind.wanted, '匿名求购', { isAnonymous: 1 })
  const article = (await fetchArticles(NewsKind.wanted)).find(({ title }) => title === '匿名求购')!
  signInUser(READER)
  const { uid, user } = await callServer('GET', news_info, { id: article.id })
  expect([uid, user]).toEqual([undefined, { nickName: '匿名' }])
  expect(await callServer('GET', news_list, { uid: article.uid })).toEqual([])

  const type = MomentType.articleNote
  const fetchNotes = () => callServer('GET', moments_list, { type, productIds: article.id })
  await callServer('POST', moments_save, { type, content: '我有一张', productIds: article.id })
  const [note] = await fetchNotes()
  signInUser(OTHER_READER)
  await expect(callServer('POST', moments_delete, { id: note!.id })).rejects.toThrow('refused')
  signInUser(AUTHOR)
  await callServer('POST', moments_delete, { id: note!.id })
  expect(await fetchNotes()).toEqual([])
})
