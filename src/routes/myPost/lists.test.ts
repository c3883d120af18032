import { expect, test, vi } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../tests/support/app'
import { Accounts, SAMPLE_MOBILE } from '../../../server/users/accounts'
import { dialogs } from '@/kit/dialogs'
import { toast } from '@/kit/toasts'
import { activePage } from '@/kit/pages'
import { UNCONFIRMED_MESSAGE } from '@/sending/sendAndVerify'
import { ArtistReviewState, RecordReviewState } from '@/types/contributions'
import {
  library_count,
  library_info,
  library_list,
  library_save,
  recordLibrary_conceal,
  recordLibrary_delete,
  singer_delete,
  singer_info,
  singer_list,
  star_conceal,
} from '@/types/endpoints'

const { id: userId } = new Accounts().findOrCreateByMobile(SAMPLE_MOBILE)
async function openSignedIn(path: string, query?: { type: number }) {
  const connection = connect()
  signInUser(SAMPLE_MOBILE, { id: userId })
  return { ...connection, ...(await openAppWith(connection, path, query)) }
}
const answerDialog = (isYes: boolean) => dialogs[0]!.answer(isYes)

const lists = [
  // `pid` 0 stands for albums, -1 for versions.
  {
    path: 'myPost/posted/index',
    endpoint: library_list,
    listFilter: { pid: '0', userId: String(userId) },
    reviewStates: RecordReviewState,
  },
  {
    path: 'myPost/versionList/index',
    endpoint: library_list,
    listFilter: { pid: '-1', userId: String(userId) },
    reviewStates: RecordReviewState,
  },
  {
    path: 'myPost/artistList/index',
    endpoint: singer_list,
    listFilter: { uid: String(userId) },
    reviewStates: ArtistReviewState,
  },
]
test.each(lists)(
  '$path requests the entries of the selected tab: those in its review state, or the proposed changes',
  async ({ path, endpoint, listFilter, reviewStates }) => {
    const { press, requestsTo, readText } = await openSignedIn(path)
    await press(/发布审核失败/)
    expect(readText()).toContain('原因：')
    await press('修改中')
    for (const label of ['提交完成等待审核', '已驳回，驳回原因：', '修改成功']) expect(readText()).toContain(label)
    const commonFields = { page: '1', limit: '10', ...listFilter }
    expect(requestsTo(endpoint).map(({ fields }) => fields)).toEqual([
      { ...commonFields, state: String(reviewStates.waiting) },
      { ...commonFields, state: String(reviewStates.refused) },
      { ...commonFields, isUpdate: '1' },
    ])
  },
)

test.each([
  ['myPost/posted/index', recordLibrary_delete, recordLibrary_conceal],
  ['myPost/artistList/index', singer_delete, star_conceal],
])(
  '%s deletes a rejected entry or a proposed change after confirmation',
  async (path, deletionEndpoint, withdrawalEndpoint) => {
    const { press, rendered, readText, requestsTo } = await openSignedIn(path)
    const rejectedCount = Number(/发布审核失败\((\d)\)/.exec(readText())![1])
    await press(/发布审核失败/)
    await press('删除')
    answerDialog(false)
    await rendered()
    expect(requestsTo(deletionEndpoint)).toEqual([])
    await press('删除')
    answerDialog(true)
    await rendered()
    expect(readText()).toContain(`发布审核失败(${rejectedCount - 1})`)

    await press('修改中')
    const proposalCount = readText().match(/删除/g)!.length
    await press('删除')
    answerDialog(true)
    await rendered()
    expect(toast.value?.message).toBe('删除成功')
    expect(readText().match(/删除/g)).toHaveLength(proposalCount - 1)
    expect(requestsTo(withdrawalEndpoint)).toHaveLength(1)
  },
)

test.each([
  ['myPost/posted/index', library_list, library_info, RecordReviewState.waiting, '该唱片正在审核中，无法编辑'],
  ['myPost/versionList/index', library_list, library_info, RecordReviewState.waiting, '该唱片版本正在审核中，无法编辑'],
  ['myPost/artistList/index', singer_list, singer_info, ArtistReviewState.waiting, '该艺人正在审核中，无法编辑'],
])(
  '%s blocks editing an accepted entry while a change to it is under review',
  async (path, listEndpoint, infoEndpoint, state, message) => {
    const { press, network, readText } = await openSignedIn(path)
    network.responses[infoEndpoint] = { state }
    // The list may contain the state of the change, too.
    network.responses[listEndpoint] = [{ id: 1, state }]
    await press(/已入库/)
    expect(readText()).not.toContain('删除')
    await press('编辑')
    expect(toast.value?.message).toBe(message)
    expect(activePage.value?.route).toBe(path)
  },
)

test('when a tab fails to load, shows an error instead of the rows of the previous tab', async () => {
  const { press, network, readText, rendered } = await openSignedIn('myPost/posted/index')
  expect(readText()).toContain('候船厅')
  network.responses[library_list] = new Response('', { status: 502 })
  network.responses[library_count] = new Response('', { status: 502 })
  await press(/已入库/)
  expect(readText()).not.toContain('候船厅')
  expect(readText()).toContain('加载失败')
  delete network.responses[library_list]
  await press('重试')
  await rendered()
  expect(readText()).toContain('编辑')
})

test("doesn't report a failed deletion as successful if the user has switched to another tab meanwhile", async () => {
  const { tap, press, network, rendered, requestsTo } = await openSignedIn('myPost/posted/index')
  await press(/发布审核失败/)
  let respondToDeletion = (_response: Response) => {}
  network.responses[recordLibrary_delete] = new Promise<Response>((resolve) => (respondToDeletion = resolve))
  await press('删除')
  answerDialog(true)
  await vi.waitUntil(() => requestsTo(recordLibrary_delete).length > 0)
  void tap('修改中')
  respondToDeletion(new Response('', { status: 502 }))
  await rendered()
  expect(toast.value?.message).toBe(UNCONFIRMED_MESSAGE)
})

/** Value of the search page's parameter `type`; 2 searches for versions. */
const ALBUM_SEARCH = 1
test('the search finds entries in all review states; accepted ones have no delete button', async () => {
  const { app, rendered, press, readText, requestsTo } = await openSignedIn('myPost/postedSearch/index', {
    type: ALBUM_SEARCH,
  })
  const acceptedSampleTitle = '文火'
  const rejectedSampleRecord = { id: 8004, title: '登记簿' }
  const search = async (word: string) => {
    await app.find('.page:not(.covered) input').setValue(word)
    await app.find('.page:not(.covered) form').trigger('submit')
    await rendered()
  }
  expect(requestsTo(library_list)).toEqual([])
  await search(acceptedSampleTitle)
  expect(readText()).toContain('已入库')
  expect(readText()).not.toContain('删除')
  await search(rejectedSampleRecord.title)
  expect(readText()).toContain('审核失败，原因：封面图不清晰')
  await press('删除')
  answerDialog(true)
  await rendered()
  expect(requestsTo(library_save)[0]!.fields).toEqual({ id: rejectedSampleRecord.id, isDeleted: 1 })
  expect(readText()).not.toContain(rejectedSampleRecord.title)
})
