import {
  card_activate,
  offline_balance,
  points_balance,
  recharge_create,
  recharge_rules,
  wallet_logs,
  wallet_summary,
} from '../../src/types/endpoints'
import type { BalanceLog, CardActivation, Recharge } from '../../src/types/wallet'
import { toCents } from '../../src/utils/money'
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import { toYuan } from '../shop/prices'
import { timeText } from '../time'
import type { MovementWithBalance, Movement, BalanceType } from './ledger'
import { rechargeRules } from './rechargeRules'

const logTypes: Record<Movement['kind'], number> = {
  reward: 1,
  shopFee: 2,
  purchase: 3,
  withdrawal: 4,
  recharge: 6,
  refund: 7,
  failedWithdrawal: 8,
}
const RECHARGE_WITH_BONUS = 5

function toBalanceLogResponse(movement: MovementWithBalance): BalanceLog {
  const { kind, title, change, bonus, reference, time, balance } = movement
  return {
    logType: bonus ? RECHARGE_WITH_BONUS : logTypes[kind],
    logTypeName: title,
    orderId: reference,
    createDate: timeText(time),
    changeMoney: toYuan(change),
    ...(bonus && { giveMenoy: toYuan(bonus), actuallyMenoy: toYuan(change) }),
    currentMoney: toYuan(balance),
  }
}

/** Creates a payment that adds money to the wallet once it is paid, and returns its id. */
function createRecharge(request: ApiRequest<Recharge>): string {
  const { payments, ledger } = request.world
  const { id: payerId } = request.requireUser()
  const rule = rechargeRules.find(({ id }) => String(id) === request.text('rulesId'))
  const amount = toCents(rule?.rechargeAmount ?? request.text('money'))
  if (amount < 1) throw new ApiError('充值金额不正确')
  const onPaid = () => ledger.recharge(payerId, id, amount, toCents(rule?.donationAmount))
  const id: string = payments.addDebt({ payerId, title: '余额充值', amount, onPaid })
  return id
}

/** Adds the amount of a recharge card to the wallet. The app expects 0 in a successful response. */
function activateCard(request: ApiRequest<CardActivation>): number {
  const { id } = request.requireUser()
  const { number, amount } = request.world.rechargeCards.use(request.text('cardId'), request.text('cardPW'))
  request.world.ledger.book('wallet', id, { kind: 'recharge', title: '充值卡充值', reference: number, change: amount })
  return 0
}

export function walletRoutes({ get, post }: Endpoints) {
  const balance = (request: ApiRequest, balanceType: BalanceType) =>
    request.world.ledger.balance(balanceType, request.requireUser().id)
  post(wallet_summary, (request) => ({ all: toYuan(balance(request, 'wallet')) }))
  post(offline_balance, (request) => ({ kybalance: toYuan(balance(request, 'offline')) }))
  get(points_balance, (request) => balance(request, 'points'))
  post(wallet_logs, (request) => {
    // `smallType` selects the user's earnings instead of the wallet.
    const balanceType = request.flag('smallType') ? 'earnings' : 'wallet'
    return request
      .paginate(request.world.ledger.history(balanceType, request.requireUser().id))
      .map(toBalanceLogResponse)
  })
  get(recharge_rules, () => rechargeRules)
  post(recharge_create, createRecharge)
  post(card_activate, activateCard)
}
