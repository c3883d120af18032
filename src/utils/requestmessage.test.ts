import { beforeEach, expect, test, vi } from 'vitest'
import { connect } from '../../tests/support/app'
import { phone } from '@/kit/phone/services'
import { getStorage, setStorage } from '@/kit/storage'
import { message_template_id, message_templates } from '@/types/endpoints'
import { DeliveryMode } from '@/types/shop'
import { distribution, jisda, recipel, refund, remind, selfRaising } from './requestmessage'

let connection: ReturnType<typeof connect>
const subscribeMessages = vi.spyOn(phone, 'subscribeMessages')
beforeEach(() => {
  connection = connect()
  subscribeMessages.mockReset().mockResolvedValue()
})

/** Creates stored templates from "type:id". Types 3 to 7 are for deliveries, for others see `SubscribeBusinessType`. */
const createTemplates = (...templates: string[]) =>
  templates
    .map((it) => it.split(':'))
    .map(([type, sendTemplateId]) => ({ bsusinessType: Number(type), sendTemplateId: sendTemplateId! }))

const { pickup, mail, sameCity } = DeliveryMode
const PROMPT_CLOSED = 2

test.each([
  [
    'a prescription for pickup: all templates for prescriptions and pickup',
    () => recipel(pickup),
    ['11:pickup', '9:checked', '9:refused'],
    ['checked', 'refused', 'pickup'],
  ],
  [
    'a delivered prescription: the two most important delivery templates',
    () => recipel(mail),
    ['4:second', '3:first', '7:last', '9:checked'],
    ['checked', 'first', 'second'],
  ],
  [
    'a delivered prescription: no templates without an id',
    () => recipel(sameCity),
    ['3:', '6:third', '7:last', '9:checked'],
    ['checked', 'third', 'last'],
  ],
  [
    'a delivered prescription: two delivery templates of the same type',
    () => recipel(mail),
    ['3:first', '3:also-first', '4:second', '9:checked'],
    ['checked', 'first', 'also-first'],
  ],
  ['a delivery without a prescription', jisda, ['5:fourth', '6:third', '9:checked'], ['third', 'fourth']],
])('asks for consent to the messages for %s', async (_, requestConsent, templates, expectedIds) => {
  setStorage('tmplIds', createTemplates(...templates))
  expect(await requestConsent()).toBe(PROMPT_CLOSED)
  expect(subscribeMessages.mock.calls).toEqual([[expectedIds]])
})

test('loads the message templates before asking for consent on a new device', async () => {
  await recipel(mail)
  expect(subscribeMessages.mock.calls).toEqual([[['prescription-checked', 'order-sent', 'order-arrives']]])
  expect(getStorage('tmplIds')).toHaveLength(7)
})

test('requests the template id for each message code, and asks for consent to those that exist', async () => {
  await distribution()
  expect(connection.requestsTo(message_template_id).map((it) => it.fields.templateId)).toEqual([
    'SM_20230811164714',
    'SM_20230811164718',
    'SM_20230811164734',
  ])
  expect(subscribeMessages.mock.calls).toEqual([[['order-sent', 'order-arrives']]])
})

const consentRequests = { distribution, selfRaising, jisda, remind, refund, recipel: () => recipel(mail) }
test.each(Object.entries(consentRequests))(
  "%s doesn't block the user's action when offline, without templates or when the consent prompt fails",
  async (_, requestConsent) => {
    connection.network.isDown = true
    await requestConsent()
    connection.network.isDown = false
    connection.network.responses = { [message_templates]: [], [message_template_id]: '' }
    await requestConsent()
    await connection.settled()
    expect(subscribeMessages).not.toHaveBeenCalled()

    connection.network.responses = { [message_template_id]: 'a' }
    const templatesForAllFunctions = createTemplates('1:a', '2:a', '3:a', '9:a', '11:a')
    setStorage('tmplIds', templatesForAllFunctions)
    subscribeMessages.mockRejectedValue(new Error('closed'))
    vi.spyOn(console, 'warn').mockImplementationOnce(() => {})
    await requestConsent()
    expect(subscribeMessages).toHaveBeenCalledOnce()
  },
)
