import { beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, reactive, toRefs } from 'vue'
import PickerAddress from '@/forms/PickerAddress.vue'
import { dialogs } from '@/kit/dialogs'
import { activePage, goBack, registerPage, openPage } from '@/kit/pages'
import { phone } from '@/kit/phone/services'
import { getStorage, setStorage } from '@/kit/storage'
import { config_get, merchant_search } from '@/types/endpoints'
import { StoreType, type Merchant, type StoreHolder } from '@/types/shop'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'

const LIST = 'pages/nearby/nearby'
const OPENER_ROUTE = 'product/detail/detail'
const SHANGHAI = { latitude: 31.24, longitude: 121.49 }
/** Fields exposed by the page that opens the store list. */
let openerFields: StoreHolder
const OpenerPage = defineComponent({
  setup(_, { expose }) {
    expose(toRefs(openerFields))
    return () => openerFields.merchant?.title
  },
})
beforeEach(() => {
  openerFields = reactive<StoreHolder>({
    merchant: undefined,
    merchantId: undefined,
    query: {},
    freshen: false,
    scene: undefined,
    switch: true,
  })
})

async function openStores(query = {}, { isMultiStore = false } = {}) {
  const connection = connect()
  signInUser()
  setStorage('configRes', JSON.stringify({ Many_Store: isMultiStore ? 1 : 0 }))
  registerPage(OPENER_ROUTE, OpenerPage)
  const opened = await openAppWith(connection, OPENER_ROUTE)
  openPage(LIST, query)
  await opened.rendered()
  return {
    ...connection,
    ...opened,
    lastRequestFields: () => connection.requestsTo(merchant_search).at(-1)!.fields,
    storeNames: () => opened.app.findAll('.page:not(.covered) li h3').map((it) => it.text()),
  }
}
const storedStoreId = (key: 'MERCHANT' | 'smallShop') => (getStorage(key) || undefined)?.id

test.each([
  [
    'a store',
    '外滩唱片行',
    {},
    { merchantId: '2', query: { merchantId: '2', shopId: '' }, switch: true },
    { store: 2 },
  ],
  [
    'a small shop',
    '阿森的地下室',
    {},
    { merchantId: '1', query: { merchantId: '1', shopId: '12' }, switch: true },
    { store: 1, smallShop: 12 },
  ],
  [
    'a small shop, identified by its own ID,',
    '阿森的地下室',
    { type: 1 },
    { merchantId: '1', query: { merchantId: '12', shopId: '12' } },
    { store: 1, smallShop: 12 },
  ],
])('passes %s to the page that opened the list', async (_, name, query, openerChanges, storedIds) => {
  const { press } = await openStores({ isChoose: true, ...query })
  await press(name)
  expect(openerFields).toMatchObject({ merchant: { title: name }, freshen: true, ...openerChanges })
  expect({ store: storedStoreId('MERCHANT'), smallShop: storedStoreId('smallShop') }).toEqual(storedIds)
  expect(activePage.value!.route).toBe(OPENER_ROUTE)
})

test('a page opened with a program code keeps its prices when the user selects another store', async () => {
  openerFields.scene = 'any program code'
  const { press } = await openStores({ isChoose: true })
  await press('外滩唱片行')
  const showsPricesOfNewStore = openerFields.switch
  expect(showsPricesOfNewStore).toBe(false)
})

test('without `isChoose`, the list marks the selected store as the current one, and the page below reloads', async () => {
  const { press, readText } = await openStores()
  expect(openerFields.freshen).toBe(true)
  await press('外滩唱片行')
  expect(readText()).toContain('当前门店')
  expect(storedStoreId('MERCHANT')).toBe(2)
  await press('我知道了')
  expect(activePage.value!.route).toBe(OPENER_ROUTE)
})

test('sorts stores by distance, and filters them by name', async () => {
  vi.spyOn(phone, 'getPosition').mockResolvedValue(SHANGHAI)
  const stores = await openStores({}, { isMultiStore: true })
  expect(stores.readText()).toContain('上海市黄浦区')
  expect(stores.storeNames().slice(0, 3)).toEqual(['外滩唱片行', '阿森的地下室', '默认门店'])
  expect(stores.readText()).toMatch(/外滩唱片行\d+m.*默认门店\D*3\.\d\dkm/)

  await stores.app.find('.page:not(.covered) input').setValue('唱片')
  await stores.press('搜索')
  expect(stores.lastRequestFields()).toMatchObject({ title: '唱片', isBusiness: '1', page: '1', lat: '31.24' })
  expect(stores.readText()).toMatch(/胡同口唱片店\d+\.\dkm/)
  await stores.press('清空')
  // Clearing the search box doesn't search again.
  expect(stores.lastRequestFields().title).toBe('唱片')
})

test('keeps the selected region when the user returns from another page', async () => {
  vi.spyOn(phone, 'getPosition').mockResolvedValue(SHANGHAI)
  const stores = await openStores({}, { isMultiStore: true })
  const region = () => stores.app.find('.page:not(.covered) .region').text()
  expect(region()).toBe('黄浦区')
  stores.app.findComponent(PickerAddress).vm.$emit('change', { index: [1], data: ['北京市 '], ids: ['110000'] })
  await stores.settled()
  openPage('pages/about/about')
  await stores.rendered()
  goBack()
  await stores.rendered()
  expect([region(), stores.lastRequestFields().province]).toEqual(['北京市', '110000'])
})

test('without a position, lists the stores and asks the user to allow location access', async () => {
  vi.spyOn(phone, 'getPosition').mockResolvedValue(undefined)
  const openPermissionSettings = vi.spyOn(phone, 'openPermissionSettings')
  const { readText, storeNames, settled } = await openStores({}, { isMultiStore: true })
  expect(readText()).toContain('定位失败')
  expect(storeNames()).toContain('默认门店')
  expect(dialogs[0]).toMatchObject({ content: '获取定位失败，请前往设置打开定位权限', showCancel: false })
  dialogs[0]!.answer(true)
  await settled()
  expect(openPermissionSettings).toHaveBeenCalledOnce()
})

test('loads the next page when no store on the first one offers pickup', async () => {
  const createStore = (id: number, hasPickup: boolean): Merchant => ({
    id,
    title: `门店${id}`,
    type: StoreType.other,
    isBusiness: true,
    isGoods: hasPickup ? 1 : 0,
  })
  // The pager loads the next page as long as the rows don't fill the screen.
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(800)
  const connection = connect()
  const pages = [Array.from({ length: 10 }, (_, index) => createStore(index + 1, false)), [createStore(11, true)]]
  Object.defineProperty(connection.network.responses, merchant_search, { get: () => pages.shift(), enumerable: true })
  const { app } = await openAppWith(connection, LIST)
  expect(app.findAll('.page:not(.covered) li h3').map((it) => it.text())).toEqual(['门店11'])
  vi.restoreAllMocks()
})

test('shows the search box even if a link has opened the page before the configuration was loaded', async () => {
  const connection = connect()
  connection.network.responses[config_get] = { Many_Store: 1 }
  const { app } = await openAppWith(connection, LIST)
  expect(app.find('input[placeholder="搜索您想要找的网点"], [aria-label="搜索您想要找的网点"]').exists()).toBe(true)
})
