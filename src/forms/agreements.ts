/** Titles of the operator's agreements, each with the query flag that makes `mine/page/page` show its text. */
export const agreementFlags = {
  开团说明: 'isOpen',
  申请成为合伙人协议: 'isGroup',
  服务协议: 'isXieyi',
  用户协议: 'isXieyi',
  隐私政策: 'isYinsi',
  隐私声明: 'isYinsi',
} as const

export type AgreementTitle = keyof typeof agreementFlags
export type AgreementFlag = (typeof agreementFlags)[AgreementTitle]
const titles = Object.keys(agreementFlags) as AgreementTitle[]

/**
 * Returns `title` if it belongs to the agreement, otherwise the agreement's first title: links may contain any text.
 */
export function displayedAgreementTitle(flag: AgreementFlag, title: string): string {
  const matchingTitles = titles.filter((name) => agreementFlags[name] === flag)
  return matchingTitles.find((name) => name === title) ?? matchingTitles[0]!
}
