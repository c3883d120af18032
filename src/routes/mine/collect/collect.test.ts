import { expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { collect_save } from '@/types/endpoints'

test("a second tap after a dropped response doesn't add the removed favourite again", async () => {
  const line = connect()
  signInUser()
  const page = await openAppWith(line, 'mine/collect/collect')
  const rows = () => page.app.findAll('.page:not(.covered) li').map((it) => it.text())
  const [first, second] = rows()
  // The server receives the first request, but its response and that of the list are dropped.
  line.network.droppedPath = 'all'
  await page.press('取消收藏')
  expect(rows()[0]).toBe(first)

  line.network.droppedPath = undefined
  await page.press('取消收藏')
  expect(rows()[0]).toBe(second)
  expect(line.requestsTo(collect_save)).toHaveLength(1)
  await page.press('取消收藏')
  expect(rows()).not.toContain(second)
  expect(line.requestsTo(collect_save)).toHaveLength(2)
})

test("removes two favourites tapped in quick succession, and repeated taps don't add them again", async () => {
  const line = connect()
  signInUser()
  const page = await openAppWith(line, 'mine/collect/collect')
  const rows = () => page.app.findAll('.page:not(.covered) li').map((it) => it.text())
  const initialRows = rows()
  const buttons = page.app.findAll('.page:not(.covered) li button')
  for (const index of [0, 1, 0, 1]) void buttons[index]!.trigger('click')
  await page.rendered()
  expect(rows()[0]).toBe(initialRows[2])
  expect(line.requestsTo(collect_save)).toHaveLength(2)
})
