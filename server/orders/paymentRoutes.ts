import {
  member_check,
  member_pay,
  member_pay_v2,
  order_check,
  order_check_v2,
  order_pay,
  order_pay_v2,
} from '../../src/types/endpoints'
import { ALREADY_PAYING, CASHIER, type PayResponse } from '../../src/types/payment'
import type { Asked, Endpoints } from '../answer'
import { Refusal } from '../refusal'

/** Returns a payment of the signed-in user. Endpoints receive its id under different names. */
function debtOf(asked: Asked, ...names: string[]) {
  const id = names.map((name) => asked.text(name)).find(Boolean) ?? ''
  return asked.world.payments.owedBy(asked.signedIn().id, id)
}
type Debt = ReturnType<typeof debtOf>

const atCashier = (ticket: string): PayResponse => ({
  type: 1,
  channel: CASHIER,
  payUrl: `/partner/cashier?${new URLSearchParams({ merchant: 'Varnolo', ticket, lang: 'zh-CN' })}`,
})
const inSheet = (ticket: string): PayResponse => ({
  type: 1,
  timeStamp: String(Math.floor(Date.now() / 1000)),
  nonceStr: ticket.slice(0, 8),
  packages: `prepay_id=${ticket}`,
  signType: 'RSA',
  sign: 'stand-in',
})

/** Starts a payment through `howElse`, or settles it directly if balances cover the full amount. */
function pay({ world }: Asked, debt: Debt, howElse: (ticket: string) => PayResponse): PayResponse {
  if (debt.isPaid) throw new Refusal('该订单已支付')
  if (debt.isWithdrawn) throw new Refusal('该订单已取消，请重新下单')
  if (debt.amount > 0) return howElse(world.payments.open(debt))
  debt.isSettling = true
  return { type: 2 }
}

const check =
  (...names: string[]) =>
  (asked: Asked) => ({ isSuccess: asked.world.payments.check(debtOf(asked, ...names)) })

/** Endpoints for paying orders, recharges and memberships. */
export function paymentRoutes({ post }: Endpoints) {
  post(order_pay, (asked) => {
    const debt = debtOf(asked, 'id')
    return asked.world.payments.isBusy(debt) ? { code: ALREADY_PAYING } : pay(asked, debt, atCashier)
  })
  post(order_pay_v2, (asked) => pay(asked, debtOf(asked, 'id'), inSheet))
  // Small recharges use the payment sheet and larger ones the cashier, so that both can be tested.
  post(member_pay, (asked) => {
    const debt = debtOf(asked, 'id')
    return pay(asked, debt, debt.amount > 100_00 ? atCashier : inSheet)
  })
  post(member_pay_v2, (asked) => pay(asked, debtOf(asked, 'id'), inSheet))
  post(order_check, check('id'))
  post(order_check_v2, check('id'))
  post(member_check, check('logsId', 'strategyId'))
}
