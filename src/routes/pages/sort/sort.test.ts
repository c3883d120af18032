import { expect, test } from 'vitest'
import { connect, openAppWith } from '../../../../tests/support/app'
import { activePage, goBack } from '@/kit/pages'
import { setStorage } from '@/kit/storage'
import { config_get, product_categories, shop_products } from '@/types/endpoints'
import { StoreType, type Merchant } from '@/types/shop'

const createStore = (id: number, fields: Partial<Merchant> = {}): Merchant => ({
  id,
  title: '',
  type: StoreType.other,
  isBusiness: true,
  ...fields,
})
const parentStore = createStore(2)
const smallShop = createStore(12, { type: StoreType.smallShop, merchantDTO: parentStore })

async function openSort(config: object, query = {}) {
  const connection = connect()
  connection.network.responses[config_get] = config
  return { ...connection, open: () => openAppWith(connection, 'pages/sort/sort', query) }
}

// Expected `merchantId` in the requests for categories and products, and store parameters of the product link.
test.each([
  ['no store', {}, undefined, undefined, {}],
  ['a store', { MERCHANT: createStore(3) }, '3', '3', { merchantId: '3' }],
  ['the default store', { MERCHANT: createStore(1, { isDefault: 1 }) }, '1', undefined, {}],
  ['a small shop', { MERCHANT: parentStore, smallShop: smallShop }, '2', '2', { merchantId: '2', shopId: '12' }],
])(
  'if stores have their own prices, requests and links contain the IDs for %s',
  async (_, storedStores, categoriesStoreId, productsStoreId, linkQuery) => {
    const { open, requestsTo } = await openSort({ Is_Store_Price_Stock: 1 })
    for (const [key, value] of Object.entries(storedStores)) setStorage(key as 'MERCHANT', value)
    const { press } = await open()
    expect(requestsTo(product_categories).map((it) => it.fields.merchantId)).toEqual([
      categoriesStoreId,
      categoriesStoreId,
    ])
    expect(requestsTo(shop_products)[0]!.fields.merchantId).toBe(productsStoreId)
    await press(/潮汐邮局/)
    expect(activePage.value).toMatchObject({ route: 'product/detail/detail' })
    expect(activePage.value!.query).toEqual({ id: '1', ...linkQuery })
    goBack()
  },
)

test('a category shows all its products, then those of the chosen subcategory', async () => {
  const { open, requestsTo } = await openSort({}, { id: '6', current: '5' })
  const { press, app } = await open()
  const subcategoryNames = () => app.findAll('.page:not(.covered) .chip').map((it) => it.text())
  const requestedCategoryId = () => requestsTo(shop_products).at(-1)!.fields.categoryId
  expect(requestedCategoryId()).toBe('6')
  expect(subcategoryNames()).toEqual(['全部'])
  await press('全部')
  await press('唱针与唱垫')
  expect(requestedCategoryId()).toBe('602')
  await press('服饰')
  expect(requestedCategoryId()).toBe('4')
  expect(subcategoryNames()).toEqual(['全部', 'T恤', '帆布袋'])
})

test.each([{ current: '3' }, { id: '4' }, { id: '4', current: '3' }, { current: '99' }])(
  'a link with %o highlights the category whose products are shown',
  async (query) => {
    const { open, requestsTo } = await openSort({}, query)
    const { app } = await open()
    const doesCategoryExist = query.current !== '99'
    expect(requestsTo(shop_products)[0]!.fields.categoryId).toBe(doesCategoryExist ? '4' : '1')
    const selectedTab = app.find('.page:not(.covered) .side-tabs [aria-selected=true]')
    expect(selectedTab.text()).toBe(doesCategoryExist ? '服饰' : '黑胶唱片LP')
  },
)

test('with Product_Sort_ico set, shows all categories at once; offers a retry if the configuration fails to load', async () => {
  const { open, network } = await openSort({ Product_Sort_ico: '1' })
  network.isDown = true
  const { press, readText } = await open()
  network.isDown = false
  await press('重试')
  expect(readText()).toMatch(/黑胶唱片.*SACD.*杯具/)
  await press('SACD')
  expect(activePage.value).toMatchObject({ route: 'product/list/list', query: { id: '202', title: 'SACD' } })
})
