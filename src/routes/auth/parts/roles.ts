import { type CertificationFields, CertificationType } from '@/types/certification'

type Field = keyof CertificationFields

/** Role for which users can be certified. */
export interface Role {
  /** One of `CertificationType`. */
  type: number
  /** Shown in the list of roles. */
  name: string
  /** Page title of the form. */
  title: string
  /** File name of the icon in the list of roles, without extension. */
  icon: string
  fields: Field[]
}

const { artist, publisher, shop } = CertificationType
const contactFields: Field[] = ['phone', 'mail']

export const roles: Role[] = [
  {
    type: artist,
    name: '艺人认证',
    title: '艺人认证',
    icon: 'auth_yr',
    fields: ['contactName', ...contactFields, 'brokerPhone', 'identityCardUrl'],
  },
  {
    type: publisher,
    name: '发行商与分销商认证',
    title: '发行商认证',
    icon: 'auth_fxs',
    fields: [...contactFields, 'publicationLicenceUrl', 'identityCardUrl'],
  },
  {
    type: shop,
    name: '实体唱片店认证',
    title: '实体唱片店认证',
    icon: 'auth_dp',
    fields: ['contactName', ...contactFields, 'address', 'publicationLicenceUrl', 'identityCardUrl'],
  },
]
/** Unknown types default to the record shop. */
export const roleOf = (type?: string) => roles.find((it) => String(it.type) === type) ?? roles.at(-1)!

/** Messages for empty fields, in the order in which the fields are checked. */
export const emptyFieldMessages: Partial<Record<Field, string>> = {
  contactName: '请输入姓名',
  phone: '请输入联系电话',
  mail: '请输入联系邮箱',
  brokerPhone: '请输入经纪公司联系',
  address: '请输入经营地址',
  publicationLicenceUrl: '请上传企业经营许可证',
  identityCardUrl: '请上传身份证明或工作证件',
}
