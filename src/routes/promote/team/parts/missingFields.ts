import { ApplicationField, type DistributionConfig, type OwnProfile } from '@/types/distribution'

const { name, phone, birthday, gender } = ApplicationField

export const PHONE_FIELD_NAME = '电话'

/** Excludes the ID card number, because the profile form has no field for it. */
const fields: { code: number; name: string; valueIn: (profile: OwnProfile) => unknown }[] = [
  { code: name, name: '姓名', valueIn: ({ nickName }) => nickName },
  { code: phone, name: PHONE_FIELD_NAME, valueIn: ({ mobile }) => mobile },
  { code: birthday, name: '生日', valueIn: (profile) => profile.birthday },
  { code: gender, name: '性别', valueIn: (profile) => Number(profile.gender) },
]

export const missingFieldNames = (
  profile: OwnProfile,
  requiredCodes: DistributionConfig['distributionNeedParam'] = '',
) =>
  fields
    .filter(({ code, valueIn }) => String(requiredCodes).includes(String(code)) && !valueIn(profile))
    .map((it) => it.name)
