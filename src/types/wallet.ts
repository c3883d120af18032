import type { Id, Money } from './account'

/** Amounts are in yuan. */
export interface WalletSummary {
  /** What the user can spend. */
  all?: number
}

/** An amount that the wallet offers to recharge, with the bonus credited on top. */
export interface RechargeRule {
  id: Id
  rechargeAmount: number
  donationAmount: number
}

export type LedgerQuery = {
  page: number
  limit: number
  /** All movements of the wallet. */
  logType?: -1
  /** All movements of what the user has earned. */
  smallType?: 1
}

/** One movement of the balance. */
export interface BalanceLog {
  logType: number
  logTypeName: string
  orderId?: string
  createDate: string
  changeMoney: number
  /** Bonus and whole credit of a recharge with bonus; the server spells them so. */
  giveMenoy?: number
  actuallyMenoy?: number
  /** The balance after the movement. */
  currentMoney?: number
}

/** A new recharge: a free amount, or one of the offered ones. */
export type Recharge = {
  money?: Money
  rulesId?: Id
}

export type CardActivation = {
  cardId: string
  cardPW: string
}

/** The purchase of a membership plan; `scene` is how the app was opened. */
export type MembershipPurchase = {
  strategyId: Id
  scene?: Id
}
