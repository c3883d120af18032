import { expect, test } from 'vitest'
import { openApp } from '../../../../tests/support/app'
import { shop_products, small_shop_products } from '@/types/endpoints'

const openList = async (query: Record<string, string>) => {
  const list = await openApp('product/list/list', query)
  const lastRequestFields = () => list.requestsTo(shop_products).at(-1)!.fields
  return { ...list, lastRequestFields }
}
const selectedLabels = ({ app }: Awaited<ReturnType<typeof openList>>) =>
  app.findAll('.van-popup .on').map((it) => it.text())

test.each([
  ['a category', { id: '1', title: '黑胶唱片' }, { categoryId: '1' }],
  ['official releases', { isOfficial: '1' }, { isOfficial: '1' }],
  [
    'merchandise',
    { isRecommend: '1', isCordLibrary: '0', categoryIds: '4,5' },
    { isCordLibrary: '0', categoryIds: '4,5' },
  ],
  ['a record version', { recordLibraryId: '101', isCordLibrary: '1' }, { recordLibraryId: '101', isCordLibrary: '1' }],
  [
    'a seller, by search text',
    { searchTitle: '邮局', supplier: '3', merchantId: '7' },
    { searchTitle: '邮局', supplier: '3', merchantId: '7' },
  ],
])('requests the products of %s', async (_, query, fields) => {
  const { lastRequestFields } = await openList(query)
  expect(lastRequestFields()).toEqual({
    page: '1',
    limit: '10',
    sort: 'default',
    isExamine: '1',
    sortType: '1',
    ...fields,
  })
})

test('searches the products of a small shop through a separate endpoint', async () => {
  const { requestsTo } = await openList({ searchTitle: '邮局', merchantId: '7', shopId: '31' })
  expect(requestsTo(shop_products)).toEqual([])
  expect(requestsTo(small_shop_products)[0]!.fields).toMatchObject({
    sid: '31',
    type: '1',
    title: '邮局',
    merchantId: '7',
  })
  expect(requestsTo(small_shop_products)[0]!.fields).not.toHaveProperty('searchTitle')
})

test('sorts by sales and by price in both directions', async () => {
  const { press, requestsTo } = await openList({})
  for (const button of ['销量', '销量', '销量', '价格', '价格', '上新时间']) await press(button)
  expect(requestsTo(shop_products).map((it) => it.fields.sort)).toEqual([
    'default',
    'stock',
    'ltStock',
    'stock',
    'ltPrice',
    'gtPrice',
    'default',
  ])
})

test('filters by the category of the link until the user selects others and applies them with 确定', async () => {
  const list = await openList({ id: '1' })
  const { press, lastRequestFields, app, settled } = list
  await press('筛选')
  expect(selectedLabels(list)).toEqual(['全部', '全部'])
  await press('良好', '.van-popup')
  await press('确定')
  expect(lastRequestFields()).toMatchObject({ categoryId: '1', recordRating: expect.stringMatching(/^\d+$/) })

  // Closing the sheet without 确定 keeps the selection in the sheet but doesn't apply it.
  await press('筛选')
  await press('CD唱片', '.van-popup')
  await press('盒式磁带', '.van-popup')
  await app.find('.van-overlay').trigger('click')
  await settled()
  await press('价格')
  expect(lastRequestFields()).toMatchObject({ categoryId: '1' })
  await press('筛选')
  await press('确定')
  expect(lastRequestFields()).toMatchObject({ categoryIds: '2,3' })
  expect(lastRequestFields()).not.toHaveProperty('categoryId')
})

test('filters merchandise by whole categories or by their subcategories', async () => {
  const list = await openList({ isRecommend: '1', isCordLibrary: '0', categoryIds: '4,5,6' })
  const { press, lastRequestFields } = list
  await press('筛选')
  // The first group contains only 全部, the second the subcategories of category 4. Its first button selects them all.
  const wholeCategoryButton = list.app.findAll('.van-popup .chip-group')[1]!.find('button')
  await wholeCategoryButton.trigger('click')
  await press('海报', '.van-popup')
  await press('确定')
  const categoryIds = lastRequestFields().categoryIds!.split(',')
  expect(categoryIds).toHaveLength(2)
  expect(categoryIds[0]).toBe('4')

  await press('筛选')
  await press('T恤', '.van-popup')
  expect(selectedLabels(list)).toEqual(['T恤', '海报'])
  await press('全部', '.van-popup')
  await press('确定')
  expect(lastRequestFields().categoryIds).toBe('4,5,6')
})
