import type { Id } from '@/types/account'
import { type DistributorApplication, ApplicationField, type OwnProfile } from '@/types/distribution'
import { isIdCard, isMobile } from '@/utils/texts'

export interface ApplicationForm {
  /** The applicant's name. */
  title: string
  phone: string
  /** Number of the ID card. */
  cardNo: string
  /** The referrer's phone number, or their id if the user already has a referrer. */
  distriUserPhone: string
  birthday: string
  /** 1: male, 2: female. */
  gender: number
}

export const requiredFieldCodes = (distributionNeedParam: Id = '') =>
  Object.values(ApplicationField).filter((code) => String(distributionNeedParam).includes(String(code)))

/** Returns the id of the user's referrer, if any. Users can't change their referrer. */
export const referrerIdOf = ({ pid }: Pick<OwnProfile, 'pid'> = {}) => (Number(pid ?? 0) === 0 ? undefined : pid)

export const formFromProfile = (profile: OwnProfile = {}): ApplicationForm => ({
  title: profile.nickName ?? '',
  phone: profile.mobile ?? '',
  cardNo: profile.cardNo ?? '',
  distriUserPhone: String(referrerIdOf(profile) ?? ''),
  birthday: profile.birthday ?? '',
  gender: Number(profile.gender) === 2 ? 2 : 1,
})

/** Returns the error message for the first invalid field, if any. */
export function findProblem(
  { title, phone, cardNo, distriUserPhone, birthday }: ApplicationForm,
  requiredFields: number[],
  { hasReferrer, isAgreementAccepted }: { hasReferrer: boolean; isAgreementAccepted: boolean },
): string | undefined {
  const isRequired = (fieldCode: number) => requiredFields.includes(fieldCode)
  if (isRequired(ApplicationField.name) && !title) return '请填写申请人姓名'
  if (isRequired(ApplicationField.phone)) {
    if (!phone) return '请填写手机号'
    if (!isMobile(phone)) return '请填写正确的手机号码！'
  }
  if (isRequired(ApplicationField.idNumber)) {
    if (!cardNo) return '请填写身份证信息'
    if (!isIdCard(cardNo)) return '请填写正确的身份证信息！'
  }
  if (isRequired(ApplicationField.referrer) && !hasReferrer) {
    if (!distriUserPhone) return '请填写推荐人手机号'
    if (!isMobile(distriUserPhone)) return '请填写正确的推荐人手机号码！'
  }
  if (isRequired(ApplicationField.birthday) && !birthday) return '请选择生日日期'
  return isAgreementAccepted ? undefined : '请阅读并同意合伙人用户协议'
}

export function toPayload(form: ApplicationForm, requiredFields: number[]): DistributorApplication {
  const isRequired = (fieldCode: number) => requiredFields.includes(fieldCode)
  const payload: DistributorApplication = {}
  if (isRequired(ApplicationField.name)) payload.title = form.title
  if (isRequired(ApplicationField.phone)) payload.phone = form.phone
  if (isRequired(ApplicationField.idNumber)) payload.cardNo = form.cardNo
  if (isRequired(ApplicationField.referrer)) payload.distriUserPhone = form.distriUserPhone
  if (isRequired(ApplicationField.birthday)) payload.birthday = form.birthday
  if (isRequired(ApplicationField.gender)) payload.sex = form.gender
  return payload
}
