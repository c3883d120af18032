import { expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'
import { dialogs } from '@/kit/dialogs'
import { fabulous_save, fabulous_update, library_have_list } from '@/types/endpoints'
import { ShelfKind } from '@/types/userHome'

/** Indexes of the actions in a row's menu. */
const PRIVACY_ACTION = 1
const REMOVE_ACTION = 2

test("sorts the user's own records, hides a single one, and removes one with a single request", async () => {
  const server = connect()
  signInUser()
  const page = await openAppWith(server, 'library/have/index')
  const recordTitles = () => page.app.findAll('.page:not(.covered) li h3').map((it) => it.text())
  const lastQuery = () => server.requestsTo(library_have_list).at(-1)!.fields
  expect(lastQuery()).toEqual({ page: '1', limit: '10', type: '6', starSort: 'asc' })
  await page.press('版本评分')
  expect(lastQuery()).toMatchObject({ scoreSort: 'asc' })
  expect(lastQuery()).not.toHaveProperty('starSort')

  const [first, second] = recordTitles()
  await page.press(/的更多操作$/)
  dialogs[0]!.answer(PRIVACY_ACTION)
  await server.settled()
  await page.press('任何人不可见')
  await page.press('确认')
  expect(page.app.findAll('[aria-label="仅自己可见"]')).toHaveLength(1)

  await page.press(/的更多操作$/)
  dialogs[0]!.answer(REMOVE_ACTION)
  await server.settled()
  expect(recordTitles()[0]).toBe(second)
  expect(recordTitles()).not.toContain(first)
  expect(server.requestsTo(fabulous_save)).toHaveLength(1)
})

test('the server leaves hidden records out of a public list for other users', async () => {
  connect()
  signInUser()
  const loadOwnedRecords = () =>
    callServer('GET', library_have_list, { page: 1, limit: 100, type: ShelfKind.have, userId: 843888 })
  const [hiddenRecord, ...visibleRecords] = await loadOwnedRecords()
  await callServer('POST', fabulous_update, { id: hiddenRecord!.fabulousId!, isOthersSo: 0 })
  expect((await loadOwnedRecords())[0]).toMatchObject({ id: hiddenRecord!.id, fIsOthersSo: 0 })
  signInUser('13800000002')
  expect((await loadOwnedRecords()).map(({ id }) => id)).toEqual(visibleRecords.map(({ id }) => id))
})
