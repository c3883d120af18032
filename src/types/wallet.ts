import type { Id } from './account'

/** Amounts are in yuan. */
export interface WalletSummary {
  /** What the user can spend. */
  all: number
}

/** An amount that the wallet offers to recharge, with the bonus credited on top. */
export interface RechargeRule {
  id: Id
  rechargeAmount: number
  donationAmount: number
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
