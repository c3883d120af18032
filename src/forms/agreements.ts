/** Titles of the operator's agreements, each with the query flag by which the text page selects its content. */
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

/**
 * Links may contain any title. Returns `title` only if it belongs to this agreement, else the agreement's first title.
 */
export function agreementTitle(flag: AgreementFlag, title: string): string {
  const itsNames = names.filter((name) => agreements[name] === flag)
  return itsNames.find((name) => name === title) ?? itsNames[0]!
}
