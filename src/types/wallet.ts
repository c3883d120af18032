import type { Id, Money } from './account'

export interface WalletSummary {
  /** Available balance in yuan. */
  all?: number
}

/** Recharge of a fixed amount, for which the user gets a bonus. */
export interface RechargeRule {
  id: Id
  rechargeAmount: number
  /** Bonus. */
  donationAmount: number
}

export type LedgerQuery = {
  page: number
  limit: number
  /** -1: all entries of the wallet. */
  logType?: -1
  /** 1: all entries of the user's earnings. */
  smallType?: 1
}

/** Change of the balance in the wallet, or of the user's earnings. */
export interface BalanceLog {
  logType: number
  logTypeName: string
  orderId?: string
  createDate: string
  changeMoney: number
  /** Recharges with a bonus only: the bonus. The spelling is the server's. */
  giveMenoy?: number
  /** Recharges with a bonus only: the amount including the bonus. The spelling is the server's. */
  actuallyMenoy?: number
  /** Balance after the entry. */
  currentMoney?: number
}

/** Recharge of the wallet. Contains one of the fields. */
export type Recharge = {
  /** Any amount, without a bonus. */
  money?: Money
  /** Id of a `RechargeRule`. */
  rulesId?: Id
}

/** Gift card whose amount is added to the wallet. */
export type CardActivation = {
  cardId: string
  cardPW: string
}

export type MembershipPurchase = {
  /** Id of the `MemberPlan`. */
  strategyId: Id
  /** Code that the app was launched with. */
  scene?: Id
}
