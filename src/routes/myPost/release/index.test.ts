import { expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'
import { Accounts, SAMPLE_MOBILE } from '../../../../server/users/accounts'
import { closeLayer } from '../../../kit/layers'
import { toast } from '../../../kit/toasts'
import { activePage } from '../../../kit/pages'
import type { RecordEntry } from '../../../types/catalogue'
import { RecordReviewState } from '../../../types/contributions'
import { getCmsContentFieldV2, library_info, library_list, library_save } from '../../../types/endpoints'

const ROUTE = 'myPost/release/index'
/** Becomes active when the form closes, because the tests open no page below it. */
const HOME_ROUTE = 'pages/home/index'

test('sends a proposed change only after its description is confirmed, and not while another one is under review', async () => {
  const connection = connect()
  signInUser('13800000002')
  const query = { id: 1, isEdit: true, isUpdateEdit: true }
  const { press, app, rendered } = await openAppWith(connection, ROUTE, query)
  const note = () => app.find('textarea')
  await press('提交修改')
  await note().setValue('补上了厂牌')
  // Closing the sheet keeps the text, but doesn't confirm it.
  closeLayer()
  await rendered()
  await press('提交修改')
  expect(connection.requestsTo(library_save)).toEqual([])
  expect(note().element.value).toBe('补上了厂牌')
  await press('确认')
  await press('匿名修改')
  await press('提交修改')
  expect(connection.requestsTo(library_save)[0]?.fields).toMatchObject({
    id: 1,
    updateDescribe: '补上了厂牌',
    isUpdateAnonymous: 1,
  })
  expect([toast.value?.message, activePage.value?.route]).toEqual(['修改成功', HOME_ROUTE])
  app.unmount()

  // Another user proposes a change to the same record.
  signInUser('13800000001')
  const secondPage = await openAppWith(connection, ROUTE, query)
  await secondPage.press('提交修改')
  expect(toast.value?.message).toBe('该唱片正在审核中，无法提交修改')
})

test("after a dropped response, a corrected proposal isn't sent if the server has saved the first one and is reviewing it", async () => {
  const connection = connect()
  signInUser(SAMPLE_MOBILE, { id: new Accounts().findOrCreateByMobile(SAMPLE_MOBILE).id })
  const { press, app } = await openAppWith(connection, ROUTE, { id: 1, isEdit: true, isUpdateEdit: true })
  await press('提交修改')
  await app.find('textarea').setValue('补上了厂牌')
  await press('确认')
  connection.network.droppedPath = 'all'
  await press('提交修改')
  connection.network.droppedPath = undefined
  await press('匿名修改')
  await press('提交修改')
  expect([toast.value?.message, connection.requestsTo(library_save).length, activePage.value?.route]).toEqual([
    '上一次提交的内容已送达，本次未提交',
    1,
    HOME_ROUTE,
  ])
})

test('shows no form when required data fails to load, and a retry requests only what is missing', async () => {
  const connection = connect()
  signInUser()
  // An empty form template counts as a failed request.
  connection.network.responses = { [getCmsContentFieldV2]: [] }
  const { press, readText } = await openAppWith(connection, ROUTE, { id: 1 })
  expect(readText()).not.toContain('提交修改')
  connection.network.responses = {}
  await press('重试')
  expect(readText()).toContain('提交修改')
  expect(connection.requestsTo(getCmsContentFieldV2)).toHaveLength(2)
  expect(connection.requestsTo(library_info)).toHaveLength(1)
})

test("after a dropped response, submitting the user's own entry again saves the latest changes", async () => {
  const connection = connect()
  const userId = new Accounts().findOrCreateByMobile(SAMPLE_MOBILE).id
  signInUser(SAMPLE_MOBILE, { id: userId })
  const rejectedEntryQuery = { userId, state: RecordReviewState.refused, page: 1, limit: 1 }
  const [{ id }] = (await callServer('GET', library_list, rejectedEntryQuery)) as [RecordEntry]
  const { press } = await openAppWith(connection, ROUTE, { id })
  connection.network.droppedPath = 'all'
  await press('提交修改')
  expect(toast.value?.message).toBe('网络异常，请稍后重试')

  connection.network.droppedPath = undefined
  await press('删除歌曲 1')
  await press('提交修改')
  expect(toast.value?.message).toBe('修改成功')
  const { fieldMap, state } = await callServer('GET', library_info, { id })
  expect(state).toBe(RecordReviewState.waiting)
  // `value0` is the number of the track.
  expect(fieldMap!.song_List).not.toContain('"value0":"1",')
})

test.each([
  ['13', '1', '请填写正确的发行日期'],
  ['2', '30', '请填写正确的发行日期'],
  ['', '3', '请填写发行月份'],
  ['2', '28', undefined],
  ['', '', undefined],
])('validates the release date: month %j, day %j, expected error: %j', async (month, day, message) => {
  const connection = connect()
  signInUser()
  const { press, app } = await openAppWith(connection, ROUTE, { id: 1 })
  await press('发行日期Release Date已编辑')
  const [monthInput, dayInput] = app.findAll('[inputmode="numeric"]')
  await monthInput!.setValue(month)
  await dayInput!.setValue(day)
  await press('确认')
  // The sheet closes if the date is valid.
  const isOpen = app.find('[role="dialog"]').isVisible()
  expect(isOpen ? toast.value?.message : undefined).toBe(message)
})

const OTHER_USER_ID = 7
test.each([
  { lastEditor: 'another user', isTicked: 'false' },
  { lastEditor: 'this user', isTicked: 'true' },
])(
  'when $lastEditor has made the last change anonymously, the checkbox "匿名修改" has the state $isTicked',
  async ({ lastEditor, isTicked }) => {
    const connection = connect()
    const userId = new Accounts().findOrCreateByMobile(SAMPLE_MOBILE).id
    signInUser(SAMPLE_MOBILE, { id: userId })
    const entry = await callServer('GET', library_info, { id: 2 })
    connection.network.responses = {
      [library_info]: { ...entry, updator: lastEditor === 'this user' ? userId : OTHER_USER_ID, isUpdateAnonymous: 1 },
    }
    const { app } = await openAppWith(connection, ROUTE, { id: 2, isEdit: true, isUpdateEdit: true })
    expect(app.find('[role="checkbox"]').attributes('aria-checked')).toBe(isTicked)
  },
)
