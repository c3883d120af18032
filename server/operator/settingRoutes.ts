import { randomUUID } from 'node:crypto'
import { about_as, config_get, form_message, params_value, protocol, upload_file } from '../../src/types/endpoints'
import type { Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import { userAgreement } from './agreements'
import { aboutOperator, individualSettings, serverConfig } from './settings'

/** Endpoints for app-wide settings, messages to the operator and uploads. */
export function settingRoutes({ get, post }: Endpoints) {
  get(config_get, () => serverConfig)
  get(about_as, () => aboutOperator)
  get(protocol, () => userAgreement)
  get(params_value, (request) => individualSettings[request.text('type')] ?? '')

  post(form_message, (request) => {
    if (!request.text('brief')) throw new ApiError('请填写内容')
    return null
  })

  post(upload_file, (request) => {
    const file = request.file('file')
    if (!file) throw new ApiError('没有收到文件')
    // Uploads include identity documents, so their URLs must not be guessable.
    const src = `/pictures/uploads/${randomUUID()}`
    request.world.uploads.set(src, { file, ownerId: request.user?.id })
    return { src }
  })
}
