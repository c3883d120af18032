import { mount } from '@vue/test-utils'
import { beforeEach, expect, test } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import type { Outcome } from './http'
import { usePager } from './pager'
import { pageInjectionKey, activePage, goBack, openPage, reLaunchTo } from './pages'

const gone = ref<number[]>([])
beforeEach(() => (gone.value = []))

/** Mounts a list with two rows per page. `words` is the query that the user has selected. */
function openList(box?: HTMLElement) {
  const server = {
    rows: Array.from({ length: 9 }, (_, id) => ({ id })),
    failure: undefined as 'no-response' | 'signed-out' | undefined,
    isStuck: false,
  }
  const asked: string[] = []
  const words = ref('')
  async function load(
    { page, limit }: { page: number; limit: number },
    wanted: string,
  ): Promise<Outcome<{ id: number }[]>> {
    asked.push(`${wanted}${page}`)
    if (server.failure) return { ok: false, reason: server.failure }
    const first = server.isStuck ? 0 : (page - 1) * limit
    return { ok: true, data: server.rows.slice(first, first + limit) }
  }
  const list = { value: undefined as ReturnType<typeof make> | undefined }
  const make = () =>
    usePager(2, load, {
      query: words,
      isRemovedElsewhere: ({ id }) => gone.value.includes(id),
      canSubpagesRemoveRows: true,
    })
  reLaunchTo('pages/about/about')
  activePage.value!.scrollContainer = box
  const page = defineComponent(() => {
    list.value = make()
    return () => h('i')
  })
  mount(page, { global: { provide: { [pageInjectionKey as symbol]: activePage.value } } })
  return { server, asked, words, list: list.value! }
}
const settled = () => new Promise((resolve) => setTimeout(resolve))

test('loads further pages with the last loaded query, and restores that query when a new one fails', async () => {
  const { server, asked, words, list } = openList()
  words.value = 'a'
  await list.reload()
  words.value = 'b'
  list.loadMore()
  await settled()
  expect(asked).toEqual(['a1', 'a2'])

  server.failure = 'no-response'
  void list.reload()
  words.value = 'c'
  expect(await list.reload()).toBe(false)
  expect([words.value, list.pageList.value.length]).toEqual(['a', 4])
  server.failure = undefined
  list.loadMore()
  await settled()
  expect(asked).toEqual(['a1', 'a2', 'b1', 'c1', 'a3'])
  expect([list.shownQuery.value, list.pageList.value.length]).toEqual(['a', 6])
})

test('scrolls to the top when a tab is tapped, even the active one; a refresh keeps the scroll position', async () => {
  const box = document.createElement('div')
  const { list } = openList(box)
  await list.reloadWith('a')
  for (const [ask, place] of [
    [() => list.refresh(), 500],
    [() => list.reloadWith('a'), 0],
    [() => list.refresh(), 500],
    [() => list.reloadWith('b'), 0],
  ] as const) {
    box.scrollTop = 500
    await ask()
    expect(box.scrollTop).toBe(place)
  }
})

test('keeps a filter that requires signing in selected, and removes the rows of the previous filter', async () => {
  const { server, words, list } = openList()
  await list.reload()
  words.value = 'b'
  server.failure = 'signed-out'
  await list.reload()
  expect([words.value, list.pageList.value, list.state.value]).toEqual(['b', [], 'signed-out'])
})

type List = ReturnType<typeof openList>['list']
/** The user has done something with the first two rows that removes them from the server's list. */
test.each<[what: string, shown: number[], act: (list: List) => unknown]>([
  ['removed from the list', [2, 3, 4, 5, 6, 7], (list) => list.removeRows(({ id }) => id < 2)],
  [
    'removed from the list after another page had loaded',
    [2, 3, 6, 7, 4, 5, 8],
    async (list) => {
      list.loadMore()
      await settled()
      list.removeRows(({ id }) => id < 2)
    },
  ],
  [
    'updated but kept in the list',
    [0, 1, 2, 3, 4, 5, 6, 7],
    (list) => (list.pageList.value = list.pageList.value.map((row) => (row.id < 2 ? { ...row } : row))),
  ],
  ['removed elsewhere and hidden by `isGone`', [2, 3, 4, 5, 6, 7], () => gone.value.push(0, 1)],
  [
    'removed on a page opened from the list',
    [0, 1, 2, 3, 4, 5, 6, 7],
    async () => {
      openPage('pages/about/about')
      await settled()
      goBack()
      await settled()
    },
  ],
])('loading the next page skips no rows after some were %s', async (_, shown, act) => {
  const { server, list } = openList()
  const ids = () => list.pageList.value.map(({ id }) => id)
  await list.reload()
  list.loadMore()
  await settled()
  expect(ids()).toEqual([0, 1, 2, 3])
  server.rows = server.rows.filter(({ id }) => id > 1)
  await act(list)
  list.loadMore()
  await settled()
  expect(ids()).toEqual(shown)
})

test('loads more after new rows were added at the top, and ends when the server repeats the same page', async () => {
  const { server, asked, list } = openList()
  await list.reload()
  server.rows.unshift({ id: 20 }, { id: 21 })
  list.loadMore()
  await settled()
  expect(list.pageList.value.map(({ id }) => id)).toEqual([0, 1, 2, 3])

  server.rows.splice(2)
  await list.reload()
  asked.splice(0)
  server.isStuck = true
  list.loadMore()
  await settled()
  expect([asked, list.state.value]).toEqual([['2', '3'], 'end'])
})

test('shows a row once when the server returns its id twice', async () => {
  const { server, list } = openList()
  server.rows = [4, 4, 5, 4, 5, 6].map((id) => ({ id }))
  await list.reload()
  list.loadMore()
  await settled()
  list.loadMore()
  await settled()
  expect(list.pageList.value.map(({ id }) => id)).toEqual([4, 5, 6])
})

test('loads the second page without another scroll if the user reached the end while the first was loading', async () => {
  const box = Object.assign(document.createElement('div'), { scrollTop: 200 })
  for (const [name, value] of Object.entries({ scrollHeight: 1000, clientHeight: 800 }))
    Object.defineProperty(box, name, { value })
  const { asked, list } = openList(box)
  void list.reload()
  box.dispatchEvent(new Event('scroll'))
  await settled()
  expect(asked).toEqual(['1', '2'])
})

test("a refresh that started before a row was removed doesn't bring the row back", async () => {
  const { server, asked, list } = openList()
  await list.reload()
  void list.refresh()
  server.rows = server.rows.filter(({ id }) => id !== 0)
  list.removeRows(({ id }) => id === 0)
  await settled()
  expect(list.pageList.value.map(({ id }) => id)).toEqual([1, 2])
  expect(asked).toEqual(['1', '1', '1'])
})
