import { beforeEach, expect, test, vi } from 'vitest'
import { connect } from '../../tests/support/app'
import { phone } from '@/kit/phone/services'
import { getStorage, setStorage } from '@/kit/storage'
import { message_template_id, message_templates } from '@/types/endpoints'
import { distribution, jisda, recipel, refund, remind, selfRaising } from './requestmessage'

let connection: ReturnType<typeof connect>
const subscribeMessages = vi.spyOn(phone, 'subscribeMessages')
beforeEach(() => {
  connection = connect()
  subscribeMessages.mockReset().mockResolvedValue()
})

/** Creates stored templates from "type:id". */
const createTemplates = (...templates: string[]) =>
  templates
    .map((it) => it.split(':'))
    .map(([type, sendTemplateId]) => ({ bsusinessType: Number(type), sendTemplateId: sendTemplateId! }))

test.each([
  ['pickup', () => recipel(1), ['11:p', '9:a', '9:b'], ['a', 'b', 'p']],
  ['delivery, the two most important types', () => recipel(2), ['4:d', '3:c', '7:g', '9:a'], ['a', 'c', 'd']],
  ['delivery, skipping templates without an id', () => recipel(3), ['3:', '6:f', '7:g', '9:a'], ['a', 'f', 'g']],
  ['delivery, two templates of the same type', () => recipel(2), ['3:c', '3:d', '4:e', '9:a'], ['a', 'c', 'd']],
  ['timely delivery without a prescription', jisda, ['5:e', '6:f', '9:a'], ['f', 'e']],
])('asks for consent to the right message templates: %s', async (_, requestConsent, templates, expectedIds) => {
  setStorage('tmplIds', createTemplates(...templates))
  expect(await requestConsent()).toBe(2)
  expect(subscribeMessages.mock.calls).toEqual([[expectedIds]])
})

test('loads the message templates before asking for consent on a new device', async () => {
  await recipel(2)
  expect(subscribeMessages.mock.calls).toEqual([[['prescription-checked', 'order-sent', 'order-arrives']]])
  expect(getStorage('tmplIds')).toHaveLength(7)
})

test('looks up message templates by code, one after the other, and skips unknown ones', async () => {
  await distribution()
  expect(connection.requestsTo(message_template_id).map((it) => it.fields.templateId)).toEqual([
    'SM_20230811164714',
    'SM_20230811164718',
    'SM_20230811164734',
  ])
  expect(subscribeMessages.mock.calls).toEqual([[['order-sent', 'order-arrives']]])
})

const consentRequests = { distribution, selfRaising, jisda, remind, refund, recipel: () => recipel(2) }
test.each(Object.entries(consentRequests))(
  "%s doesn't block the action when offline, without templates or when the consent request fails",
  async (_, requestConsent) => {
    connection.network.isDown = true
    await requestConsent()
    connection.network.isDown = false
    connection.network.responses = { [message_templates]: [], [message_template_id]: '' }
    await requestConsent()
    await connection.settled()
    expect(subscribeMessages).not.toHaveBeenCalled()

    connection.network.responses = { [message_template_id]: 'a' }
    setStorage('tmplIds', createTemplates('1:a', '2:a', '3:a', '9:a', '11:a'))
    subscribeMessages.mockRejectedValue(new Error('closed'))
    vi.spyOn(console, 'warn').mockImplementationOnce(() => {})
    await requestConsent()
    expect(subscribeMessages).toHaveBeenCalledOnce()
  },
)
