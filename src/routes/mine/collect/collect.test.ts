import { expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { collect_save } from '@/types/endpoints'

test("after a dropped response, a second tap doesn't add the removed favourite again, although the endpoint toggles", async () => {
  const connection = connect()
  signInUser()
  const page = await openAppWith(connection, 'mine/collect/collect')
  const rows = () => page.app.findAll('.page:not(.covered) li').map((it) => it.text())
  const [first, second] = rows()
  // The server receives the first request, but its response and that of the list are dropped.
  connection.network.droppedPath = 'all'
  await page.press('取消收藏')
  expect(rows()[0]).toBe(first)

  connection.network.droppedPath = undefined
  await page.press('取消收藏')
  expect(rows()[0]).toBe(second)
  expect(connection.requestsTo(collect_save)).toHaveLength(1)
  await page.press('取消收藏')
  expect(rows()).not.toContain(second)
  expect(connection.requestsTo(collect_save)).toHaveLength(2)
})

test("removes two favourites tapped in quick succession, and repeated taps don't add them again", async () => {
  const connection = connect()
  signInUser()
  const page = await openAppWith(connection, 'mine/collect/collect')
  const rows = () => page.app.findAll('.page:not(.covered) li').map((it) => it.text())
  const initialRows = rows()
  const buttons = page.app.findAll('.page:not(.covered) li button')
  for (const index of [0, 1, 0, 1]) void buttons[index]!.trigger('click')
  await page.rendered()
  expect(rows()[0]).toBe(initialRows[2])
  expect(connection.requestsTo(collect_save)).toHaveLength(2)
})
