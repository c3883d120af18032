import { mount } from '@vue/test-utils'
import { beforeEach, expect, test } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import type { Outcome } from './http'
import { usePager } from './pager'
import { pageInjectionKey, activePage, goBack, openPage, reLaunchTo } from './pages'

/** Ids of the rows that the user has removed on another page. */
const idsRemovedElsewhere = ref<number[]>([])
beforeEach(() => (idsRemovedElsewhere.value = []))

/** Mounts a page whose list requests two rows at a time. `selectedQuery` is the filter that the user has selected. */
function openList(scrollContainer?: HTMLElement) {
  const server = {
    rows: Array.from({ length: 9 }, (_, id) => ({ id })),
    failure: undefined as 'no-response' | 'signed-out' | undefined,
    alwaysReturnsFirstPage: false,
  }
  /** Query and page number of each request, e.g. "a2". */
  const requests: string[] = []
  const selectedQuery = ref('')
  async function loadPageRows(
    { page, limit }: { page: number; limit: number },
    query: string,
  ): Promise<Outcome<{ id: number }[]>> {
    requests.push(`${query}${page}`)
    if (server.failure) return { ok: false, reason: server.failure }
    const firstIndex = server.alwaysReturnsFirstPage ? 0 : (page - 1) * limit
    return { ok: true, data: server.rows.slice(firstIndex, firstIndex + limit) }
  }
  const createPager = () =>
    usePager(2, loadPageRows, {
      query: selectedQuery,
      isRemovedElsewhere: ({ id }) => idsRemovedElsewhere.value.includes(id),
      canSubpagesRemoveRows: true,
    })
  let list: ReturnType<typeof createPager>
  reLaunchTo('pages/about/about')
  activePage.value!.scrollContainer = scrollContainer
  const page = defineComponent(() => {
    list = createPager()
    return () => h('i')
  })
  mount(page, { global: { provide: { [pageInjectionKey as symbol]: activePage.value } } })
  return { server, requests, selectedQuery, list: list! }
}
const waitForResponses = () => new Promise((resolve) => setTimeout(resolve))

test('loads further pages with the filter of the visible rows, and selects it again if another filter fails to load', async () => {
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

test('scrolls to the top after a tap on a tab, even the active one, but not after a refresh', async () => {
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

test('a filter that requires a signed-in user stays selected, and the rows of the previous filter disappear', async () => {
  const { server, selectedQuery, list } = openList()
  await list.reload()
  selectedQuery.value = 'b'
  server.failure = 'signed-out'
  await list.reload()
  expect([selectedQuery.value, list.pageList.value, list.state.value]).toEqual(['b', [], 'signed-out'])
})

type List = ReturnType<typeof openList>['list']
test.each<[change: string, expectedIds: number[], changeList: (list: List) => unknown]>([
  ['removed from the list', [2, 3, 4, 5, 6, 7], (list) => list.removeRows(({ id }) => id < 2)],
  [
    'removed from the list after another page had loaded',
    // Page 3 contains 6 and 7, as 4 and 5 have moved to page 2.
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
  [
    'removed elsewhere and hidden by `isRemovedElsewhere`',
    [2, 3, 4, 5, 6, 7],
    () => idsRemovedElsewhere.value.push(0, 1),
  ],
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
])(
  "after rows 0 and 1 have left the server's list and were %s, the next page skips no rows",
  async (_, expectedIds, changeList) => {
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
  },
)

test("new rows at the top of the server's list don't end the list, but a server that repeats the same page does", async () => {
  const { server, requests, list } = openList()
  await list.reload()
  server.rows.unshift({ id: 20 }, { id: 21 })
  list.loadMore()
  await waitForResponses()
  expect(list.pageList.value.map(({ id }) => id)).toEqual([0, 1, 2, 3])

  server.rows.splice(2)
  await list.reload()
  requests.splice(0)
  server.alwaysReturnsFirstPage = true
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

test('loads the second page by itself if the user has scrolled to the end while the first one was loading', async () => {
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
