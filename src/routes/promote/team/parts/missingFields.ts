import { ApplicationField, type DistributionConfig, type OwnProfile } from '@/types/distribution'

const { name, phone, birthday, gender } = ApplicationField

export const PHONE = '电话'

/** The profile's editor has no row for the number of the identity card, so nobody is asked for that here. */
const fields: { code: number; name: string; isThere: (profile: OwnProfile) => unknown }[] = [
  { code: name, name: '姓名', isThere: ({ nickName }) => nickName },
  { code: phone, name: PHONE, isThere: ({ mobile }) => mobile },
  { code: birthday, name: '生日', isThere: (profile) => profile.birthday },
  { code: gender, name: '性别', isThere: (profile) => Number(profile.gender) },
]

/** What the programme asks of distributors and the profile lacks, by name. */
export const missingFields = (profile: OwnProfile, wanted: DistributionConfig['distributionNeedParam'] = '') =>
  fields.filter(({ code, isThere }) => String(wanted).includes(String(code)) && !isThere(profile)).map((it) => it.name)
