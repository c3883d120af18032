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
import { cents } from '../../src/utils/money'
import type { Asked, Endpoints } from '../answer'
import { Refusal } from '../refusal'
import { yuan } from '../shop/prices'
import { timeText } from '../time'
import type { Ledger, Movement, Purse } from './ledger'
import { rechargeRules } from './rechargeRules'

const logTypes: Record<Movement['kind'], number> = {
  reward: 1,
  shopFee: 2,
  purchase: 3,
  withdrawal: 4,
  recharge: 6,
  returned: 7,
  withdrawalBack: 8,
}
const RECHARGE_WITH_BONUS = 5

function logRow({
  kind,
  title,
  change,
  bonus,
  reference,
  time,
  balance,
}: ReturnType<Ledger['history']>[0]): BalanceLog {
  return {
    logType: bonus ? RECHARGE_WITH_BONUS : logTypes[kind],
    logTypeName: title,
    orderId: reference,
    createDate: timeText(time),
    changeMoney: yuan(change),
    ...(bonus && { giveMenoy: yuan(bonus), actuallyMenoy: yuan(change) }),
    currentMoney: yuan(balance),
  }
}

/** Creates a recharge. Returns the id of its payment. */
function recharge(asked: Asked<Recharge>): string {
  const { payments, ledger } = asked.world
  const { id: payer } = asked.signedIn()
  const rule = rechargeRules.find(({ id }) => String(id) === asked.text('rulesId'))
  const amount = cents(rule?.rechargeAmount ?? asked.text('money'))
  if (amount < 1) throw new Refusal('充值金额不正确')
  const onPaid = () => ledger.recharge(payer, id, amount, cents(rule?.donationAmount))
  const id: string = payments.owe({ payer, title: '余额充值', amount, onPaid })
  return id
}

function activate(asked: Asked<CardActivation>): number {
  const { id } = asked.signedIn()
  const { number, amount } = asked.world.rechargeCards.use(asked.text('cardId'), asked.text('cardPW'))
  asked.world.ledger.book('wallet', id, { kind: 'recharge', title: '充值卡充值', reference: number, change: amount })
  return 0
}

export function walletRoutes({ get, post }: Endpoints) {
  const balance = (asked: Asked, purse: Purse) => asked.world.ledger.balance(purse, asked.signedIn().id)
  post(wallet_summary, (asked) => ({ all: yuan(balance(asked, 'wallet')) }))
  post(offline_balance, (asked) => ({ kybalance: yuan(balance(asked, 'offline')) }))
  get(points_balance, (asked) => balance(asked, 'points'))
  post(wallet_logs, (asked) => {
    const purse = asked.text('smallType') === '1' ? 'earnings' : 'wallet'
    return asked.page(asked.world.ledger.history(purse, asked.signedIn().id)).map(logRow)
  })
  get(recharge_rules, () => rechargeRules)
  post(recharge_create, recharge)
  post(card_activate, activate)
}
