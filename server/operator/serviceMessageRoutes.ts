import { message_template_id, message_templates } from '../../src/types/endpoints'
import type { Endpoints } from '../endpoints'
import { messageTemplates, templatesByCode } from './messageTemplates'

export function serviceMessageRoutes({ get }: Endpoints) {
  get(message_templates, () => messageTemplates)
  get(message_template_id, (request) => templatesByCode[request.text('templateId')] ?? '')
}
