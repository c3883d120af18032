import { expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { collect_save } from '@/types/endpoints'

// `collect_save` toggles: a repeated request would restore the favourite.
test("after a dropped response, tapping again doesn't restore the removed favourite", async () => {
  const connection = connect()
  signInUser()
  const page = await openAppWith(connection, 'mine/collect/collect')
  const rows = () => page.app.findAll('.page:not(.covered) li').map((it) => it.text())
  const [firstRow, secondRow] = rows()
  // The server receives the first request, but its response and that of the list are dropped.
  connection.network.droppedPath = 'all'
  await page.press('取消收藏')
  expect(rows()[0]).toBe(firstRow)

  connection.network.droppedPath = undefined
  await page.press('取消收藏')
  expect(rows()[0]).toBe(secondRow)
  expect(connection.requestsTo(collect_save)).toHaveLength(1)
  await page.press('取消收藏')
  expect(rows()).not.toContain(secondRow)
  expect(connection.requestsTo(collect_save)).toHaveLength(2)
})

test('removes two favourites whose buttons are tapped twice in quick succession', async () => {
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
