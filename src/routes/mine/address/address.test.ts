import { beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, ref } from 'vue'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'
import { dialogs } from '@/kit/dialogs'
import { toast } from '@/kit/toasts'
import { rowsIn } from '@/kit/pager'
import { activePage, registerPage, openPage } from '@/kit/pages'
import { phone } from '@/kit/phone/services'
import { setStorage } from '@/kit/storage'
import { OrderType } from '@/types/cart'
import type { Address } from '@/types/checkout'
import { address_delete, address_list, address_save, address_set_default } from '@/types/endpoints'
import type { Merchant } from '@/types/shop'
import { initMap } from '@/utils/qqmap'

const ADDRESS_BOOK_ROUTE = 'mine/address/address'
const CHECKOUT_ROUTE = 'product/subOrder/subOrder'
const selectedAddress = ref<Partial<Address>>()
/** Replaces the checkout page, which opens the address pages and exposes the selected address. */
const CheckoutPage = defineComponent({
  setup(_, { expose }) {
    expose({ address: selectedAddress })
    return () => selectedAddress.value?.name
  },
})
/** Store that delivers within 5 km. */
const store: Merchant = {
  id: 1,
  title: '静安店',
  type: 1,
  isBusiness: true,
  lat: 31.2304,
  lng: 121.4497,
  isDistance: 1,
  distance: 5,
}
// Rows of the sample user's addresses: near the store, in another city, and without coordinates.
const NEAR_ROW = 0
const FAR_ROW = 1
const ROW_WITHOUT_POSITION = 2

beforeEach(() => void (selectedAddress.value = undefined))

/** Opens a page above the checkout page. */
async function openFromCheckout(route: string, query = {}) {
  const connection = connect()
  signInUser()
  setStorage('MERCHANT', store)
  registerPage(CHECKOUT_ROUTE, CheckoutPage)
  const app = await openAppWith(connection, CHECKOUT_ROUTE)
  openPage(route, query)
  await app.rendered()
  const page = () => app.app.find('.page:not(.covered)')
  return {
    ...connection,
    ...app,
    write: (placeholder: string, text: string) => page().find(`[placeholder="${placeholder}"]`).setValue(text),
    async submit() {
      await page().find('form').trigger('submit')
      await app.rendered()
    },
    async tap(row: number, button: 'choose' | 'edit' = 'choose') {
      await page().findAll('li')[row]!.findAll('button')[button === 'choose' ? 0 : 1]!.trigger('click')
      await app.rendered()
    },
  }
}

test('validates, cleans up and geocodes a new address, and selects it on the checkout page', async () => {
  const form = await openFromCheckout('mine/addAddress/addAddress', { isChoose: true })
  const submitAndReadToast = async () => {
    await form.submit()
    return toast.value?.message
  }
  // Nothing is left of this name, because special characters are removed.
  await form.write('请填写收货人姓名', '（ ）')
  expect(await submitAndReadToast()).toBe('请填写收货人姓名')
  await form.write('请填写收货人姓名', '沈 小满！')
  expect(await submitAndReadToast()).toBe('请填写手机号')
  await form.write('请填写手机号', '+86 138 0000 0001')
  expect(await submitAndReadToast()).toBe('请选择收货人地区')

  // The simulated map service finds no addresses in 三沙市.
  vi.spyOn(phone, 'choosePlace').mockResolvedValue({ name: '老邮局', address: '海南省三沙市西沙区示例路 1 号' })
  await form.press('在地图上选择')
  expect(await submitAndReadToast()).toBe('地址未解析，请重新修改')
  vi.spyOn(phone, 'choosePlace').mockResolvedValue({ name: '唱针大厦', address: '上海市静安区示例路 8 号' })
  await form.press('在地图上选择')
  await form.write('如街道、门牌号', ' ')
  expect(await submitAndReadToast()).toBe('请输入详细地址')
  expect(form.requestsTo(address_save)).toHaveLength(0)

  await form.write('如街道、门牌号', '唱针大厦 502 ')
  await form.submit()
  expect(selectedAddress.value).toMatchObject({
    name: '沈小满',
    phone: '13800000001',
    region: '上海市,静安区',
    address: '上海市静安区',
    house: '唱针大厦 502',
    lat: 31.2304,
  })
  expect(activePage.value?.route).toBe(CHECKOUT_ROUTE)
})

test.each([
  ['near the store', NEAR_ROW, OrderType.timely, undefined],
  ["outside the store's delivery range", FAR_ROW, OrderType.timely, '非常抱歉，您的配送地址超出我们的配送服务范围'],
  ['far away, but shipped by mail', FAR_ROW, OrderType.ordinary, undefined],
  ['without coordinates', ROW_WITHOUT_POSITION, OrderType.ordinary, '地址未解析，请重新修改'],
])('selects an address only if the order can be delivered there: %s', async (_, row, orderType, errorMessage) => {
  const book = await openFromCheckout(ADDRESS_BOOK_ROUTE, { isChoose: true, orderType })
  await book.tap(row)
  if (errorMessage)
    expect([toast.value?.message, selectedAddress.value, activePage.value?.route]).toEqual([
      errorMessage,
      undefined,
      ADDRESS_BOOK_ROUTE,
    ])
  // The latest address comes first: the rows have the ids 3, 2 and 1.
  else expect([selectedAddress.value?.id, activePage.value?.route]).toEqual([3 - row, CHECKOUT_ROUTE])
})

test('editing or deleting an address changes the checkout page only if that address is selected there', async () => {
  selectedAddress.value = { id: 3, name: '唱片散步者' }
  const book = await openFromCheckout(ADDRESS_BOOK_ROUTE, { isChoose: true })
  const rename = async (row: number, name: string) => {
    await book.tap(row, 'edit')
    await book.write('请填写收货人姓名', name)
    await book.submit()
  }
  await rename(FAR_ROW, '别人')
  expect(selectedAddress.value.name).toBe('唱片散步者')
  await rename(NEAR_ROW, '沈小满')
  expect(selectedAddress.value).toMatchObject({ id: 3, name: '沈小满', house: '示例路 120 弄 6 号 502 室' })
  expect(book.readText()).toMatch(/沈小满.*别人/)

  const remove = async (row: number) => {
    await book.tap(row, 'edit')
    await book.press('删除')
    dialogs[0]!.answer(true)
    await vi.waitFor(() => expect(activePage.value?.route).toBe(ADDRESS_BOOK_ROUTE))
    await book.settled()
  }
  await remove(FAR_ROW)
  expect(selectedAddress.value).toBeDefined()
  await remove(NEAR_ROW)
  expect(selectedAddress.value).toBeUndefined()
})

test('selects a new address on the checkout page even if the response to saving it contains no data', async () => {
  const form = await openFromCheckout('mine/addAddress/addAddress', { isChoose: true })
  vi.spyOn(phone, 'choosePlace').mockResolvedValue({ name: '唱针大厦', address: '上海市静安区示例路 8 号' })
  await form.press('在地图上选择')
  await form.write('请填写手机号', '13800000001')
  await form.write('请填写收货人姓名', '许大满')
  const savedAddress = { id: 77, name: '许大满', phone: '13800000001', address: '上海市静安区', house: '唱针大厦' }
  Object.assign(form.network.responses, { [address_save]: null, [address_list]: [savedAddress] })
  await form.submit()
  expect([selectedAddress.value?.id, activePage.value?.route]).toEqual([77, CHECKOUT_ROUTE])
})

test('changing a new address after a dropped response updates it instead of adding another one', async () => {
  const form = await openFromCheckout('mine/addAddress/addAddress')
  vi.spyOn(phone, 'choosePlace').mockResolvedValue({ name: '唱针大厦', address: '上海市静安区示例路 8 号' })
  await form.press('在地图上选择')
  await form.write('请填写手机号', '13800000001')
  await form.write('请填写收货人姓名', '许大满')
  form.network.droppedPath = 'all'
  await form.submit()
  form.network.droppedPath = undefined
  await form.write('请填写收货人姓名', '许小满')
  await form.submit()
  const addresses = rowsIn(await callServer('GET', address_list, { page: 1, limit: 100 }))
  const names = addresses.map(({ name }) => name)
  expect(names.filter((name) => name.startsWith('许'))).toEqual(['许小满'])
})

test("tapping an address makes it the default if the address book wasn't opened from the checkout page", async () => {
  const connection = connect()
  signInUser()
  // As after a reload: `isChoose` is still in the URL, but the checkout page is gone.
  const { app, rendered } = await openAppWith(connection, ADDRESS_BOOK_ROUTE, { isChoose: true })
  const rows = () => app.findAll('.page:not(.covered) li')
  const isDefaultByRow = () => rows().map((it) => it.text().includes('默认'))
  expect(isDefaultByRow()).toEqual([true, false, false])
  await rows()[FAR_ROW]!.find('button').trigger('click')
  await rendered()
  expect(isDefaultByRow()).toEqual([false, true, false])
})

test('shows a network error when a request fails; deleting an address that is already gone succeeds', async () => {
  const failedResponse = new Response('', { status: 502 })
  const book = await openFromCheckout(ADDRESS_BOOK_ROUTE)
  book.network.responses = { [address_set_default]: failedResponse, [address_delete]: failedResponse }
  await book.tap(FAR_ROW)
  expect(toast.value?.message).toBe('网络异常，请稍后重试')

  await book.tap(FAR_ROW, 'edit')
  const remove = async () => {
    await book.press('删除')
    dialogs[0]!.answer(true)
    await book.settled()
  }
  await remove()
  expect(activePage.value?.route).toBe('mine/editAddress/editAddress')
  book.network.responses = {}
  // Deletes the address as another device would.
  await callServer('POST', address_delete, book.requestsTo(address_delete)[0]!.fields)
  await remove()
  await vi.waitFor(() => expect(activePage.value?.route).toBe(ADDRESS_BOOK_ROUTE))
})

test('blocks input while the address is being geocoded', async () => {
  const form = await openFromCheckout('mine/addAddress/addAddress')
  const isInputBlocked = () => form.app.findAll('.page:not(.covered) [inert]').length > 0
  await form.write('请填写收货人姓名', '林晚')
  await form.write('请填写手机号', '13800000001')
  await form.app.findComponent({ name: 'PickerAddress' }).vm.$emit('change', { data: ['上海市', '上海市', '静安区'] })
  await form.write('如街道、门牌号', '示例路 5 号')
  let finishGeocoding = () => {}
  vi.spyOn(initMap(), 'geocoder').mockReturnValue(
    new Promise((resolve) => (finishGeocoding = () => resolve({ status: 347, message: '查询无结果' }))),
  )
  void form.submit()
  await vi.waitFor(() => expect(isInputBlocked()).toBe(true))
  finishGeocoding()
  await vi.waitFor(() => expect(isInputBlocked()).toBe(false))
})
