/**
 * Before some actions the app asks whether it may send service messages about them. The question never stops the action:
 * everything here settles, whatever the user, the server or the platform answers.
 */
import { call } from '@/kit/http'
import { phone } from '@/kit/phone/services'
import { getStorage, setStorage } from '@/kit/storage'
import { message_template_id, message_templates } from '@/types/endpoints'
import { SubscribeBusinessType, type MessageTemplate } from '@/types/serviceMessages'

const PICKUP = 1
/** What is worth asking for when an order is delivered, the most important first; the platform asks three at a time. */
const DELIVERY_TYPES = [3, 4, 6, 5, 7]
const MOST_DELIVERY_TYPES = 2

async function fetchTemplates(): Promise<MessageTemplate[] | undefined> {
  const answer = await call('GET', message_templates)
  if (!answer.ok) return undefined
  setStorage('tmplIds', answer.data ?? [])
  return answer.data ?? []
}
const knownTemplates = async () => getStorage('tmplIds') || fetchTemplates()

/** Opens the platform's question for these templates. */
export async function getSmTmplIds(templateIds: string[]): Promise<void> {
  if (!templateIds.length) return
  try {
    await phone.subscribeMessages(templateIds)
  } catch (error) {
    console.warn('Nobody was asked for consent to messages.', error)
  }
}

/** 1 when there were no templates to ask for, 2 when the question is closed. */
export async function requestSubscribeByTypes(
  templates: MessageTemplate[] | undefined,
  types: number[],
): Promise<1 | 2> {
  if (!templates?.length) return 1
  const asked = types.flatMap((type) => templates.filter((it) => it.bsusinessType === type))
  await getSmTmplIds([...new Set(asked.map((it) => it.sendTemplateId))])
  return 2
}

/** Asks for these business types with the templates at hand, and has newer ones fetched for the next time. */
export async function getsendTemplateId(types: number[]): Promise<1 | 2> {
  const templates = knownTemplates()
  void fetchTemplates()
  return requestSubscribeByTypes(await templates, types)
}

async function deliveryTypes(): Promise<number[]> {
  const templates = (await knownTemplates()) ?? []
  const usable = DELIVERY_TYPES.flatMap((type) =>
    templates.filter((it) => it.bsusinessType === type && it.sendTemplateId),
  )
  return usable.slice(0, MOST_DELIVERY_TYPES).map((it) => it.bsusinessType)
}

/** Before a prescription order is paid. */
export async function recipel(deliveryMode: number): Promise<1 | 2> {
  const { prescription, readyForPickup } = SubscribeBusinessType
  return getsendTemplateId([prescription, ...(deliveryMode === PICKUP ? [readyForPickup] : await deliveryTypes())])
}
/** Before an order is paid that the buyer picks up. */
export const selfRaising = () => getsendTemplateId([SubscribeBusinessType.readyForPickup])
/** Before an order with timely delivery is paid. */
export const jisda = async () => getsendTemplateId(await deliveryTypes())
/** After an activity reminder was set. */
export const remind = () => getsendTemplateId([SubscribeBusinessType.activityStart])
/** Before an after-sales request is saved. */
export const refund = () => getsendTemplateId([SubscribeBusinessType.afterSales])

/** The platform's id of the template that the server knows under this code; empty when it knows none. */
export async function getSmTemplateId(code: string): Promise<string> {
  const answer = await call('GET', message_template_id, { templateId: code })
  return answer.ok ? (answer.data ?? '') : ''
}

async function askByCodes(codes: string[]) {
  const templateIds: string[] = []
  for (const code of codes) templateIds.push(await getSmTemplateId(code))
  return getSmTmplIds(templateIds.filter(Boolean))
}
/** Before an order is paid that is delivered. */
export const distribution = () => askByCodes(['SM_20230811164714', 'SM_20230811164718', 'SM_20230811164734'])
export const appraisalResults = () => askByCodes(['SM_20231215095538'])
export const bargainNotice = () => askByCodes(['SM_20231218184058', 'SM_20231218184615'])
