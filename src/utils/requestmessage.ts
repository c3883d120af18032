/**
 * Asks users for permission to send them service messages through WeChat. This never blocks the user's action: all
 * functions resolve, whatever the user, the server or WeChat does. The app itself uses only `remind` and `refund`.
 */
import { call } from '@/kit/http'
import { phone } from '@/kit/phone/services'
import { getStorage, setStorage } from '@/kit/storage'
import { message_template_id, message_templates } from '@/types/endpoints'
import { SubscribeBusinessType, type MessageTemplate } from '@/types/serviceMessages'
import { DeliveryMode } from '@/types/shop'

/** Values of `bsusinessType` for messages about deliveries, the most important first. */
const DELIVERY_TYPES = [3, 4, 6, 5, 7]
/** WeChat accepts three templates per prompt, and one of them may be needed for a prescription. */
const MAX_DELIVERY_TEMPLATES = 2

async function fetchTemplates(): Promise<MessageTemplate[] | undefined> {
  const outcome = await call('GET', message_templates)
  if (!outcome.ok) return undefined
  setStorage('tmplIds', outcome.data ?? [])
  return outcome.data ?? []
}
const getTemplates = async () => getStorage('tmplIds') || fetchTemplates()

/** Opens WeChat's consent prompt for these templates. */
export async function getSmTmplIds(templateIds: string[]): Promise<void> {
  if (!templateIds.length) return
  try {
    await phone.subscribeMessages(templateIds)
  } catch (error) {
    console.warn('The consent prompt for service messages failed.', error)
  }
}

/**
 * Asks for consent to the templates that have one of these types. Resolves to 1 if `templates` is empty, otherwise to
 * 2, whatever the user answers.
 */
export async function requestSubscribeByTypes(
  templates: MessageTemplate[] | undefined,
  types: number[],
): Promise<1 | 2> {
  if (!templates?.length) return 1
  const requestedTemplates = types.flatMap((type) => templates.filter((it) => it.bsusinessType === type))
  await getSmTmplIds([...new Set(requestedTemplates.map((it) => it.sendTemplateId))])
  return 2
}

/** Asks for consent to messages of these types. Uses the stored templates, and updates them for the next time. */
export async function getsendTemplateId(types: number[]): Promise<1 | 2> {
  const templates = getTemplates()
  void fetchTemplates()
  return requestSubscribeByTypes(await templates, types)
}

/**
 * Returns the types of the most important delivery templates. A type with two templates may appear twice, which doesn't
 * matter: the prompt contains each template once.
 */
async function findDeliveryTypes(): Promise<number[]> {
  const templates = (await getTemplates()) ?? []
  const usableTemplates = DELIVERY_TYPES.flatMap((type) =>
    templates.filter((it) => it.bsusinessType === type && it.sendTemplateId),
  )
  return usableTemplates.slice(0, MAX_DELIVERY_TEMPLATES).map((it) => it.bsusinessType)
}

/** Asks for consent before the payment of a prescription order. */
export async function recipel(deliveryMode: number): Promise<1 | 2> {
  const { prescription, readyForPickup } = SubscribeBusinessType
  return getsendTemplateId([
    prescription,
    ...(deliveryMode === DeliveryMode.pickup ? [readyForPickup] : await findDeliveryTypes()),
  ])
}
/** Asks for consent before the payment of a pickup order. */
export const selfRaising = () => getsendTemplateId([SubscribeBusinessType.readyForPickup])
/** Asks for consent before the payment of an order with immediate delivery. */
export const jisda = async () => getsendTemplateId(await findDeliveryTypes())
/** Asks for consent to the message that an activity starts. */
export const remind = () => getsendTemplateId([SubscribeBusinessType.activityStart])
/** Asks for consent to messages about an after-sales request. */
export const refund = () => getsendTemplateId([SubscribeBusinessType.afterSales])

/** Returns WeChat's id of the template that has this code on the server; empty if there is none. */
export async function getSmTemplateId(code: string): Promise<string> {
  const outcome = await call('GET', message_template_id, { templateId: code })
  return outcome.ok ? (outcome.data ?? '') : ''
}

async function requestConsentByCodes(codes: string[]) {
  const templateIds: string[] = []
  for (const code of codes) templateIds.push(await getSmTemplateId(code))
  return getSmTmplIds(templateIds.filter(Boolean))
}
/** Asks for consent before the payment of an order that is sent by mail. */
export const distribution = () => requestConsentByCodes(['SM_20230811164714', 'SM_20230811164718', 'SM_20230811164734'])
export const appraisalResults = () => requestConsentByCodes(['SM_20231215095538'])
export const bargainNotice = () => requestConsentByCodes(['SM_20231218184058', 'SM_20231218184615'])
