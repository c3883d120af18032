import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { defineComponent, h } from 'vue'
import type { Outcome } from './http'
import { usePager } from './pager'
import { currentPage, front, reLaunchTo } from './pages'

/** A list of two rows a page over what the server holds; `words` is what the user types. */
function openList() {
  const server = { rows: Array.from({ length: 9 }, (_, id) => ({ id })), isDown: false }
  const asked: string[] = []
  const field = { words: '' }
  async function load(
    { page, limit }: { page: number; limit: number },
    words: string,
  ): Promise<Outcome<{ id: number }[]>> {
    asked.push(`${words}${page}`)
    if (server.isDown) return { ok: false, why: 'no-answer' }
    return { ok: true, data: server.rows.slice((page - 1) * limit, page * limit) }
  }
  const list = { value: undefined as ReturnType<typeof make> | undefined }
  const make = () => usePager(2, load, { query: () => field.words })
  reLaunchTo('pages/about/about')
  const page = defineComponent(() => {
    list.value = make()
    return () => h('i')
  })
  mount(page, { global: { provide: { [currentPage as symbol]: front.value } } })
  return { server, asked, field, list: list.value! }
}
const settled = () => new Promise((resolve) => setTimeout(resolve))

test('further pages belong to the confirmed words; after a failed search the list goes on with its own', async () => {
  const { server, asked, field, list } = openList()
  field.words = 'a'
  await list.reload()
  field.words = 'b'
  list.more()
  await settled()
  expect(asked).toEqual(['a1', 'a2'])

  server.isDown = true
  expect(await list.reload()).toBe(false)
  expect(list.pageList.value).toHaveLength(4)
  server.isDown = false
  list.more()
  await settled()
  expect(asked).toEqual(['a1', 'a2', 'b1', 'a3'])
  expect([list.shown.value, list.pageList.value.length]).toEqual(['a', 6])
})

test('no row is skipped after some were taken out', async () => {
  const { server, list } = openList()
  await list.reload()
  server.rows = server.rows.filter(({ id }) => id !== 0)
  list.remove(({ id }) => id === 0)
  list.more()
  await settled()
  expect(list.pageList.value.map(({ id }) => id)).toEqual([1, 2, 3, 4])
})
