import type { Certifications } from '../../src/types/account'
import {
  CertificationState,
  CertificationType,
  type CertificationApplication,
  type CertificationFields,
} from '../../src/types/certification'
import { authentication_info, authentication_save } from '../../src/types/endpoints'
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import type { Account } from '../users/accounts'
import { isRefusedPhone } from './onboardingSteps'

const { waiting, passed, refused } = CertificationState
const REVIEW_SECONDS = 3

/** By `CertificationType`: the field of `authenticationMsg` that is 1 if the user is certified. */
const badges: Record<number, keyof Certifications> = {
  [CertificationType.artist]: 'artistMsg',
  [CertificationType.publisher]: 'publisherMsg',
  [CertificationType.shop]: 'entityMsg',
}
const formFields = [
  'contactName',
  'phone',
  'mail',
  'brokerPhone',
  'address',
  'publicationLicenceUrl',
  'businessLicenseUrl',
  'identityCardUrl',
] as const satisfies (keyof CertificationFields)[]

/** Application of a sample user who is certified without having applied. */
const sampleApplication = ({ id, nickName, mobile }: Account): CertificationApplication => ({
  id,
  contactName: nickName,
  phone: mobile,
  mail: `${id}@example.com`,
  brokerPhone: '02100000288',
  address: '上海市静安区示例北路 15 号',
  identityCardUrl: '/pictures/static/paper/id_front.png',
  publicationLicenceUrl: '/pictures/static/paper/license.png',
  state: passed,
})

/** Reads which role the user applies for. `key` is the application's key in `world.certifications`. */
function readRole(request: ApiRequest<{ type: unknown }>) {
  const account = request.requireUser()
  const type = request.number('type')
  const badge = badges[type]
  if (!badge) throw new ApiError('该认证类型不存在')
  return { account, badge, key: `${account.id}/${type}` }
}

export function certificationRoutes({ get, post }: Endpoints) {
  get(authentication_info, (request) => {
    const { account, badge, key } = readRole(request)
    const isCertified = account.authenticationMsg?.[badge] === 1
    return request.world.certifications.get(key) ?? (isCertified ? sampleApplication(account) : null)
  })
  post(authentication_save, (request) => {
    const { account, badge, key } = readRole(request)
    const { certifications, scheduler } = request.world
    const state = Number(certifications.get(key)?.state)
    if (state === waiting || state === passed) throw new ApiError('认证已提交，请勿重复申请')
    const filledFields = formFields.filter((name) => request.text(name))
    const submittedFields = Object.fromEntries(filledFields.map((name) => [name, request.text(name)]))
    const application: CertificationApplication = { ...submittedFields, id: account.id * 10 + request.number('type') }
    certifications.set(key, { ...application, state: waiting })
    scheduler.later(REVIEW_SECONDS, () => {
      if (isRefusedPhone(application.phone)) {
        const remarks = '联系电话无法接通，请更换后重新提交'
        certifications.set(key, { ...application, state: refused, remarks })
        return
      }
      certifications.set(key, { ...application, state: passed })
      account.authenticationMsg = { ...account.authenticationMsg, [badge]: 1 }
    })
    return null
  })
}
