import { expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { activePage, goBack, openPage } from '@/kit/pages'
import { recommended_categories, shop_products } from '@/types/endpoints'
import type { Product } from '@/types/shop'

/** Ids of all merchandise categories. */
const MERCHANDISE_CATEGORY_IDS = '4,5,6,7,8,9'

const createProduct = (id: number): Product => ({
  id,
  title: `商品${id}`,
  pic: '',
  salePrice: 10,
  actualPrice: 10,
  stock: 1,
  isPeriphery: 0,
  categoryNames: [],
})

async function openMall(responses: Record<string, unknown> = {}) {
  const connection = connect()
  Object.assign(connection.network.responses, responses)
  const openedPage = await openAppWith(connection, 'pages/mall/index')
  const mall = { ...connection, ...openedPage }
  const section = (title: string) =>
    mall.app
      .findAll('.page:not(.covered) .sec')
      .find((it) => it.find('.head').exists() && it.find('.head').text().startsWith(title))
  return { ...mall, section }
}

test.each([
  [3, 1, 0],
  [4, 2, 2],
  [6, 2, 2],
])('shows %i official releases on %i slides with %i dots', async (count, slides, dots) => {
  const { section } = await openMall({
    [shop_products]: Array.from({ length: count }, (_, id) => createProduct(id + 1)),
  })
  const official = section('官方发行')!
  expect(official.findAll('.van-swipe-item')).toHaveLength(slides)
  expect(official.findAll('.dots i')).toHaveLength(dots)
})

test('merchandise has tabs for its first four categories; "全部" and "更多" include all categories', async () => {
  const { section, press, requestsTo, settled, network } = await openMall()
  const isMerchandiseRequest = ({ fields }: { fields: Record<string, string> }) => fields.isCordLibrary === '0'
  const requestedCategories = () =>
    requestsTo(shop_products)
      .filter(isMerchandiseRequest)
      .map((it) => it.fields.categoryIds)
  expect(
    section('音乐周边')!
      .findAll('[role=tab]')
      .map((it) => it.text()),
  ).toEqual(['全部', '服饰', '印刷品', '唱片养护', '音响器材'])
  await press('全部')
  await press('印刷品')
  expect(requestedCategories()).toEqual([MERCHANDISE_CATEGORY_IDS, '5'])

  network.responses[shop_products] = []
  await press('服饰')
  expect(section('音乐周边')!.text()).toContain('暂无商品')
  // The other sections keep their products when a response is empty.
  openPage('pages/about/about')
  await settled()
  goBack()
  await settled()
  expect(section('新上唱片')!.findAll('.product')).toHaveLength(6)

  await section('音乐周边')!.find('.more').trigger('click')
  expect(activePage.value).toMatchObject({
    route: 'product/list/list',
    query: { title: '音乐周边', isRecommend: '1', isCordLibrary: '0', categoryIds: MERCHANDISE_CATEGORY_IDS },
  })
})

test('visitors have to sign in to open a product; signed-in users can open the list of official releases', async () => {
  const { section, settled } = await openMall()
  const link = section('新上唱片')!.find('.product a')
  await link.trigger('click')
  expect(activePage.value!.route).toBe('pages/applogin/index')
  goBack()
  signInUser()
  await settled()
  await section('官方发行')!.find('.more').trigger('click')
  expect(activePage.value).toMatchObject({ route: 'product/list/list', query: { isOfficial: '1' } })
})

test('a retry after a failure loads the missing sections', async () => {
  const { section, press, network, readText } = await openMall({
    [recommended_categories]: new Response('', { status: 500 }),
  })
  expect(section('官方发行')).toBeUndefined()
  expect(readText()).toContain('加载失败')
  delete network.responses[recommended_categories]
  await press('重试')
  expect(section('音乐周边')!.findAll('.product')).toHaveLength(4)
  expect(readText()).not.toContain('加载失败')
})
