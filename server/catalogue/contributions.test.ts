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

/** Phone numbers. */
const [AUTHOR, READER] = ['13800000077', '13800000078']
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  connect()
  signInUser(AUTHOR)
})
afterEach(() => vi.useRealTimers())
/** Lets the simulated review finish. It rejects titles that contain "退回". */
const waitForReview = () => vi.setSystemTime(Date.now() + 10_000)

const fetchEntry = (id: unknown) => callServer('GET', library_info, { id })
const titles = async (fields: UntypedFields) =>
  (await callServer('GET', library_list, fields)).map(({ title }) => title)
const { waiting, accepted, refused } = RecordReviewState

/** List parameters: also return the user's own entries under review. */
const WITH_OWN_PENDING = { isFailed: 1 }
/** List parameters: return only the changes that the user has proposed. */
const OWN_PROPOSALS = { isUpdate: 1 }

/** Saves an album, or with `pid` a version, and returns the id of a new one. Like the app's forms, sends all fields. */
async function save(title: string, values: UntypedFields = {}, extraFields: UntypedFields = {}) {
  const templateType = extraFields.pid ? 3 : 2
  const rows = await callServer('GET', getCmsContentFieldV2, { type: templateType })
  const fieldList = rows.map((row) => ({ ...row, fieldValue: values[row.fieldKey] }))
  const pic = '/pictures/disc/1.svg'
  return callServer('POST', library_save, { type: 2, title, pic, url: pic, star: '[]', fieldList, ...extraFields })
}

test('a new album and its version are visible only to their author until they are approved', async () => {
  const albumId = await save('夜航', { Issue_date: '2024-03', song_List: [{ value0: '1', value1: '起锚' }] })
  const versionId = await save('夜航（蓝胶）', { Issue_date: '2025' }, { pid: albumId })
  const userId = (await fetchEntry(albumId)).userId
  expect(await titles({ userId, state: waiting })).toEqual(['夜航'])
  expect(await titles({ ...WITH_OWN_PENDING, search: '夜航' })).toEqual(['夜航'])
  const versionCounts = await callServer('GET', library_count, { pid: -1 })
  expect(versionCounts).toMatchObject({ pendingNo: 1, reviewedNo: 0 })

  signInUser(READER)
  expect(await titles({ ...WITH_OWN_PENDING, search: '夜航' })).toEqual([])
  expect(await titles({ userId })).toEqual([])
  await expect(fetchEntry(albumId)).rejects.toThrow('refused')

  waitForReview()
  const [found] = await callServer('GET', library_list, { search: '夜航' })
  expect(found).toMatchObject({ id: albumId, creatorName: '乐迷0077', yearIssue: '2024', version: [{ id: versionId }] })
  expect(found!.fieldMap!.song_List).toBe('[{"value0":"1","value1":"起锚"}]')
  expect(await fetchEntry(versionId)).toMatchObject({ state: accepted, name: '夜航（蓝胶）', recordName: '夜航' })
})

test('a rejected album shows the reason and can be resubmitted; only albums that were never approved can be deleted', async () => {
  const id = await save('退回的唱片')
  waitForReview()
  expect(await fetchEntry(id)).toMatchObject({ state: refused, failedMsg: expect.stringContaining('重新提交') })
  await save('改好的唱片', {}, { id })
  expect(await fetchEntry(id)).toMatchObject({ state: waiting, title: '改好的唱片' })
  expect((await fetchEntry(id)).failedMsg).toBeUndefined()

  const pendingAlbumId = await save('草稿')
  for (const _ of ['first request', 'retry']) await callServer('POST', recordLibrary_delete, { id: pendingAlbumId })
  waitForReview()
  await expect(callServer('POST', recordLibrary_delete, { id })).rejects.toThrow('refused')
  expect(await callServer('GET', library_count, { pid: 0 })).toEqual({ pendingNo: 0, reviewedNo: 1, rejectNo: 0 })
})

test('a proposed change is applied only when it is approved, and blocks other changes until then', async () => {
  const id = 1
  const before = await fetchEntry(id)
  const change = (title: string) =>
    save(title, { chineseName: '新译名' }, { id, star: before.star, isAnonymous: 1, isUpdateAnonymous: 1 })
  await change('退回')
  waitForReview()
  expect(await callServer('GET', library_list, OWN_PROPOSALS)).toMatchObject([{ id, state: refused }])
  expect(await fetchEntry(id)).toMatchObject({ state: accepted, title: before.title })

  await change('新名字')
  expect(await fetchEntry(id)).toMatchObject({ state: waiting, title: before.title })
  expect(await titles({ search: before.title })).toContain(before.title)
  signInUser(READER)
  await expect(change('别的名字')).rejects.toThrow('refused')
  expect(toast.value?.message).toBe('该唱片正在审核中，无法提交修改')

  waitForReview()
  expect(await fetchEntry(id)).toEqual({
    ...before,
    title: '新名字',
    pic: expect.any(String),
    url: expect.any(String),
    updator: expect.any(Number),
    updatorName: '乐迷0077',
    isUpdateAnonymous: 1,
    fieldMap: { ...before.fieldMap, chineseName: '新译名' },
  })
})

test("withdrawing a proposed change removes it from the author's list and never applies it", async () => {
  const id = 2
  await save('撤回的名字', {}, { id })
  await callServer('POST', recordLibrary_conceal, { id })
  expect(await titles(OWN_PROPOSALS)).toEqual([])
  expect((await fetchEntry(id)).state).toBe(accepted)
  waitForReview()
  expect((await fetchEntry(id)).title).not.toBe('撤回的名字')
})

test('the user who adds an artist finds the new entry at once, other users after its approval', async () => {
  const createField = (fieldKey: string, fieldValue: unknown) => ({
    fieldKey,
    fieldValue,
    fieldName: '',
    fieldType: '',
    type: 1,
  })
  const fieldList = [
    createField('artist_english_name', 'Grey Heron'),
    createField('official_website', [{ value0: '官网' }]),
  ]
  await callServer('POST', singer_save, { starName: '苍鹭', pic: 'a', imgUrl: 'a', brief: '二人组', fieldList })
  const findArtists = () => callServer('GET', singer_list, { ...WITH_OWN_PENDING, search: 'heron' })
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
