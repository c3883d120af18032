/** What the settlement account says of itself. */
import { CardBindState, RealNameState, type SettlementAccount } from '@/types/withdrawal'
import { bank } from '@/utils/settlementCodes'

const realNameTexts: Record<number, string> = {
  [RealNameState.incomplete]: '资料完善中',
  [RealNameState.inReview]: '审核中',
  [RealNameState.confirmed]: '已实名',
  [RealNameState.refused]: '审核失败',
}
const channelOf = ({ channelList }: SettlementAccount) => channelList?.[0] ?? {}

/** How the check of the holder's identity stands. */
export function realNameText(account: SettlementAccount): { text?: string; isRefused: boolean } {
  const { state = NaN } = channelOf(account)
  return { text: realNameTexts[state], isRefused: state === RealNameState.refused }
}

/** How the binding of the card stands; why it has failed, or what it waits for, are the server's words. */
export function cardBindText(account: SettlementAccount): { text?: string; words?: string; isFailed?: boolean } {
  const { settlementState: state, errMsg } = channelOf(account)
  if (state === CardBindState.failed) return { words: errMsg, isFailed: true }
  if (state === CardBindState.inReview) return errMsg ? { words: errMsg } : { text: '审核中' }
  return state === CardBindState.bound ? { text: '已绑定' } : {}
}

/** Who has none gets an empty answer. */
export const hasAccount = (account: SettlementAccount) => Object.keys(account).length > 0

/** Earnings can be paid out to it. */
export function isOkState(account: SettlementAccount): boolean {
  const { state, settlementState } = channelOf(account)
  return state === RealNameState.confirmed && settlementState === CardBindState.bound
}

export const getBankName = (bankCode: string | undefined) => bank().find(({ code }) => code === bankCode)?.name
export const getbankNo = (cardNo: string | undefined) => cardNo?.slice(-4)
