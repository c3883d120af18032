/** What sellers hand in before they can be paid. */
import type { Code, Id } from './account'
import type { AreaNode } from './region'

/** How far the review of anything that a seller has handed in has come. */
export const SettleStatus = { waiting: 0, passed: 1, refused: 2 } as const

/** The signed-in user as a seller; `state` is a SettleStatus. Buyers learn the name, and the rest when they return goods. */
export interface Supplier {
  /** The `supplierId` of all other papers. */
  id: Id
  name?: string
  phone?: string
  /** Where returns go. */
  address?: string
  supplierContact?: { contactName?: string; contactPhone?: string }
  state: number
}
/** The same as it is sent; without an `id` it makes the user a seller. */
export type SupplierDraft = {
  id?: Id
  name: string
  phone: string
  refund: { contactName: string; contactPhone: string; address: string }
}
/** With a business licence, or a private person without one. */
export const QualificationType = { licensed: 1, person: 2 } as const
export const BankAccountType = { corporate: 1, personal: 2 } as const

/** What the payment partner knows of a seller. */
export interface SettleInfo {
  id: Id
  /** See SettleStatus. */
  settleStatus: number
  /** Why the application was refused. */
  errorMsg?: string
  /** 1: the account to which the seller is paid has been opened. */
  accountStatus?: number
  /** The name under which the partner has registered the seller. */
  merShortName?: string
  /** JSON text of the SettleApplication that was sent last. */
  params?: string
}

/** The texts of `settlement` that stand in the form as they are; those of the licence only for who has one. */
export const settlementTexts = [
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
export const licenceTexts = [
  'socialCreditCode',
  'legalPerson',
  'socialCreditCodeExpires',
  'socialCreditStartExpires',
  'businessScope',
] as const
export type SettlementText = (typeof settlementTexts)[number] | (typeof licenceTexts)[number]

/** The seller as a merchant. Regions are codes of the partner's trees, those of the bank last. */
export type Settlement = Partial<Record<SettlementText, string>> & {
  /** See QualificationType and BankAccountType. */
  haveLicenseNo?: Code
  bankAcctType?: Code
  provCode?: Id
  areaCode?: Id
  countryCode?: Id
  province?: Id
  city?: Id
}

/** Addresses of uploaded pictures; `agreeProtocol` holds several, joined by ",". */
export type PaperName =
  | 'legalPersonidPositivePic'
  | 'legalPersonidOppositePic'
  | 'bankPic'
  | 'licensePic'
  | 'checkStandImg'
  | 'merchantPhoto'
  | 'shopInner'
export type AttachedFiles = Partial<Record<PaperName | 'agreeProtocol', string>>

export type SettleApplication = {
  id?: Id
  supplierId: Id
  /** The first of the channels for onboarding. */
  platformId?: Id
  name: string
  phone: string
  settlement: Settlement
  attachFile: AttachedFiles
  /** `mcc`: JSON text of two codes, the merchant's category and its sub-category. */
  bizContent: { mcc?: string }
}

/** A branch of a bank. */
export interface BankBranch {
  branchBankNo: string
  branchBankName: string
  clearNo: string
}
export type BankBranchFilter = { parent?: Id; platformId?: Id; bankName?: string }

/** A category of merchants with the sub-category that was chosen in it. */
export type MerchantCategory = AreaNode & { childrenObj?: AreaNode }

/** What the onboarding forms offer to their pickers `supplier/pickerList/index` and `supplier/category/category`. */
export interface SettlementHolder {
  /** The bank's province and city, as names and as codes. */
  cardAddress: string[]
  cardIds: Id[]
  /** Whether that province has cities. */
  isShowCity: boolean
  bankName: string
  bankCode: string
  clearingCode: string
  settleAuthId?: Id
  mcc?: MerchantCategory
}

/** A channel through which sellers are paid their share of an order. */
export interface PaymentChannel {
  id: Id
  platformId: Id
  brief: string
}
/** What the partner asks of all sellers: their lowest share in percent, and the documents to sign. */
export interface PartnerTerms {
  ratio?: Code
  /** The mandate for split payments. */
  attorney?: string
  /** The agreement to open an account. */
  agreement?: string
}

/** The application for split payments; `state` is a SettleStatus. */
export type SplitApplication = {
  id: Id
  supplierId?: Id
  platformId?: Id
  channelId?: Id
  mobile?: string
  splitLowestRatio?: Code
  /** JSON text of a SignedMandate. */
  splitFile?: string
  state: number
  failedMsg?: string
}
export interface SignedMandate {
  path?: string
  name: string
}
