import type { Id } from '@/types/account'
import { type DistributorApplication, ApplicationField, type OwnProfile } from '@/types/distribution'
import { isIdCard, isMobile } from '@/utils/texts'

export interface ApplicationForm {
  title: string
  phone: string
  cardNo: string
  distriUserPhone: string
  birthday: string
  /** 1: male, 2: female. */
  gender: number
}
const { name, phone, idNumber, recommender, birthday, gender } = ApplicationField

/** Returns the `ApplicationField` codes that the programme requires. */
export const requiredFieldCodes = (fieldCodes: Id = '') =>
  Object.values(ApplicationField).filter((code) => String(fieldCodes).includes(String(code)))

/** Returns the id of the user's recommender, if any. A recommender can't be changed. */
export const recommenderOf = ({ pid }: Pick<OwnProfile, 'pid'> = {}) => (Number(pid ?? 0) === 0 ? undefined : pid)

/** Returns the form, prefilled from the profile. */
export const formFromProfile = (profile: OwnProfile = {}): ApplicationForm => ({
  title: profile.nickName ?? '',
  phone: profile.mobile ?? '',
  cardNo: profile.cardNo ?? '',
  distriUserPhone: String(recommenderOf(profile) ?? ''),
  birthday: profile.birthday ?? '',
  gender: Number(profile.gender) === 2 ? 2 : 1,
})

const fieldChecks: { code: number; problem: (form: ApplicationForm, hasRecommender: boolean) => string | false }[] = [
  { code: name, problem: ({ title }) => !title && '请填写申请人姓名' },
  { code: phone, problem: (form) => !form.phone && '请填写手机号' },
  { code: phone, problem: (form) => !isMobile(form.phone) && '请填写正确的手机号码！' },
  { code: idNumber, problem: ({ cardNo }) => !cardNo && '请填写身份证信息' },
  { code: idNumber, problem: ({ cardNo }) => !isIdCard(cardNo) && '请填写正确的身份证信息！' },
  { code: recommender, problem: (form, has) => !has && !form.distriUserPhone && '请填写推荐人手机号' },
  {
    code: recommender,
    problem: (form, has) => !has && !isMobile(form.distriUserPhone) && '请填写正确的推荐人手机号码！',
  },
  { code: birthday, problem: (form) => !form.birthday && '请选择生日日期' },
]

export function findProblem(
  form: ApplicationForm,
  requiredFields: number[],
  hasRecommender: boolean,
  isAgreed: boolean,
) {
  for (const { code, problem } of fieldChecks) {
    const message = requiredFields.includes(code) && problem(form, hasRecommender)
    if (message) return message
  }
  return isAgreed ? undefined : '请阅读并同意合伙人用户协议'
}

/** Returns the payload, which contains only the required fields. */
export function toPayload(form: ApplicationForm, requiredFields: number[]): DistributorApplication {
  const fields: [number, DistributorApplication][] = [
    [name, { title: form.title }],
    [phone, { phone: form.phone }],
    [idNumber, { cardNo: form.cardNo }],
    [recommender, { distriUserPhone: form.distriUserPhone }],
    [birthday, { birthday: form.birthday }],
    [gender, { sex: form.gender }],
  ]
  return Object.assign(
    {},
    ...fields.flatMap(([code, field]) => (requiredFields.includes(code) ? [field] : [])),
  ) as DistributorApplication
}
