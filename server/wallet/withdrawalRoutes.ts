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
import { cents, isAmount } from '../../src/utils/money'
import type { Asked, Endpoints } from '../answer'
import { Refusal } from '../refusal'
import { serverConfig } from '../operator/settings'
import { yuan } from '../shop/prices'
import { timeText } from '../time'
import { earningsSummary } from './commissions'
import { askPayout, checkAccount, payOut, refusePayout } from './withdrawalSteps'

const SOON = 6
/** Endings of card numbers and amounts that are refused, for testing. The page of links mentions them. */
const REFUSED = { cardEnd: '0000', cents: 44 }

function requestPayout(asked: Asked<{ money: unknown }>) {
  const { world } = asked
  const { id: user } = asked.signedIn()
  const typed = asked.text('money')
  const amount = cents(typed)
  if (!isAmount(typed) || amount < cents(serverConfig.CONFIG_WITHDRAW_Min)) throw new Refusal('提现金额不正确')
  checkAccount(world, user)
  const { id } = askPayout(world, user, amount)
  world.agenda.later(SOON, () =>
    amount % 100 === REFUSED.cents
      ? refusePayout(world, id, '收款银行退回，请核对银行卡状态后重试')
      : payOut(world, id),
  )
  return null
}

function records(asked: Asked): WithdrawRecord[] {
  const { id: user } = asked.signedIn()
  const movements = asked.world.ledger.history('earnings', user)
  return asked.page(asked.world.withdrawals.of(user)).map(({ amount, state, reason, time }) => ({
    remark: '提现到银行卡',
    state,
    reason,
    time: timeText(time),
    money: yuan(amount),
    balance: yuan(movements.find((it) => it.kind === 'withdrawal' && it.time === time)?.balance ?? 0),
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
const needed = ['legalCertName', 'legalCertId', 'legalCertIdExpires', 'bankCode', 'cardNo', 'legalMp'] as const

/** Saves the user's bank account, which is confirmed or refused a few seconds later. */
function saveAccount(asked: Asked<NewSettlementAccount>) {
  const { settlementAccounts, agenda } = asked.world
  const { id: user } = asked.signedIn()
  if (!needed.every((name) => asked.text(name))) throw new Refusal('银行卡信息不完整')
  const given = accountFields.flatMap((name) => (asked.text(name) ? [[name, asked.text(name)]] : []))
  const fields = Object.fromEntries(given) as SettlementFields
  const put = (channel: SettlementChannel) => {
    const account = { ...fields, channelList: [channel] }
    settlementAccounts.set(user, account)
    return account
  }
  const saved = put({ state: RealNameState.inReview, settlementState: CardBindState.inReview })
  const verdict = fields.cardNo?.endsWith(REFUSED.cardEnd)
    ? {
        state: RealNameState.refused,
        settlementState: CardBindState.failed,
        errMsg: '银行卡号与户名不符，请核对后重新提交',
      }
    : { state: RealNameState.confirmed, settlementState: CardBindState.bound }
  agenda.later(SOON, () => settlementAccounts.get(user) === saved && put(verdict))
  return null
}

export function withdrawalRoutes({ get, post }: Endpoints) {
  get(earnings_summary, (asked) => {
    const { available, total, withdrawn, waiting } = earningsSummary(asked.world, asked.signedIn().id)
    return { ktx: yuan(available), profit: yuan(total), ytx: yuan(withdrawn), djs: yuan(waiting), yxf: 0 }
  })
  post(withdraw, requestPayout)
  get(withdraw_list, records)
  get(settlement_account, (asked) => asked.world.settlementAccounts.get(asked.signedIn().id) ?? null)
  post(settlement_save, saveAccount)
  // These cards aren't stored, because no page requests them.
  post(bank_card_save, (asked) => {
    asked.signedIn()
    return null
  })
}
