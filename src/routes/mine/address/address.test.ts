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

const BOOK_ROUTE = 'mine/address/address'
const HOLDER_ROUTE = 'product/subOrder/subOrder'
/** Address selected in the page that opened the address book. */
const address = ref<Partial<Address>>()
const Holder = defineComponent({
  setup(_, { expose }) {
    expose({ address })
    return () => address.value?.name
  },
})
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
/** Positions of the sample user's addresses in the list: near the store, in another city, and without coordinates. */
const [NEAR, FAR, UNKNOWN] = [0, 1, 2]

beforeEach(() => void (address.value = undefined))

async function openAbove(route: string, query = {}) {
  const connection = connect()
  signInUser()
  setStorage('MERCHANT', store)
  registerPage(HOLDER_ROUTE, Holder)
  const app = await openAppWith(connection, HOLDER_ROUTE)
  openPage(route, query)
  await app.rendered()
  const page = () => app.app.find('.page:not(.covered)')
  return {
    ...connection,
    ...app,
    write: (hint: string, text: string) => page().find(`[placeholder="${hint}"]`).setValue(text),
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

test('validates, cleans up and geocodes a new address, and passes it to the page that requested it', async () => {
  const form = await openAbove('mine/addAddress/addAddress', { isChoose: true })
  const submitAndReadNotice = async () => {
    await form.submit()
    return toast.value?.message
  }
  await form.write('请填写收货人姓名', '（ ）')
  expect(await submitAndReadNotice()).toBe('请填写收货人姓名')
  await form.write('请填写收货人姓名', '沈 小满！')
  expect(await submitAndReadNotice()).toBe('请填写手机号')
  await form.write('请填写手机号', '+86 138 0000 0001')
  expect(await submitAndReadNotice()).toBe('请选择收货人地区')

  vi.spyOn(phone, 'choosePlace').mockResolvedValue({ name: '老邮局', address: '海南省三沙市西沙区示例路 1 号' })
  await form.press('在地图上选择')
  expect(await submitAndReadNotice()).toBe('地址未解析，请重新修改')
  vi.spyOn(phone, 'choosePlace').mockResolvedValue({ name: '唱针大厦', address: '上海市静安区示例路 8 号' })
  await form.press('在地图上选择')
  await form.write('如街道、门牌号', ' ')
  expect(await submitAndReadNotice()).toBe('请输入详细地址')
  expect(form.requestsTo(address_save)).toHaveLength(0)

  await form.write('如街道、门牌号', '唱针大厦 502 ')
  await form.submit()
  expect(address.value).toMatchObject({
    name: '沈小满',
    phone: '13800000001',
    region: '上海市,静安区',
    address: '上海市静安区',
    house: '唱针大厦 502',
    lat: 31.2304,
  })
  expect(activePage.value?.route).toBe(HOLDER_ROUTE)
})

test.each([
  ['near the store', NEAR, OrderType.timely, undefined],
  ["outside the store's delivery range", FAR, OrderType.timely, '非常抱歉，您的配送地址超出我们的配送服务范围'],
  ['far away, but shipped by mail', FAR, OrderType.ordinary, undefined],
  ['without coordinates', UNKNOWN, OrderType.ordinary, '地址未解析，请重新修改'],
])('selects an address only if the order can be delivered there: %s', async (_, row, orderType, errorMessage) => {
  const book = await openAbove(BOOK_ROUTE, { isChoose: true, orderType })
  await book.tap(row)
  if (errorMessage)
    expect([toast.value?.message, address.value, activePage.value?.route]).toEqual([
      errorMessage,
      undefined,
      BOOK_ROUTE,
    ])
  else expect([address.value?.id, activePage.value?.route]).toEqual([3 - row, HOLDER_ROUTE])
})

test('editing or deleting an address updates the page that opened the list only if it uses that address', async () => {
  address.value = { id: 3, name: '唱片散步者' }
  const book = await openAbove(BOOK_ROUTE, { isChoose: true })
  const rename = async (row: number, name: string) => {
    await book.tap(row, 'edit')
    await book.write('请填写收货人姓名', name)
    await book.submit()
  }
  await rename(FAR, '别人')
  expect(address.value.name).toBe('唱片散步者')
  await rename(NEAR, '沈小满')
  expect(address.value).toMatchObject({ id: 3, name: '沈小满', house: '示例路 120 弄 6 号 502 室' })
  expect(book.readText()).toMatch(/沈小满.*别人/)

  const remove = async (row: number) => {
    await book.tap(row, 'edit')
    await book.press('删除')
    dialogs[0]!.answer(true)
    await vi.waitFor(() => expect(activePage.value?.route).toBe(BOOK_ROUTE))
    await book.settled()
  }
  await remove(FAR)
  expect(address.value).toBeDefined()
  await remove(NEAR)
  expect(address.value).toBeUndefined()
})

test('passes a new address to the page that requested it even if the response contains no data', async () => {
  const form = await openAbove('mine/addAddress/addAddress', { isChoose: true })
  vi.spyOn(phone, 'choosePlace').mockResolvedValue({ name: '唱针大厦', address: '上海市静安区示例路 8 号' })
  await form.press('在地图上选择')
  await form.write('请填写手机号', '13800000001')
  await form.write('请填写收货人姓名', '许大满')
  const savedAddress = { id: 77, name: '许大满', phone: '13800000001', address: '上海市静安区', house: '唱针大厦' }
  Object.assign(form.network.responses, { [address_save]: null, [address_list]: [savedAddress] })
  await form.submit()
  expect([address.value?.id, activePage.value?.route]).toEqual([77, HOLDER_ROUTE])
})

test('saves a new address once after a dropped response, with the latest input', async () => {
  const form = await openAbove('mine/addAddress/addAddress')
  vi.spyOn(phone, 'choosePlace').mockResolvedValue({ name: '唱针大厦', address: '上海市静安区示例路 8 号' })
  await form.press('在地图上选择')
  await form.write('请填写手机号', '13800000001')
  await form.write('请填写收货人姓名', '许大满')
  form.network.droppedPath = 'all'
  await form.submit()
  form.network.droppedPath = undefined
  await form.write('请填写收货人姓名', '许小满')
  await form.submit()
  const book = await callServer('GET', address_list, { page: 1, limit: 100 })
  expect(rowsIn(book).flatMap(({ name }) => (name.startsWith('许') ? name : []))).toEqual(['许小满'])
})

test('tapping an address makes it the default when no page is waiting for a selection', async () => {
  const connection = connect()
  signInUser()
  const { app, rendered } = await openAppWith(connection, BOOK_ROUTE, { isChoose: true })
  const rows = () => app.findAll('.page:not(.covered) li').map((it) => it.text().includes('默认'))
  expect(rows()).toEqual([true, false, false])
  await app.findAll('.page:not(.covered) li button')[2 * FAR]!.trigger('click')
  await rendered()
  expect(rows()).toEqual([false, true, false])
})

test('shows a network error when a request fails, and treats an address that is already gone as deleted', async () => {
  const failedResponse = new Response('', { status: 502 })
  const book = await openAbove(BOOK_ROUTE)
  book.network.responses = { [address_set_default]: failedResponse, [address_delete]: failedResponse }
  await book.tap(FAR)
  expect(toast.value?.message).toBe('网络异常，请稍后重试')

  await book.tap(FAR, 'edit')
  const remove = async () => {
    await book.press('删除')
    dialogs[0]!.answer(true)
    await book.settled()
  }
  await remove()
  expect(activePage.value?.route).toBe('mine/editAddress/editAddress')
  book.network.responses = {}
  await callServer('POST', address_delete, book.requestsTo(address_delete)[0]!.fields)
  await remove()
  await vi.waitFor(() => expect(activePage.value?.route).toBe(BOOK_ROUTE))
})

test('blocks input while the address is being geocoded', async () => {
  const form = await openAbove('mine/addAddress/addAddress')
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
