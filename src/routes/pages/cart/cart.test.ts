import { expect, test, vi } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { dialogs } from '@/kit/dialogs'
import { toast } from '@/kit/toasts'
import { activePage, goBack, registerPage, openPage, type Query } from '@/kit/pages'
import { config_get, purchase_delete, purchase_list, purchase_quantity } from '@/types/endpoints'

const CART = 'pages/cart/cart'
const CHECKOUT = 'product/subOrder/subOrder'
registerPage(CHECKOUT, { template: '<i />' })

/** Opens the cart with the sample data: records first, then T-shirts, sleeves, and two items that are unavailable. */
async function openCart(responses: Record<string, unknown> = {}, query?: Query) {
  const connection = connect()
  signInUser()
  Object.assign(connection.network.responses, responses)
  const opened = await openAppWith(connection, CART, query)
  const page = () => opened.app.find('.page:not(.covered)')
  const row = (title: string) =>
    page()
      .findAll('li')
      .find((it) => it.text().includes(title))!
  const cart = {
    ...connection,
    ...opened,
    page,
    row,
    selectedTitles: () =>
      page()
        .findAll('li .tick.on')
        .map((it) => it.attributes('aria-label')!),
    totalText: () => page().find('.total').text(),
    async toggleItem(title: string) {
      await row(title).find('.tick').trigger('click')
      return toast.value?.message
    },
    async enterQuantity(title: string, quantity: string) {
      const field = row(title).find('input')
      await field.setValue(quantity)
      await field.trigger('blur')
    },
  }
  // Leaving edit mode clears the selection, which would otherwise be that of the previous test.
  await cart.press('编辑')
  await cart.press('完成')
  return cart
}

test('selecting an item of another seller replaces the selection; leaving and reopening the cart keeps it', async () => {
  const cart = await openCart()
  await cart.toggleItem('潮汐邮局')
  await cart.toggleItem('T恤')
  await cart.toggleItem('唱片内袋')
  expect(cart.selectedTitles()).toEqual(['南窗十周年纪念T恤', '防静电唱片内袋 50枚装'])
  expect(cart.totalText()).toContain('￥247.80')
  const requestCount = cart.requestsTo(purchase_list).length
  await cart.press('去结算(2)')
  expect(activePage.value).toMatchObject({
    route: CHECKOUT,
    query: { ids: expect.stringMatching(/^\d+,\d+$/), orderType: '1', merchantId: '1' },
  })

  goBack()
  await cart.rendered()
  expect(cart.requestsTo(purchase_list)).toHaveLength(requestCount + 1)
  goBack()
  openPage(CART)
  await cart.rendered()
  expect(cart.selectedTitles()).toHaveLength(2)
})

test('a selected item that sells out can be deselected, but not selected again', async () => {
  const cart = await openCart()
  await cart.toggleItem('T恤')
  const response = await cart.server.request(`${purchase_list}?purchaseType=1`, {
    headers: { authorityToken: 'user-13800000001' },
  })
  const { data } = (await response.json()) as { data: object[] }
  const soldOut = { store: 0 }
  cart.network.responses[purchase_list] = data.map((it) => ({ ...it, ...soldOut }))
  openPage('pages/about/about')
  await cart.rendered()
  goBack()
  await cart.rendered()
  expect(cart.selectedTitles()).toEqual(['南窗十周年纪念T恤'])
  await cart.toggleItem('T恤')
  expect(cart.selectedTitles()).toEqual([])
  expect(await cart.toggleItem('T恤')).toBe('南窗十周年纪念T恤商品已售罄')
})

test('sends quantity changes one at a time, never below 1, and rolls back a rejected one', async () => {
  const cart = await openCart()
  await cart.toggleItem('T恤')
  const increaseQuantity = () => cart.row('T恤').find('[aria-label="增加"]').trigger('click')
  const sentQuantities = () => cart.requestsTo(purchase_quantity).map((it) => it.fields.quantity)
  let respond = () => {}
  cart.network.responses[purchase_quantity] = new Promise<null>((resolve) => (respond = () => resolve(null)))
  await increaseQuantity()
  await increaseQuantity()
  expect(cart.totalText()).toContain('￥504.00')
  expect(sentQuantities()).toEqual(['2'])
  delete cart.network.responses[purchase_quantity]
  respond()
  await cart.press('去结算(1)')
  expect(sentQuantities()).toEqual(['2', '3'])
  expect(activePage.value!.route).toBe(CHECKOUT)

  goBack()
  await cart.rendered()
  await cart.enterQuantity('T恤', '0')
  await cart.settled()
  expect(cart.requestsTo(purchase_quantity).at(-1)!.fields.quantity).toBe('1')
  cart.network.responses[purchase_quantity] = Response.json({ code: 500, msg: '库存不足' })
  await increaseQuantity()
  await cart.press('去结算(1)')
  expect([toast.value?.message, activePage.value!.route]).toEqual(['库存不足', CART])
  expect(cart.totalText()).toContain('￥168.00')
})

test("deletes selected items after confirmation; a selection made in edit mode doesn't apply to the checkout", async () => {
  const cart = await openCart()
  await cart.press('编辑')
  await cart.press('全选')
  await cart.toggleItem('潮汐邮局')
  await cart.press('删除(6)')
  expect(cart.requestsTo(purchase_delete)).toHaveLength(0)
  dialogs[0]!.answer(true)
  await cart.settled()
  expect(cart.page().findAll('li')).toHaveLength(1)
  await cart.press('全选')
  await cart.press('完成')
  expect(cart.totalText()).toContain('去结算(0)')

  await cart.press('编辑')
  await cart.press('全选')
  goBack()
  openPage(CART)
  await cart.rendered()
  expect(cart.totalText()).toContain('去结算(0)')
})

test.each([
  ['还差50元下单', [], 50],
  ['未选择结算商品', [], undefined],
  ['还差2.2元下单', ['T恤', '唱片内袋'], '250.00'],
])(
  'a tap on the checkout button shows the message "%s" instead of opening the checkout',
  async (refusal, titles, Min_Order_Money) => {
    const cart = await openCart({ [config_get]: { Min_Order_Money } })
    for (const title of titles) await cart.toggleItem(title)
    await cart.press(`去结算(${titles.length})`)
    expect([toast.value?.message, activePage.value!.route]).toEqual([refusal, CART])
  },
)

test('the minimum order amount does not apply to goods that cost only points', async () => {
  const mug = { id: 1, productId: 1, title: '搪瓷杯', price: 0, integral: 800, quantity: 1, store: 5, productType: 2 }
  const cart = await openCart({ [config_get]: { Min_Order_Money: 50 }, [purchase_list]: [mug] }, { integralshop: 1 })
  await cart.toggleItem('搪瓷杯')
  await cart.press('去结算(1)')
  expect(activePage.value!.route).toBe(CHECKOUT)
})

test('the cart asks visitors to sign in, offers a retry if it fails to load, and says so if it is empty', async () => {
  const connection = connect()
  const { readText, press } = await openAppWith(connection, CART)
  expect(readText()).toContain('请点击登录，查看购物车')
  expect(connection.requestsTo(purchase_list)).toHaveLength(0)
  signInUser()
  connection.network.responses[purchase_list] = new Response('', { status: 500 })
  // Resuming the app reloads the cart.
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  document.dispatchEvent(new Event('visibilitychange'))
  await connection.settled()
  hidden.mockReturnValue(false)
  document.dispatchEvent(new Event('visibilitychange'))
  await connection.settled()
  expect(readText()).toContain('加载失败')
  connection.network.responses[purchase_list] = []
  await press('重试')
  expect(readText()).toContain('购物车是空的')
})
