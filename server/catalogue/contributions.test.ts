import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { connect, signInUser } from '../../tests/support/app'
import { callServer } from '../../tests/support/server'
import { toast } from '../../src/kit/toasts'
import type { UntypedFields } from '../../src/types/endpoint'
import { ArtistReviewState, RecordReviewState } from '../../src/types/contributions'
import {
  getCmsContentFieldV2,
  library_count,
  library_info,
  library_list,
  library_save,
  recordLibrary_conceal,
  recordLibrary_delete,
  singer_info,
  singer_list,
  singer_save,
} from '../../src/types/endpoints'

const [AUTHOR, READER] = ['13800000077', '13800000078']
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  connect()
  signInUser(AUTHOR)
})
afterEach(() => vi.useRealTimers())
const waitForReview = () => vi.setSystemTime(Date.now() + 10_000)

const fetchEntry = (id: unknown) => callServer('GET', library_info, { id })
const titles = async (fields: UntypedFields) =>
  (await callServer('GET', library_list, fields)).map(({ title }) => title)
const { waiting, accepted, refused } = RecordReviewState

/** Saves an album, or with `pid` a version. Like the app's forms, sends all fields of the template. */
async function save(title: string, values: UntypedFields = {}, extraFields: UntypedFields = {}) {
  const rows = await callServer('GET', getCmsContentFieldV2, { type: extraFields.pid ? 3 : 2 })
  const fieldList = rows.map((row) => ({ ...row, fieldValue: values[row.fieldKey] }))
  const pic = '/pictures/disc/1.svg'
  return callServer('POST', library_save, { type: 2, title, pic, url: pic, star: '[]', fieldList, ...extraFields })
}

test('a new album and its version are visible only to their author until they are approved', async () => {
  const album = await save('夜航', { Issue_date: '2024-03', song_List: [{ value0: '1', value1: '起锚' }] })
  const version = await save('夜航（蓝胶）', { Issue_date: '2025' }, { pid: album })
  const userId = (await fetchEntry(album)).userId
  expect(await titles({ userId, state: waiting })).toEqual(['夜航'])
  expect(await titles({ isFailed: 1, search: '夜航' })).toEqual(['夜航'])
  expect(await callServer('GET', library_count, { pid: -1 })).toMatchObject({ pendingNo: 1, reviewedNo: 0 })

  signInUser(READER)
  expect(await titles({ isFailed: 1, search: '夜航' })).toEqual([])
  expect(await titles({ userId })).toEqual([])
  await expect(fetchEntry(album)).rejects.toThrow('refused')

  waitForReview()
  const [found] = await callServer('GET', library_list, { search: '夜航' })
  expect(found).toMatchObject({ id: album, creatorName: '乐迷0077', yearIssue: '2024', version: [{ id: version }] })
  expect(found!.fieldMap!.song_List).toBe('[{"value0":"1","value1":"起锚"}]')
  expect(await fetchEntry(version)).toMatchObject({ state: accepted, name: '夜航（蓝胶）', recordName: '夜航' })
})

test('a rejected album contains the reason, can be resubmitted, and can be deleted until it is approved', async () => {
  const id = await save('退回的唱片')
  waitForReview()
  expect(await fetchEntry(id)).toMatchObject({ state: refused, failedMsg: expect.stringContaining('重新提交') })
  await save('改好的唱片', {}, { id })
  expect(await fetchEntry(id)).toMatchObject({ state: waiting, title: '改好的唱片' })
  expect((await fetchEntry(id)).failedMsg).toBeUndefined()

  const draft = await save('草稿')
  for (let time = 0; time < 2; time++) await callServer('POST', recordLibrary_delete, { id: draft })
  waitForReview()
  await expect(callServer('POST', recordLibrary_delete, { id })).rejects.toThrow('refused')
  expect(await callServer('GET', library_count, { pid: 0 })).toEqual({ pendingNo: 0, reviewedNo: 1, rejectNo: 0 })
})

test('a proposed change leaves the entry as it is until it is approved, and then updates only the sent fields', async () => {
  const before = await fetchEntry(1)
  const change = (title: string) =>
    save(title, { chineseName: '新译名' }, { id: 1, star: before.star, isAnonymous: 1, isUpdateAnonymous: 1 })
  await change('退回')
  waitForReview()
  expect(await callServer('GET', library_list, { isUpdate: 1 })).toMatchObject([{ id: 1, state: refused }])
  expect(await fetchEntry(1)).toMatchObject({ state: accepted, title: before.title })

  await change('新名字')
  expect(await fetchEntry(1)).toMatchObject({ state: waiting, title: before.title })
  expect(await titles({ search: before.title })).toContain(before.title)
  signInUser(READER)
  await expect(change('别的名字')).rejects.toThrow('refused')
  expect(toast.value?.message).toBe('该唱片正在审核中，无法提交修改')

  waitForReview()
  expect(await fetchEntry(1)).toEqual({
    ...before,
    title: '新名字',
    libraryDetails: before.libraryDetails,
    pic: expect.any(String),
    url: expect.any(String),
    updator: expect.any(Number),
    updatorName: '乐迷0077',
    isUpdateAnonymous: 1,
    fieldMap: { ...before.fieldMap, chineseName: '新译名' },
  })
})

test("withdrawing a proposed change removes it from the author's list and never applies it", async () => {
  await save('撤回的名字', {}, { id: 2 })
  await callServer('POST', recordLibrary_conceal, { id: 2 })
  expect(await titles({ isUpdate: 1 })).toEqual([])
  expect((await fetchEntry(2)).state).toBe(accepted)
  waitForReview()
  expect((await fetchEntry(2)).title).not.toBe('撤回的名字')
})

test('a new artist is found by their author at once, and by other users after approval', async () => {
  const row = (fieldKey: string, fieldValue: unknown) => ({
    fieldKey,
    fieldValue,
    fieldName: '',
    fieldType: '',
    type: 1,
  })
  const fieldList = [row('artist_english_name', 'Grey Heron'), row('official_website', [{ value0: '官网' }])]
  await callServer('POST', singer_save, { starName: '苍鹭', pic: 'a', imgUrl: 'a', brief: '二人组', fieldList })
  const findArtists = () => callServer('GET', singer_list, { search: 'heron', isFailed: 1 })
  const [artist] = await findArtists()
  expect(artist!.state).toBe(ArtistReviewState.waiting)
  const { fieldList: rows, fieldMap } = await callServer('GET', singer_info, { id: artist!.id })
  expect(fieldMap!.official_website).toBe('[{"value0":"官网"}]')
  expect(rows).toMatchObject([
    { fieldKey: 'artist_english_name', fieldName: '艺人英文名', fieldValue: 'Grey Heron' },
    { fieldKey: 'official_website' },
  ])
  signInUser(READER)
  expect(await findArtists()).toEqual([])
  waitForReview()
  expect(await findArtists()).toHaveLength(1)
})
