import { DistributorApplicationField, type DistributionConfig, type OwnProfile } from '@/types/distribution'

const { name, phone, birthday, gender } = DistributorApplicationField

export const PHONE = '电话'

/** Excludes the ID card number, because the profile form has no field for it. */
const fields: { code: number; name: string; isThere: (profile: OwnProfile) => unknown }[] = [
  { code: name, name: '姓名', isThere: ({ nickName }) => nickName },
  { code: phone, name: PHONE, isThere: ({ mobile }) => mobile },
  { code: birthday, name: '生日', isThere: (profile) => profile.birthday },
  { code: gender, name: '性别', isThere: (profile) => Number(profile.gender) },
]

export const missingFields = (profile: OwnProfile, wanted: DistributionConfig['distributionNeedParam'] = '') =>
  fields.filter(({ code, isThere }) => String(wanted).includes(String(code)) && !isThere(profile)).map((it) => it.name)
