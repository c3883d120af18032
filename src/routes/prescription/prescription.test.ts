import { expect, test, vi } from 'vitest'
import { connect, openApp, openAppWith, signInUser } from '../../../tests/support/app'
import { returnToApp } from '../../../tests/support/time'
import type { DrugUserFields } from './parts/passedData'
import { callServer } from '../../../tests/support/server'
import { dialogs } from '@/kit/dialogs'
import { closeLayer } from '@/kit/layers'
import { activePage, goBack, openPage } from '@/kit/pages'
import { phone } from '@/kit/phone/services'
import type { ChatMessage } from '@/kit/phone/shell'
import { SIGN_IN_ROUTE } from '@/kit/signIn'
import { consultation_report, drug_user_list, drug_user_save, order_detail, order_list } from '@/types/endpoints'
import { OrderState } from '@/types/order'
import { ConsultationStep, MessageKind, type QuestionnaireReport } from '@/types/pharmacy'
import { diseasesFor } from './Consultation/parts/diseases'
import { consultationResultText } from './inquiry/parts/outcome'

const PATIENT = { name: '沈小满', tel: '13900001234', idCard: '11010519491231002X', birthday: '1949-12-31' }

async function findOrderId(state: number) {
  const orders = await callServer('GET', order_list, { limit: 100 })
  return orders.find((it) => it.state === state)!.id
}

test.each<[keyof typeof OrderState, string]>([
  ['prescriptionFailed', '因过敏，开方失败，请重新开方'],
  ['prescriptionInReview', '您的订单开方成功！'],
  ['toShip', '您的订单开方成功！'],
  ['inConsultation', '医生在线问诊结束，处方稍后就会开出来，请关注您的订单！'],
  ['toPrescribe', '医生在线问诊结束，处方稍后就会开出来，请关注您的订单！'],
  ['cancelled', '医生在线问诊结束，请关注您的订单！'],
])('when the doctor ends the chat and the order is in state "%s", the user reads "%s"', (state, text) => {
  const order = { state: OrderState[state], orderDrugUser: { reasons: '过敏' } }
  expect(consultationResultText(order)).toBe(text)
})

test('a disease from the hospital keeps its id if a drug label names it too', () => {
  const diseases = diseasesFor(1, [{ id: 7, name: '耳鸣' }], [{ label: '中耳炎,耳鸣' }])
  expect(diseases).toEqual([
    { id: '', name: '中耳炎' },
    { id: 7, name: '耳鸣' },
  ])
})

test("adding a second patient after a dropped response doesn't overwrite the first one", async () => {
  const connection = connect()
  signInUser()
  async function add(name: string, { dropsResponse = false } = {}) {
    const page = await openAppWith(connection, 'prescription/drugUsers/index')
    for (const [hint, text] of [
      ['请输入真实姓名', name],
      ['请输入手机号码', PATIENT.tel],
      ['请输入身份证号码', PATIENT.idCard],
    ]) {
      const field = page.app.find(`.page:not(.covered) [placeholder=${hint}]`)
      await field.setValue(text)
      await field.trigger('change')
    }
    connection.network.droppedPath = dropsResponse ? 'all' : undefined
    await page.press('保存并使用')
    connection.network.droppedPath = undefined
    page.app.unmount()
  }
  await add('沈小满', { dropsResponse: true })
  await add('沈大满')
  const patients = await callServer('GET', drug_user_list, { page: 1, limit: 10 })
  expect(patients.map(({ name }) => name)).toEqual(['沈小满', '沈大满'])
})

/** Answers the questionnaire. The server receives the answers, but its response is dropped. */
async function answerQuestions(
  { network }: ReturnType<typeof connect>,
  { app, press }: Awaited<ReturnType<typeof openAppWith>>,
) {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  // The last two belong to the same question: after 是, a dialog asks for the allergy.
  for (const button of ['是，我确定', '是，我确定', '是', '确认']) {
    if (button === '确认') await app.find('[placeholder=请输入过敏源]').setValue('青霉素')
    await press(button)
    await vi.advanceTimersByTimeAsync(1000)
  }
  vi.useRealTimers()
  network.droppedPath = 'all'
  await press('没有')
  network.droppedPath = undefined
}
const readReports = ({ requestsTo }: ReturnType<typeof connect>) =>
  requestsTo(consultation_report).map(({ fields }) => JSON.parse(fields.from!) as QuestionnaireReport)

test('after a dropped response, resubmitting the questionnaire opens the chat without asking the questions again', async () => {
  const connection = connect()
  signInUser()
  await callServer('POST', drug_user_save, { ...PATIENT, isDefault: 1 })
  const orderId = await findOrderId(OrderState.toPrescribe)
  connection.network.responses[drug_user_list] = new Response('', { status: 503 })
  const page = await openAppWith(connection, 'prescription/Consultation/index', { orderId })
  expect(page.readText(), 'the list of patients has not loaded yet').not.toContain('新建用药人')
  delete connection.network.responses[drug_user_list]
  await page.press('重试')
  await page.press('耳鸣')
  await page.press('提交')
  expect(page.readText()).toContain('沈小满，女')
  await answerQuestions(connection, page)
  expect(activePage.value!.route).toBe('prescription/dialogue/index')
  await page.press('重新提交')
  expect(activePage.value!.route).toBe('prescription/inquiry/index')
  expect(activePage.value!.query).toEqual({ orderId: String(orderId) })
  expect(
    [closeLayer(), dialogs.map(({ content }) => content)],
    'the back button must not close the chat without confirmation',
  ).toEqual([true, ['确认返回？']])
  dialogs[0]!.answer(false)

  /** Three introductory messages, and four questions with their replies. */
  const MESSAGE_COUNT = 11
  const completeReport = [ConsultationStep.questionsAnswered, MESSAGE_COUNT, '青霉素']
  expect(readReports(connection).map(({ state, chats, allergy }) => [state, chats.length, allergy])).toEqual([
    completeReport,
    completeReport,
  ])
  expect((await callServer('GET', order_detail, { id: orderId })).state).toBe(OrderState.inConsultation)
})

test.each([
  ['before', ConsultationStep.questionsAbandoned],
  ['after', ConsultationStep.questionsAnswered],
])('leaving the questionnaire %s the last answer sends a single report, with state %s', async (moment, state) => {
  const connection = connect()
  signInUser()
  await callServer('POST', drug_user_save, { ...PATIENT, isDefault: 1 })
  const page = await openAppWith(connection, 'prescription/Consultation/index', {
    orderId: await findOrderId(OrderState.toPrescribe),
  })
  await page.press('耳鸣')
  await page.press('提交')
  if (moment === 'after') await answerQuestions(connection, page)
  closeLayer()
  dialogs[0]!.answer(true)
  await page.rendered()
  expect(activePage.value!.route).toBe('prescription/Consultation/index')
  expect(readReports(connection).map((report) => report.state)).toEqual([state])
})

test('the chat keeps text that the user types while a message is being sent', async () => {
  let finishSending!: (message: ChatMessage) => void
  vi.spyOn(phone, 'createMessagingClient').mockReturnValueOnce({
    logout: async () => {},
    login: async () => ({ repeatLogin: false }),
    onReady: () => {},
    onMessages: () => {},
    messages: async () => [],
    markRead: async () => {},
    send: () => new Promise((resolve) => (finishSending = resolve)),
  })
  const { app, rendered } = await openApp('pages/about/about')
  signInUser()
  openPage('prescription/inquiry/index', { orderId: 1 }, { row: { access: {}, doctor: {}, transcript: [] } })
  await rendered()
  const field = app.find<HTMLInputElement>('[aria-label="想对医生说的话"]')
  await field.setValue('头疼')
  await app.find('form.write').trigger('submit')
  await field.setValue('头疼，还发烧')
  finishSending({ id: '1', type: MessageKind.text, flow: 'out', payload: { text: '头疼' } })
  await rendered()
  expect([field.element.value, app.text()]).toEqual(['头疼，还发烧', expect.stringContaining('头疼')])
})

test('the back button closes the consultation form only after confirmation', async () => {
  const connection = connect()
  signInUser()
  await openAppWith(connection, 'prescription/Consultation/index', {
    orderId: await findOrderId(OrderState.toPrescribe),
  })
  for (const isConfirmed of [false, true]) {
    expect(closeLayer()).toBe(true)
    expect(dialogs.map(({ content }) => content)).toEqual(['确认返回？'])
    dialogs[0]!.answer(isConfirmed)
    await connection.settled()
    expect(activePage.value!.route === 'prescription/Consultation/index').toBe(!isConfirmed)
  }
})

test('a visitor who has closed the sign-in page can leave the consultation form without seeing it again', async () => {
  const page = await openApp('pages/about/about')
  openPage('prescription/Consultation/index', { orderId: 1 })
  await page.rendered()
  expect(activePage.value!.route).toBe(SIGN_IN_ROUTE)
  goBack()
  await page.rendered()
  closeLayer()
  dialogs[0]!.answer(true)
  await page.rendered()
  expect(activePage.value!.route).toBe('pages/about/about')
})

test('keeps the patient selected by the user when the app returns to the foreground', async () => {
  const connection = connect()
  signInUser()
  await callServer('POST', drug_user_save, { ...PATIENT, isDefault: 1 })
  await callServer('POST', drug_user_save, { ...PATIENT, name: '沈大满', isDefault: 0 })
  const page = await openAppWith(connection, 'prescription/Consultation/index', {
    orderId: await findOrderId(OrderState.toPrescribe),
  })
  const patients = await callServer('GET', drug_user_list, { page: 1, limit: 10 })
  // Selects the second patient, as the list of patients does.
  Object.assign(activePage.value!.exposed as unknown as DrugUserFields, { drugUsers: patients[1], choice: true })
  await returnToApp(connection)
  await page.rendered()
  expect(page.readText()).toContain(patients[1]!.name)
  expect(page.readText()).not.toContain(patients[0]!.name)
})
