import { expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'
import { dialogs } from '@/kit/dialogs'
import { fabulous_save, fabulous_update, library_have_list } from '@/types/endpoints'
import { ShelfKind } from '@/types/userHome'

/** Id that the stand-in server gives the user whom `signInUser()` signs in. */
const OWNER_ID = 843888

/** Indexes of the actions in a row's menu. */
const PRIVACY_ACTION = 1
const REMOVE_ACTION = 2

test('sorts the records that the user owns, hides one of them from other users, and removes it', async () => {
  const server = connect()
  signInUser()
  const page = await openAppWith(server, 'library/have/index')
  const recordTitles = () => page.app.findAll('.page:not(.covered) li h3').map((it) => it.text())
  const lastQuery = () => server.requestsTo(library_have_list).at(-1)!.fields
  expect(lastQuery()).toEqual({ page: '1', limit: '10', type: String(ShelfKind.have), starSort: 'asc' })
  await page.press('版本评分')
  expect(lastQuery()).toMatchObject({ scoreSort: 'asc' })
  expect(lastQuery()).not.toHaveProperty('starSort')

  const [firstTitle, secondTitle] = recordTitles()
  await page.press(/的更多操作$/)
  dialogs[0]!.answer(PRIVACY_ACTION)
  await server.settled()
  await page.press('任何人不可见')
  await page.press('确认')
  expect(page.app.findAll('[aria-label="仅自己可见"]')).toHaveLength(1)

  await page.press(/的更多操作$/)
  dialogs[0]!.answer(REMOVE_ACTION)
  await server.settled()
  expect(recordTitles()[0]).toBe(secondTitle)
  expect(recordTitles()).not.toContain(firstTitle)
  expect(server.requestsTo(fabulous_save)).toHaveLength(1)
})

test('the server returns the hidden records of a user only to that user', async () => {
  connect()
  signInUser()
  const loadOwnedRecords = () =>
    callServer('GET', library_have_list, { page: 1, limit: 100, type: ShelfKind.have, userId: OWNER_ID })
  const [hiddenRecord, ...visibleRecords] = await loadOwnedRecords()
  // `isOthersSo: 0` hides the record from other users.
  await callServer('POST', fabulous_update, { id: hiddenRecord!.fabulousId!, isOthersSo: 0 })
  expect((await loadOwnedRecords())[0]).toMatchObject({ id: hiddenRecord!.id, fIsOthersSo: 0 })
  signInUser('13800000002')
  expect((await loadOwnedRecords()).map(({ id }) => id)).toEqual(visibleRecords.map(({ id }) => id))
})
