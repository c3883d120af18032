import { expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { sendAndRefresh } from '@/kit/lifecycle'
import { notice } from '@/kit/notices'
import { activePage, goBack, registerPage, openPage } from '@/kit/pages'
import type { CartLine } from '@/types/cart'
import { purchase_delete, purchase_list, purchase_quantity } from '@/types/endpoints'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'

const CHECKOUT = 'product/subOrder/subOrder'
registerPage(CHECKOUT, { template: '<i />' })

const goods = (id: number, fields: Partial<CartLine> = {}): Partial<CartLine> => ({
  id,
  productId: id,
  skuId: id,
  title: `商品${id}`,
  price: 9.9,
  integral: 100,
  quantity: 1,
  store: 12,
  isTimely: 0,
  merchantId: 1,
  merchantName: '一号店',
  ...fields,
})

async function openCart(lines: Partial<CartLine>[]) {
  const line = connect()
  signInUser()
  line.network.responses[purchase_list] = lines
  const page = await openAppWith(line, 'integralshop/cart/cart')
  const box = (name: string) => page.app.findAll('li .tick').find((it) => it.attributes('aria-label') === name)!
  return {
    ...line,
    ...page,
    tick: (...ids: number[]) => Promise.all(ids.map((id) => box(`商品${id}`).trigger('click'))),
    heads: () => page.app.findAll('h2').map((it) => it.text()),
    ticks: () => page.app.findAll('li .tick.on').map((it) => Number(it.attributes('aria-label')!.slice(2))),
    bar: () => page.app.find('.total').text(),
  }
}

test.each<[why: string, lines: Partial<CartLine>[], heads: string[], refusal?: string, query?: object]>([
  [
    'items of one store, including one shipped by a supplier',
    [goods(1, { quantity: 3 }), goods(2, { isTimely: 2 })],
    ['一号店'],
    undefined,
    { ids: '1,2', orderType: '11', merchantId: '1' },
  ],
  [
    'items of one store with timely delivery',
    [goods(1, { isTimely: 1 })],
    ['一号店及时达'],
    undefined,
    { ids: '1', orderType: '11', merchantId: '1' },
  ],
  [
    'items of one store with and without timely delivery',
    [goods(1, { isTimely: 1 }), goods(2)],
    ['一号店', '一号店及时达'],
    '及时达商品和非及时达商品不能一起下单',
  ],
  [
    'items of two stores',
    [goods(1), goods(2, { merchantId: 2, merchantName: '二号店' })],
    ['一号店', '二号店'],
    '门店与门店之间不能一起下单',
  ],
])('checks out %s, or shows the reason for refusing', async (_, lines, heads, refusal, query) => {
  const cart = await openCart([...lines, goods(9, { isTimely: undefined })])
  expect(cart.heads()).toEqual(heads)
  await cart.press('全选')
  await cart.press(/去结算/)
  expect([dialogs[0]?.content, activePage.value!.route]).toEqual([refusal, query ? CHECKOUT : 'integralshop/cart/cart'])
  if (query) expect(activePage.value!.query).toEqual(query)
  dialogs[0]?.answer(true)
})

test('sold-out and invalid items can only be selected in edit mode, to delete them', async () => {
  const cart = await openCart([goods(1, { quantity: 3 }), goods(2, { store: 0 }), goods(3, { isInvalid: true })])
  await cart.press('全选')
  expect([cart.ticks(), notice.value?.message]).toEqual([[], '商品2商品已售罄'])
  await cart.tick(3)
  expect([cart.ticks(), notice.value?.message]).toEqual([[], '商品3商品已下架或失效'])
  await cart.press('编辑')
  await cart.press('全选')
  expect(cart.ticks()).toEqual([1, 2])
  await cart.press('完成')
  expect(cart.ticks()).toEqual([1])
  expect(cart.bar()).toContain('300积分+￥29.70')

  await cart.press('编辑')
  await cart.tick(3)
  await cart.press('删除(2)')
  dialogs[0]!.answer(true)
  await cart.settled()
  expect(cart.requestsTo(purchase_delete)[0]!.fields.ids).toBe('1,3')
  expect([cart.ticks(), cart.app.findAll('li .tick').length]).toEqual([[], 1])
})

test('a new quantity updates the total at once; if the server rejects it, it is rolled back before checkout', async () => {
  const cart = await openCart([goods(1, { quantity: 12, maxBuy: 20 })])
  await cart.tick(1)
  const field = cart.app.find('li input')
  await field.setValue('15')
  expect(notice.value?.message).toBe('非常的抱歉，本产品库存量剩余12')
  await field.trigger('blur')
  expect(cart.requestsTo(purchase_quantity)).toHaveLength(0)
  // The plus button may exceed the known stock; the server decides.
  cart.network.responses[purchase_quantity] = Response.json({ code: 500, msg: '库存不足' })
  await cart.tap('增加')
  expect(cart.bar()).toContain('1300积分')
  await cart.press(/去结算/)
  expect(cart.requestsTo(purchase_quantity)[0]!.fields.quantity).toBe('13')
  expect([notice.value?.message, activePage.value!.route]).toEqual(['库存不足', 'integralshop/cart/cart'])
  expect(cart.bar()).toContain('1200积分')
})

test('keeps the selection when a request sent from a closed page ends later and reloads the cart', async () => {
  const cart = await openCart([goods(1)])
  openPage(CHECKOUT)
  let end = () => {}
  const sending = sendAndRefresh(() => new Promise<void>((resolve) => (end = resolve)))
  goBack()
  await cart.settled()
  await cart.tick(1)
  end()
  await sending
  await cart.settled()
  expect([cart.ticks(), cart.requestsTo(purchase_list).length]).toEqual([[1], 2])
})
