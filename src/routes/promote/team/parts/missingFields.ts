import { ApplicationField, type DistributionConfig, type OwnProfile } from '@/types/distribution'

export const PHONE_FIELD_NAME = '电话'

/** Application fields that users can enter in their profile. */
const profileFields: { code: number; name: string; valueIn: (profile: OwnProfile) => unknown }[] = [
  { code: ApplicationField.name, name: '姓名', valueIn: ({ nickName }) => nickName },
  { code: ApplicationField.phone, name: PHONE_FIELD_NAME, valueIn: ({ mobile }) => mobile },
  { code: ApplicationField.birthday, name: '生日', valueIn: ({ birthday }) => birthday },
  { code: ApplicationField.gender, name: '性别', valueIn: ({ gender }) => Number(gender) },
]

export const missingFieldNames = (
  profile: OwnProfile,
  requiredCodes: DistributionConfig['distributionNeedParam'] = '',
) =>
  profileFields
    .filter(({ code, valueIn }) => String(requiredCodes).includes(String(code)) && !valueIn(profile))
    .map((it) => it.name)
