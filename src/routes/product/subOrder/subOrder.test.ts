import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import AgreePop from '@/forms/AgreePop.vue'
import { dialogs } from '@/kit/dialogs'
import { toast } from '@/kit/toasts'
import { activePage, goBack } from '@/kit/pages'
import { setStorage } from '@/kit/storage'
import {
  address_delete,
  address_get_default,
  address_save,
  appraisal_fee,
  merchant_detail,
  order_create,
  order_list,
  order_pay,
  purchase_buy,
  purchase_freight,
  purchase_list,
  purchase_quantity,
  wallet_summary,
} from '@/types/endpoints'
import { OrderType } from '@/types/cart'
import type { Address } from '@/types/checkout'
import type { CouponHolder } from '@/types/coupon'
import { DeliveryMode, type Merchant } from '@/types/shop'
import { sampleStores } from '../../../../server/shop/samples/stores'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'

/**
 * Product IDs. CITY_OR_PICKUP and CITY_OR_MAIL support only the delivery modes in their names; CITY is same-city
 * delivery. All except SLEEVES are records, which can be appraised.
 */
const [RECORD, CITY_OR_PICKUP, CITY_OR_MAIL, OVERSEAS, SLEEVES] = [1, 4, 5, 9, 53]
const SHIRTS = [51, 1_005_012]
const [headStore] = sampleStores
const smallShop = sampleStores.at(-1)
/** The buyer's address is outside the range of this store's same-city delivery. */
const storeWithShortRange = { ...headStore!, distance: 0.1 }
/** A user without address and balance. */
const NEWCOMER = '13911113333'

/** The tests set the time but not the date, because the dates in the sample data depend on the current date. */
const today = new Date()
const setTime = (hour: number, minute = 0) => vi.setSystemTime(new Date(today).setHours(hour, minute, 0, 0))
const date = `${today.getMonth() + 1}-${today.getDate()}`

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  setTime(14, 10)
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

interface CheckoutSetup {
  productIds?: number | number[]
  quantity?: number
  orderType?: number
  mobile?: string
  store?: Merchant
  hasAcceptedRules?: boolean
  failingEndpoint?: string
  /** Further query parameters, for the checkout page and for the purchase of the goods. */
  linkQuery?: Record<string, number>
}
/** Opens the checkout. By default, the buyer has already accepted the trading rules. */
async function openCheckout({
  productIds = SLEEVES,
  quantity = 1,
  orderType = OrderType.ordinary,
  mobile,
  store,
  hasAcceptedRules = true,
  failingEndpoint,
  linkQuery = {},
}: CheckoutSetup = {}) {
  const device = connect()
  signInUser(mobile)
  setStorage('isAgreeXz', hasAcceptedRules)
  if (store) setStorage('defaultMerchant', store)
  // Keeps the payment from opening the cashier page.
  device.network.responses[order_pay] = {}
  if (failingEndpoint) device.network.responses[failingEndpoint] = new Response('', { status: 502 })
  const lineIds: string[] = []
  for (const productId of [productIds].flat())
    lineIds.push(String(await callServer('POST', purchase_buy, { productId, quantity, ...linkQuery })))
  const ids = lineIds.join()
  const page = await openAppWith(device, 'product/subOrder/subOrder', { ids, orderType, ...linkQuery })
  /** Taps the submit button and confirms all dialogs that follow. */
  async function submit() {
    await page.press('提交订单')
    for (let dialog = dialogs[0]; dialog; dialog = dialogs[0]) {
      dialog.answer(true)
      await page.rendered()
    }
  }
  const fill = (selector: string, text: string) => page.app.find(selector).setValue(text)
  return {
    ids,
    ...device,
    ...page,
    submit,
    fill,
    orderRequests: () => device.requestsTo(order_create).map(({ fields }) => fields),
  }
}
type Checkout = Awaited<ReturnType<typeof openCheckout>>

/**
 * Returns the order with the highest number. The order list is sorted by time, and sample orders can be later than the
 * time that the tests set.
 */
async function findPlacedOrder() {
  const orders = await callServer('GET', order_list, { limit: 100 })
  return orders.reduce((latest, order) => (Number(order.id) > Number(latest.id) ? order : latest))
}

async function chooseDeliveryTime({ press }: Checkout) {
  await press(/^送达时间/)
  await press('确定')
}

// `mode` 1: pickup, 2: mail, 3: same-city delivery. For pickup, `addressId` is the ID of the store or small shop.
test.each<
  [
    title: string,
    setup: CheckoutSetup,
    choose: (page: Checkout) => Promise<unknown>,
    requestFields: Record<string, unknown>,
  ]
>([
  [
    'mail',
    { quantity: 2 },
    async () => {},
    { mode: '2', orderType: '1', merchantId: '1', addressId: '3', balancePayMoney: '89.80', jsonDate: undefined },
  ],
  [
    'pickup',
    {},
    ({ press }) => press('自提'),
    { mode: '1', merchantId: '1', addressId: '1', userName: '测试乐迷', phone: '13800000001' },
  ],
  [
    'pickup at a small shop',
    { store: smallShop },
    ({ press }) => press('自提'),
    { mode: '1', merchantId: '1', shopId: '12', addressId: '12' },
  ],
  [
    'same-city delivery',
    { productIds: CITY_OR_PICKUP, orderType: OrderType.timely },
    chooseDeliveryTime,
    { mode: '3', orderType: '5', addressId: '3', jsonDate: `${date} 15:00-16:00` },
  ],
  [
    'pickup of same-city goods',
    { productIds: CITY_OR_PICKUP, orderType: OrderType.timely },
    ({ press }) => press('自提'),
    { mode: '1', orderType: '1', jsonDate: undefined },
  ],
  [
    'appraisal',
    { productIds: RECORD },
    async ({ press }) => {
      await press('鉴定服务')
      await press('瑕疵鉴定')
    },
    { isAppraisal: '1', defectsAndVersionsMoney: '10' },
  ],
  [
    'appraisal deselected after choosing a coupon for it',
    { productIds: RECORD },
    async ({ press }) => {
      await press('鉴定服务')
      await press('瑕疵鉴定')
      const couponHolder = activePage.value!.exposed as unknown as CouponHolder
      couponHolder.couponFeeId = couponHolder.couponListFee.slice(0, 1)
      await press('鉴定服务')
    },
    { isAppraisal: undefined, couponIds: '[]' },
  ],
  [
    "overseas goods with the buyer's ID number",
    { productIds: OVERSEAS },
    async ({ fill }) => {
      await fill('[autocomplete="name"]', '李雷')
      await fill('[placeholder="必填"][autocomplete="off"]', '11010119900307123x')
    },
    { mode: '2', orderType: '10', userName: '李雷', idcard: '11010119900307123x' },
  ],
])('submits the right order fields and charges the displayed total: %s', async (_, setup, choose, requestFields) => {
  const page = await openCheckout(setup)
  await choose(page)
  const displayedTotal = page.app.find('.total').text()
  await page.submit()
  expect(Number((await findPlacedOrder()).payMoney)).toBe(Number(displayedTotal.slice(1)))
  expect(page.orderRequests()).toEqual([expect.objectContaining({ ids: page.ids, version: '2' })])
  for (const [name, value] of Object.entries(requestFields))
    expect([name, page.orderRequests()[0]![name]]).toEqual([name, value])
  // The server calculates the amount itself.
  expect(page.orderRequests()[0]).not.toHaveProperty('payMoney')
})

const toRequestFields = (fields: object) =>
  Object.fromEntries(Object.entries(fields).map(([name, it]) => [name, String(it)]))

test('activity goods are ordered from the store and small shop of the link, without a coupon', async () => {
  // The flash sale takes place at the current time.
  vi.setSystemTime(today)
  const flashSale = { activityId: 206, merchantId: 1, shopId: 12 }
  const { press, submit, orderRequests, readText } = await openCheckout({
    orderType: OrderType.flashSale,
    linkQuery: flashSale,
  })
  await press('自提')
  // Coupons for the appraisal, 鉴定优惠券, are still offered.
  expect(readText()).not.toMatch(/(?<!鉴定)优惠券/)
  await submit()
  expect(orderRequests()).toEqual([
    expect.objectContaining({ ...toRequestFields(flashSale), addressId: '12', couponIds: '[]' }),
  ])
})

test('a small shop without coordinates appears on the map at the address of its store', async () => {
  const shopWithoutCoordinates = sampleStores.find(({ title }) => title === '第二面小铺')
  const { press, readText } = await openCheckout({ store: shopWithoutCoordinates })
  await press('自提')
  await press(headStore!.address!)
  expect(readText()).toContain(`${headStore!.lat}, ${headStore!.lng}`)
})

test("doesn't submit the order until the small shop in the link has loaded", async () => {
  const { network, submit, orderRequests } = await openCheckout({
    linkQuery: { merchantId: 1, shopId: 12 },
    failingEndpoint: merchant_detail,
  })
  await submit()
  expect([orderRequests(), toast.value?.message]).toEqual([[], '网络异常，请稍后重试'])
  delete network.responses[merchant_detail]
  await submit()
  expect(orderRequests()).toEqual([expect.objectContaining({ merchantId: '1', shopId: '12' })])
})

test.each([
  ['', '', '请填写提货人和提货电话'],
  ['唱片爱好者', '1380000', '请填写正确的手机号码！'],
  ['唱片🎵', '13800000001', '请输入正确提货人姓名'],
])('rejects pickup by "%s" with the phone number "%s": %s', async (name, phone, message) => {
  const { press, fill, submit, orderRequests } = await openCheckout({ mobile: NEWCOMER })
  await press('自提')
  await fill('[placeholder="请填写姓名"]', name)
  await fill('[placeholder="请填写提货电话"]', phone)
  await submit()
  expect([toast.value?.message, orderRequests()]).toEqual([message, []])
})

test('asks a buyer without an address to choose one, and finds an address added on another phone', async () => {
  connect()
  signInUser()
  const { id: _, ...address } = await callServer('GET', address_get_default)
  const { submit, orderRequests, rendered, readText } = await openCheckout({ mobile: NEWCOMER })
  await submit()
  expect([toast.value?.message, orderRequests()]).toEqual(['请选择收货地址', []])
  await callServer('POST', address_save, { ...address, isDefault: 1 })
  await submit()
  await rendered()
  expect(readText()).toContain(address.name)
  await submit()
  expect(orderRequests()).toHaveLength(1)
})

test('offers a retry when the address fails to load, instead of asking the buyer to add one', async () => {
  const { network, readText, press } = await openCheckout({ failingEndpoint: address_get_default })
  expect(readText()).not.toContain('请添加收货地址')
  await press('提交订单')
  expect([toast.value?.message, dialogs.length]).toEqual(['网络异常，请稍后重试', 0])
  delete network.responses[address_get_default]
  const { name } = await callServer('GET', address_get_default)
  await press(/^收货地址/)
  expect(readText()).toContain(name)
})

test('asks for the appraisal type, then for agreement to the terms, then whether to pay with the balance', async () => {
  const { app, press, readText, orderRequests } = await openCheckout({ productIds: RECORD, hasAcceptedRules: false })
  await press('鉴定服务')
  await press('提交订单')
  expect([toast.value?.message, readText().includes('服务协议')]).toEqual(['请选择所需要的鉴定服务', false])
  await press('瑕疵鉴定')
  await press('提交订单')
  expect([readText().includes('服务协议'), dialogs.length]).toEqual([true, 0])
  const isPermanent = false
  app.findComponent(AgreePop).vm.$emit('saveAgree', isPermanent)
  await press('提交订单')
  expect(dialogs.map(({ content }) => content)).toEqual(['确认是否使用余额支付'])
  dialogs[0]!.answer(false)
  expect(orderRequests()).toEqual([])
})

test('rejects a delivery time that has passed, and offers the next one', async () => {
  const page = await openCheckout({ productIds: CITY_OR_PICKUP })
  await chooseDeliveryTime(page)
  setTime(16, 30)
  await page.submit()
  expect([toast.value?.message, page.orderRequests().length]).toEqual(['所选送达时间已过，请重新选择', 1])
  await chooseDeliveryTime(page)
  await page.submit()
  expect(page.orderRequests()[1]).toMatchObject({ jsonDate: `${date} 17:00-18:00` })
})

test("goods that can't be delivered because the store is too far away are sent by mail", async () => {
  const { submit, orderRequests } = await openCheckout({
    productIds: CITY_OR_MAIL,
    orderType: OrderType.timely,
    store: storeWithShortRange,
  })
  await submit()
  expect(orderRequests()).toEqual([expect.objectContaining({ mode: '2', orderType: '1' })])
})

test('goods that can be neither delivered nor mailed are picked up, once the buyer has seen the pickup address', async () => {
  const { submit, orderRequests, readText } = await openCheckout({
    productIds: CITY_OR_PICKUP,
    store: storeWithShortRange,
  })
  await submit()
  expect([orderRequests(), readText().includes('自提点')]).toEqual([[], true])
  await submit()
  expect(orderRequests()).toEqual([expect.objectContaining({ mode: '1', addressId: '1' })])
})

test('repeated taps create one order, and retry its payment while the result is unknown', async () => {
  const { press, orderRequests, requestsTo, network } = await openCheckout({ mobile: NEWCOMER })
  await press('自提')
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] })
  let respond: (id: number) => void
  network.responses[order_create] = new Promise<number>((resolve) => (respond = resolve))
  const firstTap = press('提交订单')
  await vi.waitUntil(() => orderRequests().length > 0)
  const secondTap = press('提交订单')
  const orderId = 77
  respond!(orderId)
  await Promise.all([firstTap, secondTap])
  expect([orderRequests().length, requestsTo(order_pay).length]).toEqual([1, 1])

  // The button stays busy for three seconds.
  await vi.advanceTimersByTimeAsync(3000)
  await press('提交订单')
  expect([orderRequests().length, requestsTo(order_pay).map(({ fields }) => fields.id)]).toEqual([1, ['77', '77']])
})

test("doesn't submit the order if the total differs from the one that the buyer has seen", async () => {
  const { network, readText, submit, orderRequests, rendered } = await openCheckout({
    failingEndpoint: purchase_freight,
  })
  expect(readText()).toContain('商品邮费—')
  delete network.responses[purchase_freight]
  await submit()
  expect([orderRequests(), toast.value?.message]).toEqual([[], '订单金额有变化，请确认后再提交'])
  await submit()
  await rendered()
  expect(orderRequests()).toHaveLength(1)
})

test('treats a response without freight as free shipping', async () => {
  const { network, readText, submit, orderRequests } = await openCheckout({ failingEndpoint: purchase_freight })
  const responseWithoutFreight = null
  network.responses[purchase_freight] = responseWithoutFreight
  await submit()
  expect(readText()).toContain('商品邮费￥0.00')
  await submit()
  expect(orderRequests()).toHaveLength(1)
})

test('hides the freight and the total if the freight for a newly selected address fails to load', async () => {
  const { app, network, readText, rendered } = await openCheckout()
  expect(readText()).not.toContain('商品邮费—')
  network.responses[purchase_freight] = new Response('', { status: 502 })
  // Selects another address.
  Object.assign(activePage.value!.exposed!, { address: { ...(await callServer('GET', address_get_default)), id: 2 } })
  await rendered()
  expect(readText()).toContain('商品邮费—')
  // The previous total stays visible for a short time.
  await vi.waitFor(() => expect(app.find('.total').text()).toBe('￥—'))
})

async function orderOnOtherDevice(productId: number, fields = {}) {
  const ids = await callServer('POST', purchase_buy, { productId, quantity: 1 })
  const { id: addressId } = await callServer('GET', address_get_default)
  await callServer('POST', order_create, {
    ids,
    mode: DeliveryMode.mail,
    orderType: OrderType.ordinary,
    merchantId: 1,
    addressId,
    ...fields,
  })
}
const changeAddress = async (fields: Partial<Address>) =>
  callServer('POST', address_save, { ...(await callServer('GET', address_get_default)), ...fields })
/** Product with a negotiated price, which applies to a single order. */
const NEGOTIATED = 8012

/** Selects a coupon on the page, then uses it on another device. */
async function selectAndSpendCoupon({ rendered }: Checkout) {
  const couponHolder = activePage.value!.exposed as unknown as CouponHolder
  couponHolder.couponIndex = couponHolder.couponList.findIndex(({ isUse }) => isUse)
  await rendered()
  await orderOnOtherDevice(RECORD, { couponIds: couponHolder.couponList[couponHolder.couponIndex]!.id })
}

test.each<[title: string, change: (page: Checkout) => Promise<unknown>, setup?: CheckoutSetup]>([
  ['a quantity', ({ ids }) => callServer('POST', purchase_quantity, { id: ids, quantity: 2 })],
  ['a negotiated price that was already used', () => orderOnOtherDevice(NEGOTIATED), { productIds: NEGOTIATED }],
  ['a balance that was already spent', () => orderOnOtherDevice(RECORD, { balancePayMoney: 100 })],
  ['a coupon that was already used', selectAndSpendCoupon],
  ['the freight', () => changeAddress({ region: '西藏,拉萨,城关区', address: '西藏拉萨城关区' })],
  ["the recipient's name and house number", () => changeAddress({ name: '李雷', house: '延安西路 9 号' })],
  [
    'the quantities of two shirts, with the same total',
    async ({ ids }) => {
      const [firstLine, secondLine] = ids.split(',')
      await callServer('POST', purchase_quantity, { id: firstLine, quantity: 1 })
      await callServer('POST', purchase_quantity, { id: secondLine, quantity: 3 })
    },
    { productIds: SHIRTS, quantity: 2 },
  ],
  [
    'a deleted address',
    async () => callServer('POST', address_delete, { id: (await callServer('GET', address_get_default)).id }),
  ],
])('asks the buyer to check changes made on another phone before submitting: %s', async (_, change, setup) => {
  const page = await openCheckout(setup)
  await change(page)
  const earlierCount = page.orderRequests().length
  await page.submit()
  expect([page.orderRequests().length, toast.value?.message]).toEqual([
    earlierCount,
    expect.stringMatching(/有变化，请确认后再提交$/),
  ])
  const displayedTotal = page.app.find('.total').text()
  await page.submit()
  expect(page.orderRequests()).toHaveLength(earlierCount + 1)
  expect(Number((await findPlacedOrder()).payMoney)).toBe(Number(displayedTotal.slice(1)))
})

test("doesn't ask whether to pay with the balance until the fee of the selected appraisal has loaded", async () => {
  const { network, tap, press, rendered, orderRequests } = await openCheckout({ productIds: RECORD })
  const respond = vi.fn<(fee: unknown) => void>()
  network.responses[appraisal_fee] = new Promise((resolve) => respond.mockImplementation(resolve))
  await tap('鉴定服务')
  await tap('瑕疵鉴定')
  await tap('提交订单')
  expect(dialogs).toEqual([])
  respond({ noExempt: '10.00', exempt: '5.00' })
  await rendered()
  expect([dialogs.length, toast.value?.message]).toEqual([0, '订单金额有变化，请确认后再提交'])
  await press('提交订单')
  expect([dialogs.length, orderRequests()]).toEqual([1, []])
})

test("doesn't submit an order that has changed on another phone while the confirmation dialog was open", async () => {
  const { ids, press, rendered, orderRequests } = await openCheckout()
  await press('提交订单')
  await callServer('POST', purchase_quantity, { id: ids, quantity: 2 })
  dialogs[0]!.answer(true)
  await rendered()
  expect([orderRequests(), toast.value?.message]).toEqual([[], '订单金额有变化，请确认后再提交'])
})

test('opening the balance sheet reloads the balance after a failure, so that the buyer can pay with it', async () => {
  const { network, press, submit, orderRequests } = await openCheckout({ failingEndpoint: wallet_summary })
  delete network.responses[wallet_summary]
  await press(/^余额/)
  await press('确定')
  await submit()
  expect(orderRequests()).toEqual([expect.objectContaining({ balancePayMoney: '49.90' })])
})

test("doesn't submit the order if the buyer leaves the page while its latest data is being loaded", async () => {
  const { ids, network, settled, orderRequests, press, requestsTo } = await openCheckout()
  await press('提交订单')
  const lines = await callServer('GET', purchase_list, { ids })
  const requestCount = requestsTo(purchase_list).length
  let respond: (latestLines: typeof lines) => void
  network.responses[purchase_list] = new Promise((resolve) => (respond = resolve))
  dialogs[0]!.answer(true)
  await vi.waitUntil(() => requestsTo(purchase_list).length > requestCount)
  goBack()
  respond!(lines)
  await settled()
  expect(orderRequests()).toEqual([])
})
