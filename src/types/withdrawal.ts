import type { Money } from './account'

/** Earnings from commissions and small-shop service fees. */
export interface EarningsSummary {
  /** Earnings available for withdrawal. */
  ktx?: Money
  /** Total earnings. */
  profit?: Money
  /** Withdrawn earnings. */
  ytx?: Money
  /** Earnings that aren't settled yet. */
  djs?: Money
  /** Earnings spent in the shop. */
  yxf?: Money
}

/** State of the user's identity check. */
export const RealNameState = { incomplete: -1, inReview: 0, confirmed: 1, refused: 2 } as const
/** Whether the payment partner has accepted the debit card. */
export const CardBindState = { inReview: 0, bound: 1, failed: 4 } as const

/** State of a payout account at the payment partner. */
export interface SettlementChannel {
  /** One of `RealNameState`. */
  state?: number
  /** One of `CardBindState`. */
  settlementState?: number
  /** Why the card can't be bound, or isn't bound yet. */
  errMsg?: string
}

/** URLs of the photos of the ID card. */
export type IdCardPictures = {
  /** Side with the portrait. */
  legalPersonidPositivePic?: string
  /** Side with the emblem. The spelling is the server's. */
  egalPersonidOppositePic?: string
}

/** Payout account: the holder's ID card and a debit card. */
export type SettlementFields = {
  /** Name on the ID card. */
  legalCertName?: string
  /** ID card number. */
  legalCertId?: string
  /** Expiry date, such as "2031-05-03". */
  legalCertIdExpires?: string
  /** Name of the card's holder. */
  cardName?: string
  /** One of the codes in `utils/settlementCodes`. */
  bankCode?: string
  /** Number of the debit card. */
  cardNo?: string
  /** URL of the image of the card's front. */
  bankUrl?: string
  /** Mobile number registered with the bank. */
  legalMp?: string
  /** Province of the account. */
  provCode?: string
  /** City of the account. */
  areaCode?: string
  /** Region of the account as text. */
  address?: string
  /** JSON text of an `IdCardPictures`. */
  fileJson?: string
}
export interface SettlementAccount extends SettlementFields {
  /** Only the first channel is used. */
  channelList?: SettlementChannel[]
}
/**
 * Payout account in a request: a personal account (`bankAcctType` 2) without a business licence (`haveLicenseNo` 2).
 */
export type NewSettlementAccount = SettlementFields & { bankAcctType: 2; haveLicenseNo: 2; isOpen: 0 }

export const WithdrawState = { inReview: 1, paid: 2, refused: 3 } as const

export interface WithdrawRecord {
  remark?: string
  /** One of `WithdrawState`. */
  state?: number
  reason?: string
  time?: string
  money?: Money
  /** Balance after the withdrawal. */
  balance?: Money
}

/** Bank card as entered in the form that adds a card. Withdrawals go to the `SettlementAccount`. */
export type BankCard = {
  /** Name of the bank. */
  title: string
  /** Card number. */
  card: string
  /** Name of the holder. */
  name: string
  /** ID card number of the holder. */
  identity: string
}
