import { expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { sendAndRefresh } from '@/kit/lifecycle'
import { toast } from '@/kit/toasts'
import { activePage, goBack, registerPage, openPage } from '@/kit/pages'
import { OrderType, type CartLine } from '@/types/cart'
import { purchase_delete, purchase_list, purchase_quantity } from '@/types/endpoints'
import { Timeliness } from '@/types/shop'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'

const CHECKOUT = 'product/subOrder/subOrder'
registerPage(CHECKOUT, { template: '<i />' })

const STOCK = 12
const cartLine = (id: number, fields: Partial<CartLine> = {}): Partial<CartLine> => ({
  id,
  productId: id,
  skuId: id,
  title: `商品${id}`,
  price: 9.9,
  integral: 100,
  quantity: 1,
  store: STOCK,
  isTimely: Timeliness.other,
  merchantId: 1,
  merchantName: '一号店',
  ...fields,
})

async function openCart(lines: Partial<CartLine>[]) {
  const connection = connect()
  signInUser()
  connection.network.responses[purchase_list] = lines
  const page = await openAppWith(connection, 'integralshop/cart/cart')
  const findCheckbox = (name: string) =>
    page.app.findAll('li .tick').find((it) => it.attributes('aria-label') === name)!
  return {
    ...connection,
    ...page,
    tick: (...ids: number[]) => Promise.all(ids.map((id) => findCheckbox(`商品${id}`).trigger('click'))),
    groupNames: () => page.app.findAll('h2').map((it) => it.text()),
    selectedIds: () =>
      page.app.findAll('li .tick.on').map((it) => Number(it.attributes('aria-label')!.replace('商品', ''))),
    totalText: () => page.app.find('.total').text(),
  }
}

const bySupplier = { isTimely: Timeliness.bySupplier }
const immediate = { isTimely: Timeliness.atOnce }
const fromOtherStore = { merchantId: 2, merchantName: '二号店' }

test.each([
  ['from a store and its supplier', [cartLine(1, { quantity: 3 }), cartLine(2, bySupplier)], '一号店', '1,2'],
  ['for immediate delivery', [cartLine(1, immediate)], '一号店及时达', '1'],
])('checkout of items %s opens the order form', async (_, lines, groupName, ids) => {
  const cart = await openCart(lines)
  expect(cart.groupNames()).toEqual([groupName])
  await cart.press('全选')
  await cart.press(/去结算/)
  expect(activePage.value).toMatchObject({
    route: CHECKOUT,
    query: { ids, orderType: `${OrderType.points}`, merchantId: '1' },
  })
})

test.each([
  [
    'with and without immediate delivery',
    [cartLine(1, immediate), cartLine(2)],
    ['一号店', '一号店及时达'],
    '及时达商品和非及时达商品不能一起下单',
  ],
  ['from two stores', [cartLine(1), cartLine(2, fromOtherStore)], ['一号店', '二号店'], '门店与门店之间不能一起下单'],
])('items %s need separate orders', async (_, lines, groupNames, alertText) => {
  const cart = await openCart(lines)
  expect(cart.groupNames()).toEqual(groupNames)
  await cart.press('全选')
  await cart.press(/去结算/)
  expect([dialogs[0]?.content, activePage.value!.route]).toEqual([alertText, 'integralshop/cart/cart'])
  dialogs[0]!.answer(true)
})

test('hides items with an unknown kind of delivery', async () => {
  const cart = await openCart([cartLine(1), cartLine(2, { isTimely: undefined })])
  expect(cart.app.findAll('li .tick')).toHaveLength(1)
})

test('sold-out and invalid items can only be selected in edit mode, to delete them', async () => {
  const cart = await openCart([
    cartLine(1, { quantity: 3 }),
    cartLine(2, { store: 0 }),
    cartLine(3, { isInvalid: true }),
  ])
  await cart.press('全选')
  expect([cart.selectedIds(), toast.value?.message]).toEqual([[], '商品2商品已售罄'])
  await cart.tick(3)
  expect([cart.selectedIds(), toast.value?.message]).toEqual([[], '商品3商品已下架或失效'])
  await cart.press('编辑')
  // Skips invalid items.
  await cart.press('全选')
  expect(cart.selectedIds()).toEqual([1, 2])
  await cart.press('完成')
  expect(cart.selectedIds()).toEqual([1])
  expect(cart.totalText()).toContain('300积分+￥29.70')

  await cart.press('编辑')
  await cart.tick(3)
  await cart.press('删除(2)')
  dialogs[0]!.answer(true)
  await cart.settled()
  expect(cart.requestsTo(purchase_delete)[0]!.fields.ids).toBe('1,3')
  expect([cart.selectedIds(), cart.app.findAll('li .tick').length]).toEqual([[], 1])
})

test("checkout doesn't continue if the server rejects a new quantity, and the old quantity and total return", async () => {
  const cart = await openCart([cartLine(1, { quantity: STOCK, maxBuy: 20 })])
  await cart.tick(1)
  // A typed quantity can't exceed the stock.
  const field = cart.app.find('li input')
  await field.setValue('15')
  expect(toast.value?.message).toBe('非常的抱歉，本产品库存量剩余12')
  await field.trigger('blur')
  expect(cart.requestsTo(purchase_quantity)).toHaveLength(0)
  // The plus button can, because the stock may have changed: the server decides.
  cart.network.responses[purchase_quantity] = Response.json({ code: 500, msg: '库存不足' })
  await cart.tap('增加')
  expect(cart.totalText()).toContain('1300积分')
  await cart.press(/去结算/)
  expect(cart.requestsTo(purchase_quantity)[0]!.fields.quantity).toBe('13')
  expect([toast.value?.message, activePage.value!.route]).toEqual(['库存不足', 'integralshop/cart/cart'])
  expect(cart.totalText()).toContain('1200积分')
})

test('keeps the selected items when the cart reloads after a late response to a closed page', async () => {
  const cart = await openCart([cartLine(1)])
  // The page above the cart sends a change, and closes before the response arrives.
  openPage(CHECKOUT)
  let finishRequest = () => {}
  const sending = sendAndRefresh(() => new Promise<void>((resolve) => (finishRequest = resolve)))
  goBack()
  await cart.settled()
  await cart.tick(1)
  finishRequest()
  await sending
  await cart.settled()
  expect([cart.selectedIds(), cart.requestsTo(purchase_list).length]).toEqual([[1], 2])
})
