import {
  bank_card_save,
  earnings_summary,
  settlement_account,
  settlement_save,
  withdraw,
  withdraw_list,
} from '../../src/types/endpoints'
import {
  CardBindState,
  type NewSettlementAccount,
  RealNameState,
  type SettlementChannel,
  type SettlementFields,
  type WithdrawRecord,
} from '../../src/types/withdrawal'
import { toCents, isAmount } from '../../src/utils/money'
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import { serverConfig } from '../operator/settings'
import { toYuan } from '../shop/prices'
import { timeText } from '../time'
import { earningsSummary } from './commissions'
import { createWithdrawal, checkBankAccount, completeWithdrawal, refuseWithdrawal } from './withdrawalSteps'

const REVIEW_SECONDS = 6
// To test refusals: the review refuses bank cards with this ending, and withdrawals of amounts with these cents.
const REFUSED_CARD_ENDING = '0000'
const REFUSED_CENTS = 44

/** Creates a withdrawal, which is paid or refused a few seconds later. */
function requestWithdrawal(request: ApiRequest<{ money: unknown }>) {
  const { world } = request
  const { id: userId } = request.requireUser()
  const enteredAmount = request.text('money')
  const amount = toCents(enteredAmount)
  if (!isAmount(enteredAmount) || amount < toCents(serverConfig.CONFIG_WITHDRAW_Min))
    throw new ApiError('提现金额不正确')
  // Withdrawals to WeChat need no bank card.
  if (!Number(serverConfig.withdraw_wechat_small)) checkBankAccount(world, userId)
  const { id } = createWithdrawal(world, userId, amount)
  world.scheduler.later(REVIEW_SECONDS, () =>
    amount % 100 === REFUSED_CENTS
      ? refuseWithdrawal(world, id, '收款银行退回，请核对银行卡状态后重试')
      : completeWithdrawal(world, id),
  )
  return null
}

function listWithdrawals(request: ApiRequest): WithdrawRecord[] {
  const { id: userId } = request.requireUser()
  const movements = request.world.ledger.history('earnings', userId)
  // A withdrawal and its movement share the same `Date` object, see `createWithdrawal`.
  return request.paginate(request.world.withdrawals.of(userId)).map(({ amount, state, reason, time }) => ({
    remark: '提现到银行卡',
    state,
    reason,
    time: timeText(time),
    money: toYuan(amount),
    balance: toYuan(movements.find((it) => it.kind === 'withdrawal' && it.time === time)?.balance ?? 0),
  }))
}

const accountFields = [
  'legalCertName',
  'legalCertId',
  'legalCertIdExpires',
  'cardName',
  'bankCode',
  'cardNo',
  'bankUrl',
  'legalMp',
  'provCode',
  'areaCode',
  'address',
  'fileJson',
] as const satisfies (keyof SettlementFields)[]
const requiredFields = ['legalCertName', 'legalCertId', 'legalCertIdExpires', 'bankCode', 'cardNo', 'legalMp'] as const

/** Saves the user's bank account, which is confirmed or refused a few seconds later. */
function saveBankAccount(request: ApiRequest<NewSettlementAccount>) {
  const { settlementAccounts, scheduler } = request.world
  const { id: userId } = request.requireUser()
  if (!requiredFields.every((name) => request.text(name))) throw new ApiError('银行卡信息不完整')
  const submittedFields = accountFields.flatMap((name) => (request.text(name) ? [[name, request.text(name)]] : []))
  const fields = Object.fromEntries(submittedFields) as SettlementFields
  const saveAccount = (channel: SettlementChannel) => {
    const account = { ...fields, channelList: [channel] }
    settlementAccounts.set(userId, account)
    return account
  }
  const accountInReview = saveAccount({ state: RealNameState.inReview, settlementState: CardBindState.inReview })
  const reviewResult = fields.cardNo?.endsWith(REFUSED_CARD_ENDING)
    ? {
        state: RealNameState.refused,
        settlementState: CardBindState.failed,
        errMsg: '银行卡号与户名不符，请核对后重新提交',
      }
    : { state: RealNameState.confirmed, settlementState: CardBindState.bound }
  scheduler.later(REVIEW_SECONDS, () => {
    // The user may have submitted another account in the meantime.
    if (settlementAccounts.get(userId) === accountInReview) saveAccount(reviewResult)
  })
  return null
}

export function withdrawalRoutes({ get, post }: Endpoints) {
  get(earnings_summary, (request) => {
    const { available, total, withdrawn, waiting } = earningsSummary(request.world, request.requireUser().id)
    return { ktx: toYuan(available), profit: toYuan(total), ytx: toYuan(withdrawn), djs: toYuan(waiting), yxf: 0 }
  })
  post(withdraw, requestWithdrawal)
  get(withdraw_list, listWithdrawals)
  get(settlement_account, (request) => request.world.settlementAccounts.get(request.requireUser().id) ?? null)
  post(settlement_save, saveBankAccount)
  // These bank cards aren't stored, because no page of the app loads them.
  post(bank_card_save, (request) => {
    request.requireUser()
    return null
  })
}
