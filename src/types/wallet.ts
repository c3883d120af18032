import type { Id, Money } from './account'

/** Amounts are in yuan. */
export interface WalletSummary {
  /** Available balance. */
  all?: number
}

/** Recharge option, with the bonus (`donationAmount`) credited on top. */
export interface RechargeRule {
  id: Id
  rechargeAmount: number
  donationAmount: number
}

export type LedgerQuery = {
  page: number
  limit: number
  /** All entries of the wallet. */
  logType?: -1
  /** All entries of the user's earnings. */
  smallType?: 1
}

export interface BalanceLog {
  logType: number
  logTypeName: string
  orderId?: string
  createDate: string
  changeMoney: number
  /** Recharges with a bonus only: the bonus, and the total credited. The server's spelling. */
  giveMenoy?: number
  actuallyMenoy?: number
  /** Balance after the entry. */
  currentMoney?: number
}

/** Recharge of any amount (`money`), or of one of the `RechargeRule`s (`rulesId`). */
export type Recharge = {
  money?: Money
  rulesId?: Id
}

export type CardActivation = {
  cardId: string
  cardPW: string
}

/** Purchase of a membership plan. `scene` is the app's launch scene. */
export type MembershipPurchase = {
  strategyId: Id
  scene?: Id
}
