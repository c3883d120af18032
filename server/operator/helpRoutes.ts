import { feedback_save, help_center, help_detail, help_detail_v2 } from '../../src/types/endpoints'
import type { Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import { unlistedTexts, helpTexts } from './help'

export function helpRoutes({ get, post }: Endpoints) {
  get(help_center, () => helpTexts.map(({ id, name }) => ({ id, name })))
  get(help_detail, (request) => helpTexts.find(({ id }) => String(id) === request.text('id'))?.text ?? null)
  get(help_detail_v2, (request) => unlistedTexts.find(({ code }) => code === request.text('code')) ?? null)
  post(feedback_save, (request) => {
    if (!request.text('text')) throw new ApiError('请填写内容')
    return null
  })
}
