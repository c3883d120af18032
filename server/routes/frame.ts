import { about_as, config_get, params_value, protocol, upload_file } from '../../src/types/endpoints'
import { Refusal, type Endpoints } from '../answer'
import { aboutRecord, privacyPolicy, serverConfig, userAgreement } from '../data/operator'

/** What the operator sets for the whole app, and uploads. */
export function frameRoutes({ get, post }: Endpoints) {
  get(config_get, () => serverConfig)
  get(about_as, () => aboutRecord)
  get(protocol, () => userAgreement)
  get(params_value, (asked) => (asked.text('type') === 'PRIVACY_AGREEMENT' ? privacyPolicy : ''))

  post(upload_file, (asked) => {
    const file = asked.file('file')
    if (!file) throw new Refusal('没有收到文件')
    const { uploads } = asked.world
    const src = `/pictures/uploads/${uploads.size + 1}-${Date.now()}`
    uploads.set(src, file)
    return { src }
  })
}
