import { beforeEach, expect, test, vi } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../tests/support/app'
import { useFakeTime, returnToApp } from '../../../tests/support/time'
import { dialogs } from '@/kit/dialogs'
import { toast } from '@/kit/toasts'
import { activePage } from '@/kit/pages'
import { card_activate, member_check, recharge_create, recharge_rules, wallet_logs } from '@/types/endpoints'

const WALLET_ROUTE = 'wallet/index/index'
const advanceTimeOf = useFakeTime()
let connection: ReturnType<typeof connect>
beforeEach(() => {
  connection = connect()
  signInUser()
})

const advanceTime = (milliseconds: number) => advanceTimeOf(connection, milliseconds)
const answerDialog = async (choice: boolean) => {
  dialogs.at(-1)!.answer(choice)
  await connection.settled()
}
/** Selects an offer, confirms the terms and pays in the payment sheet. The initial balance is 128.50 yuan. */
async function recharge(wallet: Awaited<ReturnType<typeof openAppWith>>, offer: RegExp | string = '充100元') {
  await wallet.press(offer)
  await wallet.press('立即充值')
  await answerDialog(true)
  await answerDialog(true)
}

test.each([
  ['', '输入的充值金额需大于0'],
  ['0', '输入的充值金额需大于0'],
  ['-5', '输入的充值金额需大于0'],
  ['1e3', '输入的充值金额需大于0'],
  ['12.345', '充值金额最多两位小数'],
  ['0.001', '充值金额最多两位小数'],
])('rejects the recharge amount "%s": %s', async (enteredAmount, message) => {
  const wallet = await openAppWith(connection, WALLET_ROUTE)
  await wallet.app.find('[aria-label="充值金额"]').setValue(enteredAmount)
  await wallet.press('立即充值')
  expect([toast.value?.message, dialogs.length]).toEqual([message, 0])
})

test('sends the id of the selected offer, or its amount as a custom one if the amount field was tapped afterwards', async () => {
  const wallet = await openAppWith(connection, WALLET_ROUTE)
  await wallet.press('充200元送10元')
  await wallet.press('立即充值')
  await answerDialog(true)
  expect(connection.requestsTo(recharge_create).at(-1)!.fields).toEqual({ rulesId: '3' })

  const secondPage = await openAppWith(connection, WALLET_ROUTE)
  await secondPage.press('充200元送10元')
  await secondPage.app.find('.page:not(.covered) [aria-label="充值金额"]').trigger('focus')
  await secondPage.press('立即充值')
  // The warning about the pending payment and the terms are in the same dialog.
  await answerDialog(true)
  expect(connection.requestsTo(recharge_create).at(-1)!.fields).toEqual({ money: '200' })
})

test('returning to the app updates the amount of the selected offer, or keeps it as a custom one if the offer is gone', async () => {
  const wallet = await openAppWith(connection, WALLET_ROUTE)
  const amountAndSelection = () => [
    wallet.app.find<HTMLInputElement>('[aria-label="充值金额"]').element.value,
    wallet.app.findAll('.plan.on').map((it) => it.text()),
  ]
  const returnWithRules = async (rules: object[]) => {
    connection.network.responses[recharge_rules] = rules
    await returnToApp(connection)
  }
  await wallet.press('充200元送10元')
  await returnWithRules([{ id: 3, rechargeAmount: 220, donationAmount: 0 }])
  expect(amountAndSelection()).toEqual(['220', ['充220元']])
  await returnWithRules([{ id: 9, rechargeAmount: 50, donationAmount: 0 }])
  expect(amountAndSelection()).toEqual(['220', []])
})

test('shows an unconfirmed recharge and warns against a second one, even after a reload, until the money arrives', async () => {
  connection.network.responses[member_check] = { isSuccess: false }
  const wallet = await openAppWith(connection, WALLET_ROUTE)
  await recharge(wallet)
  await advanceTime(10_000)
  expect(wallet.readText()).toContain('有一笔充值暂未收到付款结果')
  await wallet.press('立即充值')
  expect(dialogs.at(-1)!.content).toContain('请勿重复充值')
  await answerDialog(false)
  expect(connection.requestsTo(recharge_create)).toHaveLength(1)

  wallet.app.unmount()
  // Unconfirmed payments are remembered for ten minutes.
  const nineMinutesLater = Date.now() + 9 * 60_000
  const clock = vi.spyOn(Date, 'now').mockReturnValue(nineMinutesLater)
  const reloadedPage = await openAppWith(connection, WALLET_ROUTE)
  expect(reloadedPage.readText()).toContain('有一笔充值暂未收到付款结果')
  delete connection.network.responses[member_check]
  await advanceTime(3000)
  expect(toast.value?.message).toBe('充值成功！')
  expect(reloadedPage.readText()).not.toContain('暂未收到')
  expect(reloadedPage.readText()).toContain('228.50')
  clock.mockRestore()
})

test('keeps the offer selected for a second recharge when the first one is confirmed', async () => {
  connection.network.responses[member_check] = { isSuccess: false }
  const wallet = await openAppWith(connection, WALLET_ROUTE)
  await recharge(wallet)
  await advanceTime(10_000)
  await wallet.press('充200元送10元')
  await wallet.press('立即充值')
  await answerDialog(false)
  delete connection.network.responses[member_check]
  await advanceTime(3000)
  expect([wallet.readText().includes('228.50'), wallet.app.find('.plan.on').text()]).toEqual([true, '充200元送10元'])
})

test('closing the payment sheet leaves no pending recharge', async () => {
  const wallet = await openAppWith(connection, WALLET_ROUTE)
  await wallet.press('充50元')
  await wallet.press('立即充值')
  await answerDialog(true)
  await answerDialog(false)
  await advanceTime(3000)
  expect(wallet.readText()).not.toContain('暂未收到')
  await recharge(wallet, '充50元')
  await advanceTime(2000)
  expect(wallet.readText()).toContain('178.50')
})

test('activates a card once despite repeated taps, and links to the balance history after a network failure', async () => {
  const page = await openAppWith(connection, 'wallet/rechargeCard/index')
  const [cardNumber, password] = page.app.findAll('.page:not(.covered) input')
  await cardNumber!.setValue('60010001')
  await password!.setValue('123456')
  connection.network.responses[card_activate] = new Response('', { status: 502 })
  await page.press('确认激活')
  expect(dialogs.at(-1)).toMatchObject({ confirmText: '余额明细' })
  await answerDialog(false)

  delete connection.network.responses[card_activate]
  await page.press('确认激活')
  await page.press('确认激活')
  expect(toast.value?.message).toBe('充值成功！')
  await advanceTime(2000)
  expect(connection.requestsTo(card_activate)).toHaveLength(2)
  expect(activePage.value!.route).not.toBe('wallet/rechargeCard/index')
})

test('shows transactions with their bonus, and requests no second page after fewer than ten rows', async () => {
  const purchase = { logType: 3, logTypeName: '购买商品', createDate: '2026-03-16 21:08:44', changeMoney: -5 }
  connection.network.responses[wallet_logs] = [
    { ...purchase, logType: 5, changeMoney: 200, giveMenoy: 15, actuallyMenoy: 215, orderId: 'P12730216' },
    ...Array.from({ length: 8 }, () => purchase),
  ]
  const ledger = await openAppWith(connection, 'wallet/detailed/detailed')
  const [first, second] = ledger.app.findAll('.ledger li').map((it) => it.text())
  expect(first).toMatch(/NO：730216.*赠送：15.00.*\+215.00/s)
  expect(second).toMatch(/NO：\s*2026.*-5.00\s*余额：0/s)
  expect(connection.requestsTo(wallet_logs).map(({ fields }) => fields)).toEqual([
    { logType: '-1', page: '1', limit: '10' },
  ])
})
