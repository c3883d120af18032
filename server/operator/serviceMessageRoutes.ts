import { message_template_id, message_templates } from '../../src/types/endpoints'
import type { Endpoints } from '../endpoints'
import { messageTemplates, templateIdsByCode } from './messageTemplates'

export function serviceMessageRoutes({ get }: Endpoints) {
  get(message_templates, () => messageTemplates)
  // Despite its name, `templateId` contains the template's code.
  get(message_template_id, (request) => templateIdsByCode[request.text('templateId')] ?? '')
}
