/** Listings of users in the shop: copies of records, and merchandise. */
import type { Flag, Id, Money } from './account'
import type { RecordEntry } from './catalogue'
import type { Listing } from './shop'

export const ExamineState = { waiting: 0, accepted: 1, refused: 2 } as const
export const ShelfState = { onSale: 1, notOnSale: 2 } as const

/** Listings have a single SKU, with `properties` "DEFAULT_SKU". */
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

/** Shipping, condition and price negotiation. */
export interface ListingTerms {
  /** 1: free shipping. */
  isPostage?: Flag
  /** One of `ShippingOption`. */
  expressCompany?: number
  postMoney?: Money
  /** The same for shipping to the appraisal centre. */
  twoIsPostage?: Flag
  twoExpressCompany?: number
  twoPostMoney?: Money
  isBargaining?: Flag
  /** 0: presale, available at `estimatedDeliveryTime`. */
  isStock?: Flag
  /** Ids from the dictionaries `loose_score` (sleeve) and `record_score` (disc). */
  coatRating?: Id
  recordRating?: Id
  /** Merchandise only: JSON text of the related artists. */
  star?: string
}

interface ListingTexts {
  title?: string
  brief?: string
  /** Image URLs; the first is the cover. */
  files?: string[]
  /** HTML. */
  editorContent?: string
  cateName?: string
  categoryId?: Id
  skuList?: ListedSku[]
  isOfficial?: Flag
  /** Appraisal paid by the seller. `appraisalType` is one of `AppraisalType`. */
  isAppraisal?: Flag
  isSellerFreight?: Flag
  appraisalType?: number
  estimatedDeliveryTime?: string
  label?: string
}

/**
 * Listing in a request. Fields that were loaded but aren't edited must be sent back. For a record, `recordLibraryPid`
 * is the album and `recordLibraryId` the version.
 */
export type ListingDraft = ListingTexts &
  ListingTerms & {
    id?: Id
    pic?: string
    categoryList?: Id[][]
    recordLibraryPid?: Id
    recordLibraryId?: Id
    isAudit?: 0
  }

/** Listing in a response. */
export interface StoredListing extends ListingTexts {
  /** Some servers leave it out. */
  id?: Id
  category?: Id[][]
  library?: Pick<RecordEntry, 'id' | 'title'>
  recordLibrary?: Pick<RecordEntry, 'id' | 'title' | 'star' | 'fieldMap'>
  productLibrary?: ListingTerms
}

/** Row in the user's own list of listings. */
export interface ListingRow extends Listing {
  versionFieldMap?: RecordEntry['fieldMap']
  brief?: string
  /** `state` is one of `ShelfState`, `isExamine` one of `ExamineState`. */
  state?: number
  isExamine?: number
  failedMsg?: string
}

/** Shipping cost to the appraisal centre by `ShippingOption`: 2 ordinary, 3 express. */
export interface AppraisalShippingCosts {
  FREIGHT_2?: Money
  FREIGHT_3?: Money
}
