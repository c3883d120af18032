/** Applications that sellers submit to the payment partner before they can receive payouts. */
import type { Code, Id } from './account'
import type { CodeNode } from './region'

/** State of an application. */
export const SettleStatus = { waiting: 0, passed: 1, refused: 2 } as const

/**
 * Seller account of the signed-in user. Buyers see the name. When they return goods, they also see the contact and the
 * address.
 */
export interface Supplier {
  /** A `SettleApplication` or `SplitApplication` contains this id as `supplierId`. */
  id: Id
  name?: string
  phone?: string
  /** Return address. */
  address?: string
  supplierContact?: { contactName?: string; contactPhone?: string }
  /** One of `SettleStatus`. */
  state: number
}
/** Seller account in a request. Without `id`, creates the account. */
export type SupplierDraft = {
  id?: Id
  name: string
  phone: string
  refund: { contactName: string; contactPhone: string; address: string }
}
/** `licensed`: seller with a business licence, `person`: private seller without one. */
export const QualificationType = { licensed: 1, person: 2 } as const
export const BankAccountType = { corporate: 1, personal: 2 } as const

/** The seller's registration with the payment partner. */
export interface SettleInfo {
  id: Id
  settleStatus: number
  errorMsg?: string
  /** 1: the payout account has been opened. */
  accountStatus?: number
  /** Registered merchant name. */
  merShortName?: string
  /** JSON text of the last submitted `SettleApplication`. */
  params?: string
}

export const settlementTextFields = [
  'email',
  'merchantName',
  'address',
  'legalCertName',
  'legalCertId',
  'legalCertIdExpires',
  'legalCertStartExpires',
  'cardNo',
  /** Name and codes of the bank branch. */
  'bankName',
  'bankCode',
  'clearingCode',
  'cardName',
  /** Mobile number registered with the bank. */
  'legalMp',
  'lat',
  'lng',
] as const
/** Text fields of a `Settlement` that only sellers with a business licence fill in. */
export const licenceTextFields = [
  'socialCreditCode',
  'legalPerson',
  'socialCreditCodeExpires',
  'socialCreditStartExpires',
  'businessScope',
] as const
export type SettlementTextField = (typeof settlementTextFields)[number] | (typeof licenceTextFields)[number]

/** Data about the seller and their bank account. The region codes are those of the payment partner. */
export type Settlement = Partial<Record<SettlementTextField, string>> & {
  /** One of `QualificationType`. */
  haveLicenseNo?: Code
  /** One of `BankAccountType`. */
  bankAcctType?: Code
  /** Province of the seller. */
  provCode?: Id
  /** City of the seller. */
  areaCode?: Id
  /** District of the seller. The name is the server's. */
  countryCode?: Id
  /** Province of the bank. */
  province?: Id
  /** City of the bank. */
  city?: Id
}

/** Photos that a seller uploads: documents, the bank card and the premises. */
export type ApplicationImage =
  | 'legalPersonidPositivePic'
  | 'legalPersonidOppositePic'
  | 'bankPic'
  | 'licensePic'
  | 'checkStandImg'
  | 'merchantPhoto'
  | 'shopInner'
/** URLs of the photos. `agreeProtocol` contains those of the signed agreement, comma-separated. */
export type AttachedFiles = Partial<Record<ApplicationImage | 'agreeProtocol', string>>

/** Application for the registration with the payment partner. */
export type SettleApplication = {
  id?: Id
  supplierId: Id
  /** Platform id of the first onboarding channel. */
  platformId?: Id
  name: string
  phone: string
  settlement: Settlement
  attachFile: AttachedFiles
  bizContent: {
    /** JSON text of an array with the codes of the seller's business category and subcategory. */
    mcc?: string
  }
}

export interface BankBranch {
  branchBankNo: string
  branchBankName: string
  clearNo: string
}
export type BankBranchFilter = { parent?: Id; platformId?: Id; bankName?: string }

/** Business category that the seller has selected, with the selected subcategory. */
export type MerchantCategory = CodeNode & { childrenObj?: CodeNode }

/**
 * Fields that the onboarding forms expose to the pickers `supplier/pickerList/index` and `supplier/category/category`.
 */
export interface SettlementFormFields {
  /** Names of the bank's province and city. */
  cardAddress: string[]
  /** Codes of the bank's province and city. */
  cardIds: Id[]
  /** Whether the selected province has cities. */
  isShowCity: boolean
  bankName: string
  bankCode: string
  clearingCode: string
  /** `platformId` of the first onboarding channel. */
  settleAuthId?: Id
  mcc?: MerchantCategory
}

/** Channel for split payments: the payment partner pays the seller's share of each order directly to the seller. */
export interface PaymentChannel {
  id: Id
  platformId: Id
  brief: string
}
/** The payment partner's terms for split payments. */
export interface PartnerTerms {
  /** The seller's minimum share in percent. */
  ratio?: Code
  /** URL of the mandate for split payments, which the seller has to sign. */
  attorney?: string
  /** URL of the agreement about the account, which the seller has to sign. */
  agreement?: string
}

export type SplitApplication = {
  id: Id
  supplierId?: Id
  platformId?: Id
  channelId?: Id
  mobile?: string
  splitLowestRatio?: Code
  /** JSON text of a `SignedMandate`. */
  splitFile?: string
  /** One of `SettleStatus`. */
  state: number
  failedMsg?: string
}
export interface SignedMandate {
  path?: string
  name: string
}
