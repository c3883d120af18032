import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../../tests/support/app'
import { closeLayer } from '@/kit/layers'
import { NETWORK_ERROR, toast } from '@/kit/toasts'
import { phone } from '@/kit/phone/services'
import { recognise_bank_card, recognise_id_card, settlement_account, settlement_save } from '@/types/endpoints'
import { CardBindState, RealNameState, type SettlementAccount } from '@/types/withdrawal'

beforeEach(() => {
  vi.spyOn(phone, 'choosePictures').mockImplementation(async () => [new File(['x'], 'id.png', { type: 'image/png' })])
})
afterEach(() => void vi.restoreAllMocks())

const recognisedIdCard = (name: string, number: string) => ({
  words_result: { 姓名: { words: name }, 公民身份号码: { words: number } },
})

test('replacing an ID photo clears the fields recognised in the old one, and ignores late responses for replaced photos', async () => {
  const connection = connect()
  signInUser()
  const { app, press, tap } = await openAppWith(connection, 'promote/withdrawal/bindCard/bindCard')
  const fields = () => app.findAll('input').map(({ element }) => element.value)
  const { responses } = connection.network

  responses[recognise_id_card] = recognisedIdCard('林一', '110')
  await press('身份证人像面')
  expect(fields()).toEqual(['林一', '110', ''])

  // The user corrects the name and chooses another photo, whose recognition takes long.
  await app.find('input').setValue('林一一')
  let respondLate: (data: object) => void = () => {}
  responses[recognise_id_card] = new Promise((resolve) => (respondLate = resolve))
  await tap('身份证人像面')
  await vi.waitFor(() => expect(fields()).toEqual(['林一一', '', '']))

  // Meanwhile, the user chooses a third photo.
  responses[recognise_id_card] = recognisedIdCard('', '220')
  await tap('身份证人像面')
  await vi.waitFor(() => expect(fields()).toEqual(['林一一', '220', '']))
  respondLate(recognisedIdCard('周三', '330'))
  await connection.settled()
  expect(fields()).toEqual(['林一一', '220', ''])
})

const card = { bankCode: '03080000', cardNo: '6225 0000', bankUrl: '/card.png', legalMp: '138', provCode: '0033' }
const holder = { cardName: '林森', legalCertName: '林森', legalCertId: '310', legalCertIdExpires: '2039-05-20' }
const fileJson = '{"legalPersonidPositivePic":"/front.png","egalPersonidOppositePic":"/back.png"}'
/** Opens the form for a settlement account whose card was rejected, at the step for the card. */
async function openRejectedCard() {
  const connection = connect()
  signInUser()
  const channelList = [{ state: RealNameState.confirmed, settlementState: CardBindState.failed, errMsg: '户名不符' }]
  connection.network.responses[settlement_account] = { ...card, ...holder, fileJson, channelList }
  const page = await openAppWith(connection, 'promote/withdrawal/index/index')
  expect(page.readText()).toContain('户名不符')
  await page.press(/招商银行/)
  await page.press('下一步')
  return { ...connection, ...page }
}

test('shows why a card was rejected, and resubmits all data of the account if the user changes nothing', async () => {
  const { press, requestsTo } = await openRejectedCard()
  await press('确定绑卡')
  expect(requestsTo(settlement_save)[0]?.fields).toEqual({
    ...card,
    ...holder,
    fileJson,
    cardNo: '62250000',
    // A personal account, without a business licence.
    bankAcctType: 2,
    haveLicenseNo: 2,
    isOpen: 0,
  })
})

test.each([
  ['reports success if the account is in review again', RealNameState.inReview, '添加成功'],
  ["reports a network error if the account's state is unchanged", RealNameState.confirmed, NETWORK_ERROR],
])('after a dropped response, %s', async (_, state, message) => {
  const { network, press } = await openRejectedCard()
  const account = network.responses[settlement_account] as SettlementAccount
  network.responses[settlement_save] = new Response('', { status: 504 })
  network.responses[settlement_account] = { ...account, channelList: [{ ...account.channelList![0], state }] }
  await press('确定绑卡')
  expect(toast.value?.message).toBe(message)
})

test('replacing the card photo clears the card number, even if it was typed', async () => {
  const { app, press, network } = await openRejectedCard()
  const [cardNumberInput] = app.findAll<HTMLInputElement>('.page:not(.covered) input')
  await cardNumberInput!.setValue('6225 9999')
  network.responses[recognise_bank_card] = {}
  await press('储蓄银行卡正面照')
  expect(cardNumberInput!.element.value).toBe('')
})

test("the back button and the device's back key return from the card to the ID step without losing input", async () => {
  const { app, press, readText, rendered } = await openRejectedCard()
  const cardNumberInput = () => app.findAll<HTMLInputElement>('.page:not(.covered) input')[0]!
  await cardNumberInput().setValue('6225 9999')
  const pressBackKey = closeLayer
  for (const goBack of [pressBackKey, () => press('返回')]) {
    await goBack()
    await rendered()
    expect(readText()).toContain('身份证信息')
    await press('下一步')
    expect(cardNumberInput().element.value).toBe('6225 9999')
  }
})
