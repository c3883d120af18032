import { expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { activePage, registerPage } from '@/kit/pages'
import { setStorage } from '@/kit/storage'
import { order_create } from '@/types/endpoints'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'

registerPage('pages/web-view/web-view', { template: '<i />' })

/** Costs 900 points and 199 yuan, more than the balance of the wallet. */
const TURNTABLE = 87

let connection: ReturnType<typeof connect>
let openedApp: Awaited<ReturnType<typeof openAppWith>> | undefined
/** Closes the app of the previous call first. */
async function open(...page: Parameters<typeof openAppWith> extends [unknown, ...infer Rest] ? Rest : never) {
  openedApp?.app.unmount()
  return (openedApp = await openAppWith(connection, ...page))
}

/** Returns the points and the wallet balance on the user page, and checks that the other pages show the same points. */
async function loadBalances() {
  const home = await open('integralshop/index/index')
  const displayedPoints = [home.app.find('.main-number b').text()]
  await home.press('经验值明细')
  displayedPoints.push(
    home.app.findAll('.main-number b').at(-1)!.text(),
    /当前总经验值(\d+)/.exec(home.readText())![1]!,
  )
  const mine = await open('pages/user/user')
  const [wallet, points] = ['钱包', '经验值'].map((name) => {
    const counter = mine.app.findAll('.scroll-box a').find((it) => it.text().includes(name))!
    return counter.text().replace(name, '').trim()
  })
  expect(new Set(displayedPoints)).toEqual(new Set([points]))
  return { points: Number(points), wallet: Number(wallet) }
}

test('an exchange deducts points and money, and cancelling refunds both; all pages show the same points', async () => {
  connection = connect()
  signInUser()
  setStorage('isAgreeXz', true)
  const before = await loadBalances()

  const goods = await open('integralshop/detail/detail', { id: TURNTABLE })
  await goods.press('立即兑换')
  await goods.press('立即购买')
  expect(activePage.value).toMatchObject({ route: 'product/subOrder/subOrder', query: { orderType: '11' } })
  expect(goods.readText()).toContain(`900积分+￥${(199 + 10 - before.wallet).toFixed(2)}`)
  await goods.tap('提交订单')
  await goods.tap('提交订单')
  await goods.rendered()
  while (dialogs[0]) {
    dialogs[0].answer(true)
    await goods.rendered()
  }
  expect(connection.requestsTo(order_create)).toHaveLength(1)
  expect(await loadBalances()).toEqual({ points: before.points - 900, wallet: 0 })

  const orders = await open('integralshop/order/order', { orderType: 11, state: 1 })
  await orders.press('取消订单')
  dialogs[0]!.answer(true)
  await orders.rendered()
  expect(orders.readText()).toContain('还没有订单哦')
  expect(await loadBalances()).toEqual(before)
})
