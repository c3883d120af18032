import { SubscribeBusinessType, type MessageTemplate } from '../../src/types/serviceMessages'

const { activityStart, afterSales, prescription, readyForPickup } = SubscribeBusinessType

export const messageTemplates: MessageTemplate[] = [
  { bsusinessType: activityStart, sendTemplateId: 'activity-starts' },
  { bsusinessType: afterSales, sendTemplateId: 'after-sales-progress' },
  // Progress of a delivery
  { bsusinessType: 3, sendTemplateId: 'order-sent' },
  { bsusinessType: 4, sendTemplateId: 'order-arrives' },
  // Not approved by WeChat yet, so without an id
  { bsusinessType: 5, sendTemplateId: '' },
  // Other subjects
  { bsusinessType: prescription, sendTemplateId: 'prescription-checked' },
  { bsusinessType: readyForPickup, sendTemplateId: 'ready-for-pickup' },
]

/** Template ids by code. The app also requests codes for which no template exists. */
export const templateIdsByCode: Record<string, string> = {
  SM_20230811164714: 'order-sent',
  SM_20230811164718: 'order-arrives',
  SM_20231215095538: 'appraisal-result',
  SM_20231218184058: 'price-offer',
}
