import type { Money } from './account'

/** What a promoter has earned. */
export interface EarningsSummary {
  /** What can be withdrawn now. */
  ktx?: Money
  /** All earnings. */
  profit?: Money
  /** What has been paid out. */
  ytx?: Money
  /** What waits for its settlement. */
  djs?: Money
  /** What has been spent in the shop. */
  yxf?: Money
}

/** How the check of the holder's identity stands. */
export const RealNameState = { incomplete: -1, inReview: 0, confirmed: 1, refused: 2 } as const
/** How the binding of the card stands. */
export const CardBindState = { inReview: 0, bound: 1, failed: 4 } as const

export interface SettlementChannel {
  /** See RealNameState. */
  state?: number
  /** See CardBindState. */
  settlementState?: number
  /** Why the binding has failed, or what it waits for. */
  errMsg?: string
}

/** The pictures of the identity card. The server spells the second key so. */
export type IdCardPictures = { legalPersonidPositivePic?: string; egalPersonidOppositePic?: string }

/** The account to which earnings are paid out: its holder's identity card, and one savings card. */
export type SettlementFields = {
  legalCertName?: string
  legalCertId?: string
  /** Year, month and day, joined by "-". */
  legalCertIdExpires?: string
  cardName?: string
  /** See `bank` in utils/settlementCodes. */
  bankCode?: string
  cardNo?: string
  /** The picture of the card's front. */
  bankUrl?: string
  /** The mobile number that the bank knows. */
  legalMp?: string
  provCode?: string
  areaCode?: string
  /** The account's place as text. */
  address?: string
  /** JSON text of IdCardPictures. */
  fileJson?: string
}
export interface SettlementAccount extends SettlementFields {
  /** Only the first one counts. */
  channelList?: SettlementChannel[]
}
/** A private account of somebody without a business licence. */
export type NewSettlementAccount = SettlementFields & { bankAcctType: 2; haveLicenseNo: 2; isOpen: 0 }

export const WithdrawState = { inReview: 1, paid: 2, refused: 3 } as const

export interface WithdrawRecord {
  remark?: string
  /** See WithdrawState. */
  state?: number
  /** Why it was refused. */
  reason?: string
  time?: string
  money?: Money
  /** What was left after it. */
  balance?: Money
}

/** A card by itself: its bank, its number, its holder and the number of their identity card. */
export type BankCard = { title: string; card: string; name: string; identity: string }
