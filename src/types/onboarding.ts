/** Applications that sellers submit before they can receive payouts. */
import type { Code, Id } from './account'
import type { AreaNode } from './region'

export const SettleStatus = { waiting: 0, passed: 1, refused: 2 } as const

/**
 * Seller account of the signed-in user; `state` is one of `SettleStatus`. Buyers see the name, and the contact and
 * address when they return goods.
 */
export interface Supplier {
  /** Sent as `supplierId` with all other applications. */
  id: Id
  name?: string
  phone?: string
  /** Return address. */
  address?: string
  supplierContact?: { contactName?: string; contactPhone?: string }
  state: number
}
/** Seller account in a request. Without `id`, creates the account. */
export type SupplierDraft = {
  id?: Id
  name: string
  phone: string
  refund: { contactName: string; contactPhone: string; address: string }
}
/** `licensed`: with a business licence, `person`: private seller without one. */
export const QualificationType = { licensed: 1, person: 2 } as const
export const BankAccountType = { corporate: 1, personal: 2 } as const

/** The seller's registration with the payment partner. */
export interface SettleInfo {
  id: Id
  /** One of `SettleStatus`. */
  settleStatus: number
  errorMsg?: string
  /** 1: the payout account has been opened. */
  accountStatus?: number
  /** Registered merchant name. */
  merShortName?: string
  /** JSON text of the last submitted `SettleApplication`. */
  params?: string
}

/** Text fields of `settlement`. Those in `licenceTexts` apply only to sellers with a business licence. */
export const settlementTextFields = [
  'email',
  'merchantName',
  'address',
  'legalCertName',
  'legalCertId',
  'legalCertIdExpires',
  'legalCertStartExpires',
  'cardNo',
  'bankName',
  'bankCode',
  'clearingCode',
  'cardName',
  'legalMp',
  'lat',
  'lng',
] as const
export const licenceTextFields = [
  'socialCreditCode',
  'legalPerson',
  'socialCreditCodeExpires',
  'socialCreditStartExpires',
  'businessScope',
] as const
export type SettlementTextField = (typeof settlementTextFields)[number] | (typeof licenceTextFields)[number]

/**
 * Merchant data. `provCode`, `areaCode` and `countryCode` are the merchant's region; `province` and `city` are the
 * bank's. All are codes from the payment partner's region trees.
 */
export type Settlement = Partial<Record<SettlementTextField, string>> & {
  /** One of `QualificationType`, and one of `BankAccountType`. */
  haveLicenseNo?: Code
  bankAcctType?: Code
  provCode?: Id
  areaCode?: Id
  countryCode?: Id
  province?: Id
  city?: Id
}

/** URLs of uploaded images; `agreeProtocol` contains several, comma-separated. */
export type ApplicationImage =
  | 'legalPersonidPositivePic'
  | 'legalPersonidOppositePic'
  | 'bankPic'
  | 'licensePic'
  | 'checkStandImg'
  | 'merchantPhoto'
  | 'shopInner'
export type AttachedFiles = Partial<Record<ApplicationImage | 'agreeProtocol', string>>

export type SettleApplication = {
  id?: Id
  supplierId: Id
  /** Platform id of the first onboarding channel. */
  platformId?: Id
  name: string
  phone: string
  settlement: Settlement
  attachFile: AttachedFiles
  /** `mcc`: JSON text of an array with the codes of the merchant's category and subcategory. */
  bizContent: { mcc?: string }
}

export interface BankBranch {
  branchBankNo: string
  branchBankName: string
  clearNo: string
}
export type BankBranchFilter = { parent?: Id; platformId?: Id; bankName?: string }

/** Merchant category with the selected subcategory. */
export type MerchantCategory = AreaNode & { childrenObj?: AreaNode }

/**
 * Fields that the onboarding forms expose to the pickers `supplier/pickerList/index` and `supplier/category/category`.
 */
export interface SettlementHolder {
  /** The bank's province and city, as names and as codes. */
  cardAddress: string[]
  cardIds: Id[]
  /** Whether the selected province has cities. */
  isShowCity: boolean
  bankName: string
  bankCode: string
  clearingCode: string
  settleAuthId?: Id
  mcc?: MerchantCategory
}

/** Channel for split payments, which pay sellers their share of an order. */
export interface PaymentChannel {
  id: Id
  platformId: Id
  brief: string
}
/** Payment partner's terms: the seller's minimum share in percent, and URLs of the documents to sign. */
export interface PartnerTerms {
  ratio?: Code
  /** Mandate for split payments. */
  attorney?: string
  /** Account opening agreement. */
  agreement?: string
}

/** Application for split payments; `state` is one of `SettleStatus`. */
export type SplitApplication = {
  id: Id
  supplierId?: Id
  platformId?: Id
  channelId?: Id
  mobile?: string
  splitLowestRatio?: Code
  /** JSON text of a `SignedMandate`. */
  splitFile?: string
  state: number
  failedMsg?: string
}
export interface SignedMandate {
  path?: string
  name: string
}
