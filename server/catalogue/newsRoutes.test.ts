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
import { NewsKind } from '../../src/types/news'

const [AUTHOR, READER] = ['13800000077', '13800000078']
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  connect()
  signInUser(AUTHOR)
})
afterEach(() => vi.useRealTimers())

const save = (type: number, title: string, extraFields: UntypedFields = {}) =>
  callServer('POST', news_save, { type, title, pic: '', details: '<p>正文</p>', isAnonymous: 0, ...extraFields })
const ofType = (type: number) => callServer('GET', news_list, { type, limit: 100 })
const titles = async (type: number) => (await ofType(type)).map(({ title }) => title)

test('only the author sees an article before it passes the review, and nobody can delete it afterwards; wanted posts need no review', async () => {
  await save(12, '母带的气味')
  await save(12, '退回的稿子')
  await save(NewsKind.wanted, '求购唱机', { purchaseType: 2 })
  expect(await titles(12)).toEqual(expect.arrayContaining(['母带的气味', '退回的稿子']))
  signInUser(READER)
  expect(await titles(12)).not.toContain('母带的气味')
  expect(await titles(NewsKind.wanted)).toContain('求购唱机')

  vi.setSystemTime(Date.now() + 10_000)
  expect(await titles(12)).toContain('母带的气味')
  signInUser(AUTHOR)
  expect(await callServer('GET', news_count, { types: '11,12' })).toEqual({
    checkingNo: 0,
    checkSuccessNo: 1,
    checkFailNo: 1,
  })
  const idOf = async (type: number, title: string) => (await ofType(type)).find((it) => it.title === title)!.id
  await expect(callServer('POST', news_delete, { id: await idOf(12, '母带的气味') })).rejects.toThrow('refused')
  await callServer('POST', news_delete, { id: await idOf(NewsKind.wanted, '求购唱机') })
  expect(await titles(NewsKind.wanted)).not.toContain('求购唱机')
})

test('hides the author of an anonymous post from others, but lets the author delete comments below it', async () => {
  await save(NewsKind.wanted, '匿名求购', { isAnonymous: 1 })
  const article = (await ofType(NewsKind.wanted)).find(({ title }) => title === '匿名求购')!
  signInUser(READER)
  const { uid, user } = await callServer('GET', news_info, { id: article.id })
  expect([uid, user]).toEqual([undefined, { nickName: '匿名' }])
  expect(await callServer('GET', news_list, { uid: article.uid })).toEqual([])

  const type = MomentType.articleNote
  const notes = () => callServer('GET', moments_list, { type, productIds: article.id })
  const write = (content: string) => callServer('POST', moments_save, { type, content, productIds: article.id })
  await write('我有一张')
  const [note] = await notes()
  signInUser('13800000079')
  await expect(callServer('POST', moments_delete, { id: note!.id })).rejects.toThrow('refused')
  signInUser(AUTHOR)
  await callServer('POST', moments_delete, { id: note!.id })
  expect(await notes()).toEqual([])
})
