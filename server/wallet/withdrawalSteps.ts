/**
 * Withdrawals of earnings: requested by the user, then paid or refused by the operator. Refused amounts return to the
 * user's balance.
 */
import { CardBindState, RealNameState, type SettlementAccount, WithdrawState } from '../../src/types/withdrawal'
import { ApiError } from '../apiError'
import type { World } from '../world'

/** Deducts the amount from the user's balance immediately, so that it can't be withdrawn twice. */
export function createWithdrawal({ ledger, withdrawals }: World, userId: number, amount: number, time = new Date()) {
  ledger.checkBalance('earnings', userId, amount)
  ledger.book('earnings', userId, { kind: 'withdrawal', title: '提现', change: -amount }, time)
  return withdrawals.add({ userId, amount, state: WithdrawState.inReview, time })
}

export function completeWithdrawal({ withdrawals }: World, id: number) {
  withdrawals.put(id, { ...withdrawals.get(id), state: WithdrawState.paid })
}

export function refuseWithdrawal({ ledger, withdrawals }: World, id: number, reason: string, time = new Date()) {
  const withdrawal = withdrawals.get(id)
  const { userId, amount } = withdrawal
  withdrawals.put(id, { ...withdrawal, state: WithdrawState.refused, reason })
  ledger.book('earnings', userId, { kind: 'failedWithdrawal', title: '提现失败退回', change: amount }, time)
}

const isConfirmed = ({ channelList: [channel] = [] }: SettlementAccount) =>
  channel?.state === RealNameState.confirmed && channel.settlementState === CardBindState.bound

export function checkBankAccount({ settlementAccounts }: World, userId: number) {
  const account = settlementAccounts.get(userId)
  if (!account) throw new ApiError('请先绑定银行卡')
  if (!isConfirmed(account)) throw new ApiError('银行卡尚未绑定成功，暂时无法提现')
}
