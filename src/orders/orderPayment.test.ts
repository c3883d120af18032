import { beforeEach, expect, test } from 'vitest'
import { defineComponent } from 'vue'
import { connect, show, signedIn } from '../../tests/support/app'
import { holdTime } from '../../tests/support/time'
import { dialogs } from '@/kit/dialogs'
import { notice } from '@/kit/notices'
import { front, goBack, keepPage, type Query } from '@/kit/pages'
import { setStorage } from '@/kit/storage'
import { member_check, order_check, order_check_v2 } from '@/types/endpoints'

const letPass = holdTime()
let line: ReturnType<typeof connect>
beforeEach(() => {
  line = connect()
  signedIn()
  setStorage('isAgreeXz', true)
})

const CASHIER = 'pages/web-view/web-view'
keepPage(
  CASHIER,
  defineComponent(() => () => '收银台'),
)
const SHEET = '.van-popup'
type Tap = [name: string | RegExp, part?: string]

test.each<[what: string, page: string, query: Query, taps: Tap[], done: string]>([
  ['an order', 'mine/order/order', { state: 1 }, [['立即付款']], '支付成功'],
  ['an order, from its own page', 'mine/order/order', { state: 1 }, [[/下单/], ['立即付款']], '支付成功'],
  [
    'a flash sale',
    'activity/seckillDetails/seckillDetails',
    { acid: 202, id: 2 },
    [['立即购买'], ['立即购买', SHEET], ['提交订单']],
    '支付成功',
  ],
  ['a purchase on behalf', 'library/purchase/index', {}, [['代购中'], [/理想价格/], ['立即付款']], '支付成功'],
  [
    'an order of one kind, as those of the points shop',
    'integralshop/order/order',
    { orderType: 1, state: 1 },
    [['立即付款']],
    '支付成功',
  ],
  ['a membership', 'mine/vip/vip', {}, [['立即开通'], [/立即支付/]], '支付成功'],
  ['an order in the companion mini program', 'topic/wxPay/index', { orderId: 1001 }, [], '支付成功'],
  ['a recharge', 'wallet/index/index', {}, [['充200元送10元'], ['立即充值']], '充值成功！'],
])(
  '%s that the provider confirms after ten seconds is paid in the end, and never failed',
  async (_, page, query, taps, done) => {
    const late = { isSuccess: false }
    line.line.answers = { [order_check]: late, [order_check_v2]: late, [member_check]: late }
    const { press, drawn, text } = await show(line, page, query)
    async function agree() {
      for (let dialog = dialogs[0]; dialog; dialog = dialogs[0]) {
        dialog.answer(true)
        await drawn()
      }
    }
    await agree()
    for (const [name, part] of taps) {
      await press(name, part)
      await agree()
    }
    // Who hasn't paid in a sheet by now stands at the cashier.
    const {
      route,
      query: { url },
    } = front.value!
    if (route === CASHIER) {
      await line.server.request(url!, { method: 'POST', body: new URLSearchParams({ paid: 'true' }) })
      goBack()
    }

    /** All that the user can read in the next seconds. */
    async function read(seconds: number) {
      let words = ''
      for (let half = 0; half < 2 * seconds; half++) {
        await letPass(line, 500)
        words += `${text()} ${notice.value?.message}\n`
      }
      return words
    }
    expect(await read(10)).not.toMatch(/失败|成功/)
    line.line.answers = {}
    expect(await read(3)).toContain(done)
  },
)

test.each<[what: string, page: string, query: Query, taps: Tap[], cancel: string, left: string]>([
  ['an order', 'mine/order/order', { state: 1 }, [], '取消订单', '还没有订单哦'],
  ['an order, from its own page', 'mine/order/order', { state: 1 }, [[/下单/]], '取消订单', '订单取消'],
  ['a purchase on behalf', 'library/purchase/index', {}, [['代购中'], [/理想价格/]], '取消代购', '已取消'],
])(
  'who gives up %s at the cashier and cancels it hears no more of its payment',
  async (_, page, query, taps, cancel, left) => {
    const { press, drawn, text } = await show(line, page, query)
    for (const [name, part] of taps) await press(name, part)
    await press('立即付款')
    goBack()
    await letPass(line, 1000)
    await press(cancel)
    await letPass(line, 6000)
    dialogs[0]?.answer(true)
    await drawn()
    await letPass(line, 6000)
    expect(text()).toContain(left)
  },
)
