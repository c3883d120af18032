import { mount } from '@vue/test-utils'
import { beforeEach, expect, test } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import type { Outcome } from './http'
import { usePager } from './pager'
import { pageInjectionKey, activePage, goBack, openPage, reLaunchTo } from './pages'

const removedIds = ref<number[]>([])
beforeEach(() => (removedIds.value = []))

/** Mounts a list with two rows per page. `selectedQuery` is the query that the user has selected. */
function openList(scrollContainer?: HTMLElement) {
  const server = {
    rows: Array.from({ length: 9 }, (_, id) => ({ id })),
    failure: undefined as 'no-response' | 'signed-out' | undefined,
    returnsSameRows: false,
  }
  const requests: string[] = []
  const selectedQuery = ref('')
  async function load(
    { page, limit }: { page: number; limit: number },
    query: string,
  ): Promise<Outcome<{ id: number }[]>> {
    requests.push(`${query}${page}`)
    if (server.failure) return { ok: false, reason: server.failure }
    const first = server.returnsSameRows ? 0 : (page - 1) * limit
    return { ok: true, data: server.rows.slice(first, first + limit) }
  }
  const list = { value: undefined as ReturnType<typeof make> | undefined }
  const make = () =>
    usePager(2, load, {
      query: selectedQuery,
      isRemovedElsewhere: ({ id }) => removedIds.value.includes(id),
      canSubpagesRemoveRows: true,
    })
  reLaunchTo('pages/about/about')
  activePage.value!.scrollContainer = scrollContainer
  const page = defineComponent(() => {
    list.value = make()
    return () => h('i')
  })
  mount(page, { global: { provide: { [pageInjectionKey as symbol]: activePage.value } } })
  return { server, requests, selectedQuery, list: list.value! }
}
const waitForResponses = () => new Promise((resolve) => setTimeout(resolve))

test('loads further pages with the last loaded query, and restores that query when a new one fails', async () => {
  const { server, requests, selectedQuery, list } = openList()
  selectedQuery.value = 'a'
  await list.reload()
  selectedQuery.value = 'b'
  list.loadMore()
  await waitForResponses()
  expect(requests).toEqual(['a1', 'a2'])

  server.failure = 'no-response'
  void list.reload()
  selectedQuery.value = 'c'
  expect(await list.reload()).toBe(false)
  expect([selectedQuery.value, list.pageList.value.length]).toEqual(['a', 4])
  server.failure = undefined
  list.loadMore()
  await waitForResponses()
  expect(requests).toEqual(['a1', 'a2', 'b1', 'c1', 'a3'])
  expect([list.shownQuery.value, list.pageList.value.length]).toEqual(['a', 6])
})

test('scrolls to the top when a tab is tapped, even the active one; a refresh keeps the scroll position', async () => {
  const scrollContainer = document.createElement('div')
  const { list } = openList(scrollContainer)
  await list.reloadWith('a')
  for (const [load, scrollTop] of [
    [() => list.refresh(), 500],
    [() => list.reloadWith('a'), 0],
    [() => list.refresh(), 500],
    [() => list.reloadWith('b'), 0],
  ] as const) {
    scrollContainer.scrollTop = 500
    await load()
    expect(scrollContainer.scrollTop).toBe(scrollTop)
  }
})

test('keeps a filter that requires signing in selected, and removes the rows of the previous filter', async () => {
  const { server, selectedQuery, list } = openList()
  await list.reload()
  selectedQuery.value = 'b'
  server.failure = 'signed-out'
  await list.reload()
  expect([selectedQuery.value, list.pageList.value, list.state.value]).toEqual(['b', [], 'signed-out'])
})

type List = ReturnType<typeof openList>['list']
/** What the user has done with the first two rows, which the server then removes from its list. */
test.each<[what: string, shown: number[], act: (list: List) => unknown]>([
  ['removed from the list', [2, 3, 4, 5, 6, 7], (list) => list.removeRows(({ id }) => id < 2)],
  [
    'removed from the list after another page had loaded',
    [2, 3, 6, 7, 4, 5, 8],
    async (list) => {
      list.loadMore()
      await waitForResponses()
      list.removeRows(({ id }) => id < 2)
    },
  ],
  [
    'updated but kept in the list',
    [0, 1, 2, 3, 4, 5, 6, 7],
    (list) => (list.pageList.value = list.pageList.value.map((row) => (row.id < 2 ? { ...row } : row))),
  ],
  ['removed elsewhere and hidden by `isRemovedElsewhere`', [2, 3, 4, 5, 6, 7], () => removedIds.value.push(0, 1)],
  [
    'removed on a page opened from the list',
    [0, 1, 2, 3, 4, 5, 6, 7],
    async () => {
      openPage('pages/about/about')
      await waitForResponses()
      goBack()
      await waitForResponses()
    },
  ],
])('the next page skips no rows after two rows were %s', async (_, expectedIds, changeList) => {
  const { server, list } = openList()
  const visibleIds = () => list.pageList.value.map(({ id }) => id)
  await list.reload()
  list.loadMore()
  await waitForResponses()
  expect(visibleIds()).toEqual([0, 1, 2, 3])
  server.rows = server.rows.filter(({ id }) => id > 1)
  await changeList(list)
  list.loadMore()
  await waitForResponses()
  expect(visibleIds()).toEqual(expectedIds)
})

test('loads more after new rows were added at the top, and ends when the server repeats the same page', async () => {
  const { server, requests, list } = openList()
  await list.reload()
  server.rows.unshift({ id: 20 }, { id: 21 })
  list.loadMore()
  await waitForResponses()
  expect(list.pageList.value.map(({ id }) => id)).toEqual([0, 1, 2, 3])

  server.rows.splice(2)
  await list.reload()
  requests.splice(0)
  server.returnsSameRows = true
  list.loadMore()
  await waitForResponses()
  expect([requests, list.state.value]).toEqual([['2', '3'], 'end'])
})

test('shows a row once when the server returns its id twice', async () => {
  const { server, list } = openList()
  server.rows = [4, 4, 5, 4, 5, 6].map((id) => ({ id }))
  await list.reload()
  list.loadMore()
  await waitForResponses()
  list.loadMore()
  await waitForResponses()
  expect(list.pageList.value.map(({ id }) => id)).toEqual([4, 5, 6])
})

test('loads the second page without another scroll if the user reached the end while the first was loading', async () => {
  const scrollContainer = Object.assign(document.createElement('div'), { scrollTop: 200 })
  for (const [name, value] of Object.entries({ scrollHeight: 1000, clientHeight: 800 }))
    Object.defineProperty(scrollContainer, name, { value })
  const { requests, list } = openList(scrollContainer)
  void list.reload()
  scrollContainer.dispatchEvent(new Event('scroll'))
  await waitForResponses()
  expect(requests).toEqual(['1', '2'])
})

test("a refresh that started before a row was removed doesn't bring the row back", async () => {
  const { server, requests, list } = openList()
  await list.reload()
  void list.refresh()
  server.rows = server.rows.filter(({ id }) => id !== 0)
  list.removeRows(({ id }) => id === 0)
  await waitForResponses()
  expect(list.pageList.value.map(({ id }) => id)).toEqual([1, 2])
  expect(requests).toEqual(['1', '1', '1'])
})
