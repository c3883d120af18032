/** Listings: what users sell in the shop, which can be copies of records or merchandise. */
import type { Flag, Id, Money } from './account'
import type { RecordEntry } from './catalogue'
import type { Listing } from './shop'

/** State of a listing in the operator's review. */
export const ExamineState = { waiting: 0, accepted: 1, refused: 2 } as const
export const ShelfState = { onSale: 1, notOnSale: 2 } as const

/** Price and stock of a listing. A listing has a single SKU, whose `properties` are "DEFAULT_SKU". */
export interface ListedSku {
  skuCode?: string
  stock?: number | string
  salePrice?: Money
  marketPrice?: Money
  properties?: string
  isDefault?: Flag
  state?: number
  costPrice?: Money
  /** Same as `stock`. Sent with every edit, and with some new listings. */
  stockUpdate?: number | string
  /** Same as `salePrice`. Sent with every edit, and with some new listings. */
  salePriceUpdate?: Money
  /** Sent as 0 together with `stockUpdate` and `salePriceUpdate`. */
  isSave?: Flag
}

/** Shipping, condition and price negotiation. */
export interface ListingTerms {
  /** 1: free shipping. */
  isPostage?: Flag
  /** One of `ShippingOption`. */
  expressCompany?: number
  postMoney?: Money
  /** 1: the buyer doesn't pay for shipping to the appraisal centre. */
  twoIsPostage?: Flag
  /** How the seller ships to the appraisal centre, one of `ShippingOption`. */
  twoExpressCompany?: number
  /** Cost of shipping to the appraisal centre. */
  twoPostMoney?: Money
  /** 1: buyers can make price offers. */
  isBargaining?: Flag
  /** 0: presale, available at `estimatedDeliveryTime`. */
  isStock?: Flag
  /** Condition of the sleeve: id from the dictionary `loose_score`. */
  coatRating?: Id
  /** Condition of the disc: id from the dictionary `record_score`. */
  recordRating?: Id
  /** Merchandise only: JSON text of the related artists. */
  star?: string
}

/** Fields of a listing that requests and responses have in common. */
interface ListingFields {
  title?: string
  brief?: string
  /** Image URLs; the first is the cover. */
  files?: string[]
  /** HTML. */
  editorContent?: string
  cateName?: string
  categoryId?: Id
  skuList?: ListedSku[]
  /** 1: the seller is the official publisher of the goods. */
  isOfficial?: Flag
  /** 1: sold with an appraisal. */
  isAppraisal?: Flag
  /** 1: the seller pays for the appraisal. */
  isSellerFreight?: Flag
  appraisalType?: number
  estimatedDeliveryTime?: string
  label?: string
}

/** Listing in a request: a new one or, with `id`, a change to an existing one, with all its fields. */
export type ListingDraft = ListingFields &
  ListingTerms & {
    id?: Id
    pic?: string
    categoryList?: Id[][]
    /** Records only: id of the album. */
    recordLibraryPid?: Id
    /** Records only: id of the version. */
    recordLibraryId?: Id
    isAudit?: 0
  }

/** Listing in the response for a single listing. */
export interface StoredListing extends ListingFields {
  /** Some servers leave it out. */
  id?: Id
  category?: Id[][]
  library?: Pick<RecordEntry, 'id' | 'title'>
  recordLibrary?: Pick<RecordEntry, 'id' | 'title' | 'star' | 'fieldMap'>
  productLibrary?: ListingTerms
}

/** Listing in the list of the user's own listings. */
export interface ListingRow extends Listing {
  versionFieldMap?: RecordEntry['fieldMap']
  brief?: string
  /** One of `ShelfState`. */
  state?: number
  /** One of `ExamineState`. */
  isExamine?: number
  /** Reason for the rejection. */
  failedMsg?: string
}

/** Cost of shipping to the appraisal centre, for each `ShippingOption`. */
export interface AppraisalShippingCosts {
  /** Ordinary. */
  FREIGHT_2?: Money
  /** Express. */
  FREIGHT_3?: Money
}
