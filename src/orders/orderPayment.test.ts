import { beforeEach, expect, test } from 'vitest'
import { defineComponent } from 'vue'
import { connect, openAppWith, signInUser } from '../../tests/support/app'
import { useFakeTime } from '../../tests/support/time'
import { dialogs } from '@/kit/dialogs'
import { toast } from '@/kit/toasts'
import { activePage, goBack, registerPage, reLaunchTo, type Query } from '@/kit/pages'
import { setStorage } from '@/kit/storage'
import {
  libraryPurchase_list,
  member_check,
  order_cancel,
  order_check,
  order_check_v2,
  order_list,
} from '@/types/endpoints'
import { OrderType } from '@/types/cart'
import { OrderState } from '@/types/order'
import { getLatestOpenPaymentId } from '@/payment/openPayments'
import { callServer } from '../../tests/support/server'

const letPass = useFakeTime()
let connection: ReturnType<typeof connect>
beforeEach(() => {
  connection = connect()
  signInUser()
  // The user has accepted the trading rules.
  setStorage('isAgreeXz', true)
})

/** Value of the cashier's field `paid`: the number of seconds until the server confirms the payment. */
const CONFIRMED_AFTER_100_SECONDS = '100'
const CASHIER = 'pages/web-view/web-view'
registerPage(
  CASHIER,
  defineComponent(() => () => '收银台'),
)
const SHEET_SELECTOR = '.van-popup'
/** Button to tap, and the part of the page that contains it. */
type Tap = [name: string | RegExp, selector?: string]

test.each<[what: string, page: string, query: Query, taps: Tap[], successText: string]>([
  ['an order in the order list', 'mine/order/order', { state: OrderState.unpaid }, [['立即付款']], '支付成功'],
  [
    'an order on its detail page',
    'mine/order/order',
    { state: OrderState.unpaid },
    [[/下单/], ['立即付款']],
    '支付成功',
  ],
  [
    'a flash sale',
    'activity/seckillDetails/seckillDetails',
    { acid: 202, id: 2 },
    [['立即购买'], ['立即购买', SHEET_SELECTOR], ['提交订单']],
    '支付成功',
  ],
  [
    'a record that the operator buys for the user',
    'library/purchase/index',
    {},
    [['代购中'], [/理想价格/], ['立即付款']],
    '支付成功',
  ],
  [
    'an order in the list of one order type',
    'integralshop/order/order',
    { orderType: OrderType.ordinary, state: OrderState.unpaid },
    [['立即付款']],
    '支付成功',
  ],
  ['a membership', 'mine/vip/vip', {}, [['立即开通'], [/立即支付/]], '支付成功'],
  ['an order in the companion mini program', 'topic/wxPay/index', { orderId: 1001 }, [], '支付成功'],
  ['a recharge', 'wallet/index/index', {}, [['充200元送10元'], ['立即充值']], '充值成功！'],
])(
  'shows neither success nor failure until the server confirms the payment after ten seconds: %s',
  async (_, page, query, taps, successText) => {
    // The server hasn't received the payment yet.
    const unconfirmed = { isSuccess: false }
    connection.network.responses = {
      [order_check]: unconfirmed,
      [order_check_v2]: unconfirmed,
      [member_check]: unconfirmed,
    }
    const { press, rendered, readText } = await openAppWith(connection, page, query)
    async function acceptDialogs() {
      for (let dialog = dialogs[0]; dialog; dialog = dialogs[0]) {
        dialog.answer(true)
        await rendered()
      }
    }
    await acceptDialogs()
    for (const [name, selector] of taps) {
      await press(name, selector)
      await acceptDialogs()
    }
    // Payments that didn't complete in a payment sheet are on the cashier page at this point.
    const {
      route,
      query: { url },
    } = activePage.value!
    if (route === CASHIER) {
      await connection.server.request(url!, { method: 'POST', body: new URLSearchParams({ paid: 'true' }) })
      goBack()
    }

    /** Collects all text visible during the next seconds. */
    async function collectText(seconds: number) {
      let collectedText = ''
      for (let halfSecond = 0; halfSecond < 2 * seconds; halfSecond++) {
        await letPass(connection, 500)
        collectedText += `${readText()} ${toast.value?.message}\n`
      }
      return collectedText
    }
    expect(await collectText(10)).not.toMatch(/失败|成功/)
    connection.network.responses = {}
    expect(await collectText(3)).toContain(successText)
  },
)

/**
 * Pages on which an order can be paid and cancelled, the taps that lead to the order, the cancel button, and the text
 * shown after cancelling.
 */
const payablePages: [
  what: string,
  page: string,
  query: Query,
  taps: Tap[],
  cancelButton: string,
  textAfterCancelling: string,
][] = [
  ['an order in the order list', 'mine/order/order', { state: OrderState.unpaid }, [], '取消订单', '还没有订单哦'],
  ['an order on its detail page', 'mine/order/order', { state: OrderState.unpaid }, [[/下单/]], '取消订单', '订单取消'],
  [
    'an order in the list of one order type',
    'integralshop/order/order',
    { orderType: OrderType.ordinary, state: OrderState.unpaid },
    [],
    '取消订单',
    '还没有订单哦',
  ],
  [
    'a record that the operator buys for the user',
    'library/purchase/index',
    {},
    [['代购中'], [/理想价格/]],
    '取消代购',
    '已取消',
  ],
]

test.each(payablePages)(
  'warns before paying again or cancelling while the payment of %s is unconfirmed',
  async (_, page, query, taps, cancelButton) => {
    const { press, readText } = await openAppWith(connection, page, query)
    for (const [name, selector] of taps) await press(name, selector)
    await press('立即付款')
    await connection.server.request(activePage.value!.query.url!, {
      method: 'POST',
      body: new URLSearchParams({ paid: CONFIRMED_AFTER_100_SECONDS }),
    })
    reLaunchTo(page, query)
    await letPass(connection, 1000)
    for (const [name, selector] of taps) await press(name, selector)
    await letPass(connection, 1000)

    const earlierRequestCount = connection.sentRequests.length
    for (const [button, question] of [
      ['立即付款', '请勿重复支付'],
      [cancelButton, '请勿取消'],
    ] as const) {
      await press(button)
      expect(dialogs.map(({ content }) => content)).toEqual([expect.stringContaining(question)])
      dialogs[0]!.answer(false)
      await letPass(connection, 1000)
    }
    // After the user declines, the app sends only payment checks. The list of purchases on behalf also reloads.
    const requestedPaths = connection.sentRequests.slice(earlierRequestCount).map((it) => it.path)
    expect(new Set(requestedPaths.filter((path) => path !== order_check))).toEqual(
      new Set(page === 'library/purchase/index' ? [libraryPurchase_list] : []),
    )
    connection.network.responses[order_check] = { isSuccess: true }
    await press(cancelButton)
    await letPass(connection, 1000)
    expect([dialogs.length, `${readText()} ${toast.value?.message}`]).toEqual([0, expect.stringContaining('支付成功')])
  },
)

test('the payment page opens the order list if the order is cancelled on another phone', async () => {
  const { id } = (await callServer('GET', order_list, { state: OrderState.unpaid }))[0]!
  await openAppWith(connection, 'product/pay/pay', { id, isUnsure: true })
  // The page checks the payment every two seconds, and with every fifth check also the state of the order.
  await letPass(connection, 11_000)
  expect(activePage.value!.route).toBe('product/pay/pay')
  await callServer('POST', order_cancel, { id })
  await letPass(connection, 11_000)
  expect([activePage.value!.route, getLatestOpenPaymentId('order', id)]).toEqual(['mine/order/order', undefined])
})

test.each(payablePages)(
  'shows %s as cancelled if the user leaves the cashier without paying and then cancels',
  async (_, page, query, taps, cancelButton, textAfterCancelling) => {
    const { press, rendered, readText } = await openAppWith(connection, page, query)
    for (const [name, selector] of taps) await press(name, selector)
    await press('立即付款')
    goBack()
    await letPass(connection, 1000)
    await press(cancelButton)
    await letPass(connection, 6000)
    dialogs[0]?.answer(true)
    await rendered()
    await letPass(connection, 6000)
    expect(readText()).toContain(textAfterCancelling)
  },
)
