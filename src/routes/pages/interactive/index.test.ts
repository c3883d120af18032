import { expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { goBack, openPage } from '@/kit/pages'
import { getStorage, setStorage } from '@/kit/storage'
import type { Moment } from '@/types/moments'
import { connect, openApp, show, signedIn } from '../../../../tests/support/app'

const ROUTE = 'pages/interactive/index'
const LIST = '/api/v3/moments/list'

test('each tab asks for its own moments, from the first page', async () => {
  const { press, sentTo } = await openApp(ROUTE)
  const last = () => sentTo(LIST).at(-1)!.fields
  expect(last()).toMatchObject({ page: '1', limit: '3', type: '1', dateType: '1', isWeight: '1' })
  await press('提问')
  expect(last()).toMatchObject({ page: '1', type: '2', orderType: '2' })
  expect(last()).not.toHaveProperty('dateType')
  expect(last()).not.toHaveProperty('isWeight')
  await press('综合')
  expect(last()).toMatchObject({ dateType: '1', isWeight: '1' })
})

test('what the device has kept shows before the server answers, and the answer takes its place', async () => {
  const line = connect()
  await show(line, ROUTE)
  const [held, ...others] = getStorage('officeList')
  expect(others).toHaveLength(2)

  const again = connect()
  setStorage('officeList', [{ ...(held as Moment), content: '上次看到的这一条' }])
  again.line.down = true
  const { text, press, app } = await show(again, ROUTE)
  expect(text()).toContain('上次看到的这一条')
  again.line.down = false
  await press('综合')
  expect(text()).not.toContain('上次看到的这一条')
  expect(app.findAll('.page:not(.covered) article')).toHaveLength(3)
})

test('coming back renews the rows and adds none twice', async () => {
  const { app, drawn } = await openApp(ROUTE)
  const links = () => app.findAll('article').map((it) => it.find('a[href*="office/detail"]').attributes('href'))
  const before = links()
  openPage('pages/about/about')
  await drawn()
  goBack()
  await drawn()
  expect(links()).toEqual(before)
})

test('a moment that its reader hides is gone at once', async () => {
  const line = connect()
  signedIn()
  const { app, drawn, press } = await show(line, ROUTE)
  const first = () => app.find('article a[href*="office/detail"]').attributes('href')
  const hidden = first()
  await press('更多操作')
  dialogs[0]!.answer(0)
  await drawn()
  expect(first()).not.toBe(hidden)
})
