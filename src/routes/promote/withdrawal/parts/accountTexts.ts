import { CardBindState, RealNameState, type SettlementAccount } from '@/types/withdrawal'
import { bank } from '@/utils/settlementCodes'

const realNameTexts: Record<number, string> = {
  [RealNameState.incomplete]: '资料完善中',
  [RealNameState.inReview]: '审核中',
  [RealNameState.confirmed]: '已实名',
  [RealNameState.refused]: '审核失败',
}
const channelOf = ({ channelList }: SettlementAccount) => channelList?.[0] ?? {}

/** Returns the state of the holder's identity check. */
export function realNameStatus(account: SettlementAccount): { text?: string; isRefused: boolean } {
  const { state } = channelOf(account)
  return {
    text: state === undefined ? undefined : realNameTexts[state],
    isRefused: state === RealNameState.refused,
  }
}

/**
 * Returns the state of the bank card: a short `text`, or the server's `explanation` if the card was rejected or is in
 * review.
 */
export function cardBindStatus(account: SettlementAccount): {
  text?: string
  explanation?: string
  isFailed?: boolean
} {
  const { settlementState: state, errMsg } = channelOf(account)
  if (state === CardBindState.failed) return { explanation: errMsg, isFailed: true }
  if (state === CardBindState.inReview) return errMsg ? { explanation: errMsg } : { text: '审核中' }
  return state === CardBindState.bound ? { text: '已绑定' } : {}
}

/** Whether the user has a settlement account. If not, the server returns an empty object. */
export const hasAccount = (account: SettlementAccount) => Object.keys(account).length > 0

/** Whether earnings can be paid out to the account. */
export function isOkState(account: SettlementAccount): boolean {
  const { state, settlementState } = channelOf(account)
  return state === RealNameState.confirmed && settlementState === CardBindState.bound
}

export const getBankName = (bankCode: string | undefined) => bank().find(({ code }) => code === bankCode)?.name
/** Last four digits of a card number. */
export const getbankNo = (cardNo: string | undefined) => cardNo?.slice(-4)
