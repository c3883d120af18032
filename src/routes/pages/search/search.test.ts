import { expect, test } from 'vitest'
import { openApp } from '../../../../tests/support/app'
import { activePage } from '@/kit/pages'
import { getStorage, setStorage } from '@/kit/storage'

type SearchPage = Awaited<ReturnType<typeof openApp>>
async function searchFor(text: string, { app, rendered }: SearchPage) {
  await app.find('.page:not(.covered) input').setValue(text)
  await app.find('.page:not(.covered) form').trigger('submit')
  await rendered()
}
async function selectScope(scope: string, { press }: SearchPage) {
  await press(/^(全部|唱片|周边)$/)
  await press(scope, '.van-popup')
}

// Query of the search page, selected scope, and expected query of the product list.
test.each([
  ['all goods', {}, undefined, {}],
  [
    'records of a small shop',
    { merchantId: '2', shopId: '12' },
    '唱片',
    { isRecommend: '0', isCordLibrary: '1', merchantId: '2', shopId: '12' },
  ],
  [
    'goods in the category that the user came from',
    { isRecord: '2', categoryIds: '4', supplier: '301' },
    undefined,
    { isRecommend: '1', isCordLibrary: '0', categoryIds: '4', supplier: '301' },
  ],
  [
    'records, without the category that the user came from',
    { isRecord: '2', categoryIds: '4' },
    '唱片',
    { isRecommend: '0', isCordLibrary: '1' },
  ],
])('opens the product list with a search for %s', async (_, query, scope, fields) => {
  const search = await openApp('pages/search/search', query)
  if (scope) await selectScope(scope, search)
  await searchFor('R&B', search)
  expect(activePage.value).toMatchObject({ route: 'product/list/list', query: { searchTitle: 'R&B' } })
  expect(activePage.value!.query).toEqual({ searchTitle: 'R&B', ...fields })
})

test('adds typed searches to the history; repeating a search from the history leaves the history unchanged', async () => {
  const search = await openApp('pages/search/search', { searchTitle: '盐' })
  await searchFor('', search)
  expect(activePage.value!.route).toBe('pages/search/search')
  await searchFor('100%', search)
  // The list of results shows the search text. A tap on it opens the search page again.
  await search.press('100%')
  expect(activePage.value!.route).toBe('pages/search/search')
  await search.press('100%', '.chips')
  expect(getStorage('HISTORYS')).toEqual(['100%'])

  setStorage('HISTORYS', ['邮局', '100%'])
  await search.press('100%')
  expect(search.readText()).toMatch(/历史搜索\s*邮局100%/)
  await search.press('清空历史记录')
  expect(search.readText()).not.toContain('历史搜索')
  expect(getStorage('HISTORYS')).toBe('')
})
