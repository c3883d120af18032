import { expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { notice } from '@/kit/notices'
import { setStorage } from '@/kit/storage'
import { purchase_buy } from '@/types/endpoints'
import { connect, show, signedIn } from '../../../../tests/support/app'
import { answerOf } from '../../../../tests/support/server'

const CREATE = '/api/order/saveForVk'
const SLEEVES = 53

/** The checkout of one kind of goods, by a buyer who has accepted the rules of trade. */
async function openCheckout(mobile = '13800000001') {
  const line = connect()
  signedIn(mobile)
  setStorage('isAgreeXz', true)
  const ids = await answerOf('POST', purchase_buy, { productId: SLEEVES, quantity: 2 })
  return { ids: String(ids), ...line, ...(await show(line, 'product/subOrder/subOrder', { ids, orderType: 1 })) }
}

test('an order names its lines and balances, never a total; a second tap sends nothing', async () => {
  const { ids, press, sentTo } = await openCheckout()
  await press('提交订单')
  expect(sentTo(CREATE)).toHaveLength(0)
  dialogs[0]!.answer(true)
  await press('提交订单')
  const [created, ...more] = sentTo(CREATE)
  expect(more).toEqual([])
  expect(created!.fields).toMatchObject({ ids, mode: '2', orderType: '1', version: '2', merchantId: '1', balancePayMoney: '89.80' })
  expect(Object.keys(created!.fields)).not.toEqual(expect.arrayContaining(['money', 'payMoney']))
})

test.each([
  ['', '', '请填写提货人和提货电话'],
  ['唱片爱好者', '1380000', '请填写正确的手机号码！'],
  ['唱片🎵', '13800000001', '请输入正确提货人姓名'],
])('pickup by "%s" with "%s" is refused: %s', async (name, phone, message) => {
  const { press, app, sentTo } = await openCheckout('13911113333')
  await press('自提')
  await app.find('[placeholder="请填写姓名"]').setValue(name)
  await app.find('[placeholder="请填写提货电话"]').setValue(phone)
  await press('提交订单')
  expect([notice.value?.message, sentTo(CREATE).length]).toEqual([message, 0])
})

test('somebody without an address is asked for one', async () => {
  const { press, sentTo } = await openCheckout('13911113333')
  await press('提交订单')
  expect([notice.value?.message, sentTo(CREATE).length]).toEqual(['请选择收货地址', 0])
})
