/** The names of the operator's agreements, with the flag by which the page of texts is told which one it shows. */
export const agreements = {
  开团说明: 'isOpen',
  申请成为合伙人协议: 'isGroup',
  服务协议: 'isXieyi',
  用户协议: 'isXieyi',
  隐私政策: 'isYinsi',
  隐私声明: 'isYinsi',
} as const

export type AgreementName = keyof typeof agreements
export type AgreementFlag = (typeof agreements)[AgreementName]
const names = Object.keys(agreements) as AgreementName[]

/** A link may bring any title: over an agreement stands only a name that it has. */
export function agreementTitle(flag: AgreementFlag, title: string): string {
  const itsNames = names.filter((name) => agreements[name] === flag)
  return itsNames.find((name) => name === title) ?? itsNames[0]!
}
