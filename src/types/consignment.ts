/** What users offer in the shop: a copy of a record, or merchandise. Their forms write it, their lists follow its review. */
import type { Flag, Id, Money } from './account'
import type { RecordEntry } from './catalogue'
import type { Listing } from './shop'

export const ExamineState = { waiting: 0, accepted: 1, refused: 2 } as const
export const ShelfState = { onSale: 1, awaiting: 2 } as const

/** Every listing is sold in one way, whose `properties` are "DEFAULT_SKU". */
export interface ListedSku {
  skuCode?: string
  stock?: number | string
  salePrice?: Money
  marketPrice?: Money
  properties?: string
  isDefault?: Flag
  state?: number
  costPrice?: Money
  stockUpdate?: number | string
  salePriceUpdate?: Money
  isSave?: Flag
}

/** How it reaches the buyer, and what the seller lets buyers do. */
export interface ListingTerms {
  /** 1: postage is included. */
  isPostage?: Flag
  /** See ShippingOption. */
  expressCompany?: number
  postMoney?: Money
  /** The way to the appraisal centre, with its fee. */
  twoIsPostage?: Flag
  twoExpressCompany?: number
  twoPostMoney?: Money
  isBargaining?: Flag
  /** 0: it comes at `estimatedDeliveryTime`. */
  isStock?: Flag
  /** Items of the dictionaries `loose_score` and `record_score`. */
  coatRating?: Id
  recordRating?: Id
  /** JSON text of the related artists of merchandise. */
  star?: string
}

interface ListingTexts {
  title?: string
  brief?: string
  /** All pictures; the first is the cover. */
  files?: string[]
  /** HTML. */
  editorContent?: string
  cateName?: string
  categoryId?: Id
  skuList?: ListedSku[]
  isOfficial?: Flag
  /** The appraisal that the seller pays for. */
  isAppraisal?: Flag
  isSellerFreight?: Flag
  appraisalType?: number
  estimatedDeliveryTime?: string
  label?: string
}

/** A listing as it is sent; whatever else was read of it goes back as well. Of a record it names album and version. */
export type ListingDraft = ListingTexts &
  ListingTerms & {
    id?: Id
    pic?: string
    categoryList?: Id[][]
    recordLibraryPid?: Id
    recordLibraryId?: Id
    isAudit?: 0
  }

/** The same as it is read. */
export interface StoredListing extends ListingTexts {
  /** A server may leave it out. */
  id?: Id
  category?: Id[][]
  library?: Pick<RecordEntry, 'id' | 'title'>
  recordLibrary?: Pick<RecordEntry, 'id' | 'title' | 'star' | 'fieldMap'>
  productLibrary?: ListingTerms
}

/** A listing in a list of one's own. */
export interface ListingRow extends Listing {
  versionFieldMap?: RecordEntry['fieldMap']
  brief?: string
  /** See ShelfState and ExamineState. */
  state?: number
  isExamine?: number
  failedMsg?: string
}

/** What sending a record to the appraisal centre costs, by its courier. */
export interface AppraisalLeg {
  FREIGHT_2?: Money
  FREIGHT_3?: Money
}
