/**
 * Asks the user for consent to service messages when certain actions are taken. This never blocks the action: all
 * functions resolve, whatever the user, the server or the platform does.
 */
import { call } from '@/kit/http'
import { phone } from '@/kit/phone/services'
import { getStorage, setStorage } from '@/kit/storage'
import { message_template_id, message_templates } from '@/types/endpoints'
import { SubscribeBusinessType, type MessageTemplate } from '@/types/serviceMessages'
import { DeliveryMode } from '@/types/shop'

/** Message types for deliveries, most important first. The platform accepts three templates per prompt. */
const DELIVERY_TYPES = [3, 4, 6, 5, 7]
const MAX_DELIVERY_TYPES = 2

async function fetchTemplates(): Promise<MessageTemplate[] | undefined> {
  const outcome = await call('GET', message_templates)
  if (!outcome.ok) return undefined
  setStorage('tmplIds', outcome.data ?? [])
  return outcome.data ?? []
}
const getTemplates = async () => getStorage('tmplIds') || fetchTemplates()

/** Opens the platform's consent prompt for these templates. */
export async function getSmTmplIds(templateIds: string[]): Promise<void> {
  if (!templateIds.length) return
  try {
    await phone.subscribeMessages(templateIds)
  } catch (error) {
    console.warn('Nobody was asked for consent to messages.', error)
  }
}

/** Resolves to 1 if there are no templates, and to 2 once the prompt is closed. */
export async function requestSubscribeByTypes(
  templates: MessageTemplate[] | undefined,
  types: number[],
): Promise<1 | 2> {
  if (!templates?.length) return 1
  const requestedTemplates = types.flatMap((type) => templates.filter((it) => it.bsusinessType === type))
  await getSmTmplIds([...new Set(requestedTemplates.map((it) => it.sendTemplateId))])
  return 2
}

/** Asks for consent with the stored templates, and refreshes them for the next time. */
export async function getsendTemplateId(types: number[]): Promise<1 | 2> {
  const templates = getTemplates()
  void fetchTemplates()
  return requestSubscribeByTypes(await templates, types)
}

async function findDeliveryTypes(): Promise<number[]> {
  const templates = (await getTemplates()) ?? []
  const usableTemplates = DELIVERY_TYPES.flatMap((type) =>
    templates.filter((it) => it.bsusinessType === type && it.sendTemplateId),
  )
  return usableTemplates.slice(0, MAX_DELIVERY_TYPES).map((it) => it.bsusinessType)
}

/** Asks for consent before payment of a prescription order. */
export async function recipel(deliveryMode: number): Promise<1 | 2> {
  const { prescription, readyForPickup } = SubscribeBusinessType
  return getsendTemplateId([
    prescription,
    ...(deliveryMode === DeliveryMode.pickup ? [readyForPickup] : await findDeliveryTypes()),
  ])
}
/** Asks for consent before payment of a pickup order. */
export const selfRaising = () => getsendTemplateId([SubscribeBusinessType.readyForPickup])
/** Asks for consent before payment of an order with timely delivery. */
export const jisda = async () => getsendTemplateId(await findDeliveryTypes())
/** Asks for consent after an activity reminder is set. */
export const remind = () => getsendTemplateId([SubscribeBusinessType.activityStart])
/** Asks for consent before an after-sales request is saved. */
export const refund = () => getsendTemplateId([SubscribeBusinessType.afterSales])

/** Returns the platform's template id for a code of the server; empty if the code is unknown. */
export async function getSmTemplateId(code: string): Promise<string> {
  const outcome = await call('GET', message_template_id, { templateId: code })
  return outcome.ok ? (outcome.data ?? '') : ''
}

async function requestConsentByCodes(codes: string[]) {
  const templateIds: string[] = []
  for (const code of codes) templateIds.push(await getSmTemplateId(code))
  return getSmTmplIds(templateIds.filter(Boolean))
}
/** Asks for consent before payment of an order that is delivered. */
export const distribution = () => requestConsentByCodes(['SM_20230811164714', 'SM_20230811164718', 'SM_20230811164734'])
export const appraisalResults = () => requestConsentByCodes(['SM_20231215095538'])
export const bargainNotice = () => requestConsentByCodes(['SM_20231218184058', 'SM_20231218184615'])
