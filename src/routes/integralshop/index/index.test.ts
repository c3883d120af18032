import { expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { activePage, registerPage, type Query } from '@/kit/pages'
import { setStorage } from '@/kit/storage'
import { OrderType } from '@/types/cart'
import { order_create } from '@/types/endpoints'
import { OrderState } from '@/types/order'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'

registerPage('pages/web-view/web-view', { template: '<i />' })

/** Product that costs 900 points and 199 yuan, more than the balance of the wallet. */
const TURNTABLE = 87
const SHIPPING_COST = 10

let connection: ReturnType<typeof connect>
let openedApp: Awaited<ReturnType<typeof openAppWith>> | undefined
/** Restarts the app on this page, with the same server. */
async function restartOn(route: string, query?: Query) {
  openedApp?.app.unmount()
  return (openedApp = await openAppWith(connection, route, query))
}

/** Returns the points and the wallet balance on the user page, and checks that the other pages show the same points. */
async function loadBalances() {
  const home = await restartOn('integralshop/index/index')
  const displayedPoints = [home.app.find('.main-number b').text()]
  await home.press('经验值明细')
  displayedPoints.push(
    home.app.findAll('.main-number b').at(-1)!.text(),
    /当前总经验值(\d+)/.exec(home.readText())![1]!,
  )
  const mine = await restartOn('pages/user/user')
  const [wallet, points] = ['钱包', '经验值'].map((name) => {
    const counter = mine.app.findAll('.scroll-box a').find((it) => it.text().includes(name))!
    return counter.text().replace(name, '').trim()
  })
  expect(displayedPoints).toEqual([points, points, points])
  return { points: Number(points), wallet: Number(wallet) }
}

test('an order deducts points and money, and cancelling it returns both; all pages show the same points', async () => {
  connection = connect()
  signInUser()
  // The user has accepted the trading rules.
  setStorage('isAgreeXz', true)
  const before = await loadBalances()

  const product = await restartOn('integralshop/detail/detail', { id: TURNTABLE })
  await product.press('立即兑换')
  await product.press('立即购买')
  expect(activePage.value).toMatchObject({
    route: 'product/subOrder/subOrder',
    query: { orderType: `${OrderType.points}` },
  })
  expect(product.readText()).toContain(`900积分+￥${(199 + SHIPPING_COST - before.wallet).toFixed(2)}`)
  // An accidental double tap.
  await product.tap('提交订单')
  await product.tap('提交订单')
  await product.rendered()
  while (dialogs[0]) {
    dialogs[0].answer(true)
    await product.rendered()
  }
  expect(connection.requestsTo(order_create)).toHaveLength(1)
  expect(await loadBalances()).toEqual({ points: before.points - 900, wallet: 0 })

  const orders = await restartOn('integralshop/order/order', { orderType: OrderType.points, state: OrderState.unpaid })
  await orders.press('取消订单')
  dialogs[0]!.answer(true)
  await orders.rendered()
  expect(orders.readText()).toContain('还没有订单哦')
  expect(await loadBalances()).toEqual(before)
})
