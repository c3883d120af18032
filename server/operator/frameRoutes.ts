import { randomUUID } from 'node:crypto'
import { about_as, config_get, form_message, params_value, protocol, upload_file } from '../../src/types/endpoints'
import type { Endpoints } from '../answer'
import { Refusal } from '../refusal'
import { userAgreement } from './agreements'
import { aboutRecord, params, serverConfig } from './settings'

/** Endpoints for app-wide settings, messages to the operator and uploads. */
export function frameRoutes({ get, post }: Endpoints) {
  get(config_get, () => serverConfig)
  get(about_as, () => aboutRecord)
  get(protocol, () => userAgreement)
  get(params_value, (asked) => params[asked.text('type')] ?? '')

  post(form_message, (asked) => {
    if (!asked.text('brief')) throw new Refusal('请填写内容')
    return null
  })

  post(upload_file, (asked) => {
    const file = asked.file('file')
    if (!file) throw new Refusal('没有收到文件')
    // Uploads include identity documents, so their addresses must not be guessable.
    const src = `/pictures/uploads/${randomUUID()}`
    asked.world.uploads.set(src, { file, owner: asked.user?.id })
    return { src }
  })
}
