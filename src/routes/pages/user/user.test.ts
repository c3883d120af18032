import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { dialogs } from '@/kit/dialogs'
import { call } from '@/kit/http'
import { toast } from '@/kit/toasts'
import { activePage, goBack, openPage } from '@/kit/pages'
import { phone } from '@/kit/phone/services'
import { removeStorage } from '@/kit/storage'
import {
  api_moments_newCount,
  config_get,
  fabulous_auditCount,
  fabulous_countComment,
  order_cancel,
  order_list,
  user_centre,
  wallet_summary,
} from '@/types/endpoints'
import { OrderState } from '@/types/order'
import { editNoticeTypesByEntry } from '@/types/userCentre'

async function openTab(responses: Record<string, unknown> = {}, { isSignedIn = true } = {}) {
  const connection = connect()
  if (isSignedIn) signInUser()
  connection.network.responses = responses
  const opened = await openAppWith(connection, 'pages/user/user')
  async function leaveAndReturn() {
    openPage('pages/about/about')
    await nextTick()
    goBack()
    await nextTick()
  }
  /** Returns the number that a counter or menu item shows. */
  const numberOf = (name: string) =>
    opened.app
      .findAll('.page:not(.covered) .scroll-box a')
      .find((it) => it.text().includes(name))!
      .text()
      .replace(name, '')
      .trim()
  return { ...connection, ...opened, leaveAndReturn, numberOf }
}

test('cancelling an order updates the count of unpaid orders when the user returns to the tab', async () => {
  const tab = await openTab()
  expect([tab.numberOf('钱包'), tab.numberOf('待付款')]).toEqual(['128.50', '1'])
  const unpaid = await call('GET', order_list, { state: OrderState.unpaid, page: 1, limit: 10 })
  await call('POST', order_cancel, { id: unpaid.ok ? unpaid.data![0]!.id : 0 })
  await tab.leaveAndReturn()
  await tab.settled()
  expect(tab.numberOf('待付款')).toBe('')
})

test('the bell shows the number of unread comments, edit notices and messages, even if some fail to load', async () => {
  const messages = { isNews: '1', isProduct: 4 }
  const tab = await openTab({
    [fabulous_countComment]: 3,
    [fabulous_auditCount]: [{ type: editNoticeTypesByEntry.album[0], seeCount: 2 }],
    [api_moments_newCount]: messages,
  })
  const bell = () => tab.app.find('[aria-label="消息中心"]').text()
  expect(bell()).toBe('10')
  tab.network.responses[fabulous_auditCount] = new Response('', { status: 500 })
  await tab.leaveAndReturn()
  await tab.settled()
  expect(bell()).toBe('3')
  // The server leaves out zeros.
  tab.network.responses[fabulous_countComment] = null
  tab.network.responses[fabulous_auditCount] = [{ type: editNoticeTypesByEntry.album[0] }]
  await tab.leaveAndReturn()
  await tab.settled()
  expect(bell()).toBe('5')
})

test('shows "--" instead of 0 for numbers that failed to load, and reloads them on tap', async () => {
  const tab = await openTab({ [user_centre]: new Response('', { status: 500 }) })
  const displayedNumbers = () => ['钱包', '优惠券', '预估收益'].map(tab.numberOf)
  expect(displayedNumbers()).toEqual(['--', '--', '--'])
  tab.network.responses = {}
  await tab.press('加载失败，点击重试')
  await tab.settled()
  expect(displayedNumbers()).toEqual(['128.50', '7', '0'])
})

test('signing out clears all personal data, and responses that arrive later are ignored', async () => {
  const tab = await openTab()
  let respond = (_centre: unknown) => {}
  tab.network.responses[user_centre] = new Promise((resolve) => (respond = resolve))
  await tab.leaveAndReturn()
  removeStorage('userInfo')
  removeStorage('AUTH_TOKEN')
  await tab.leaveAndReturn()
  respond({ nickName: '唱片散步者', coupon: 99 })
  await tab.settled()
  expect(tab.readText()).toContain('点击登录')
  expect(tab.readText()).not.toContain('唱片散步者')
  expect(['钱包', '优惠券', '经验值', '商品收藏', '预估收益'].map(tab.numberOf)).toEqual(['0.00', '0', '0', '0', '0'])
  expect(tab.app.findAll('.page:not(.covered) .scroll-box :is(.count, .dot)')).toHaveLength(0)
})

test('signed-out visitors can open public pages; all others lead to the sign-in page', async () => {
  const tab = await openTab({}, { isSignedIn: false })
  const routeAfterTap = async (name: string) => {
    await tab.press(name)
    const route = activePage.value?.route
    goBack()
    await tab.rendered()
    return route
  }
  expect([await routeAfterTap('关于我们'), await routeAfterTap('我的寄卖'), await routeAfterTap('点击登录')]).toEqual([
    'pages/about/about',
    'pages/applogin/index',
    'pages/applogin/index',
  ])
})

test('hides the balance if the wallet is disabled', async () => {
  const tab = await openTab({ [config_get]: { is_open_wallet: '{"isOpenWallet":0}' } })
  expect(tab.readText()).not.toContain('钱包')
  expect(tab.requestsTo(wallet_summary)).toHaveLength(0)
})

test('if copying the website address fails, shows the address in a dialog instead of 复制成功', async () => {
  vi.spyOn(phone, 'copy').mockResolvedValue(false)
  const tab = await openTab()
  await tab.press('官网地址')
  dialogs[0]!.answer(true)
  await tab.settled()
  expect(toast.value?.message).not.toBe('复制成功')
  expect(dialogs[0]?.content).toContain('https://')
})
