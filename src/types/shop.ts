import type { Certifications, Code, Flag, Id, Money } from './account'
import type { RecordEntry, VersionPrice } from './catalogue'

/** Type of a store, for the signed-in user. */
export const StoreType = {
  /** Store to which the user is assigned. */
  home: 1,
  /** Store of the user's last order. */
  lastOrder: 2,
  headquarters: 3,
  other: 4,
  /** Small shop of a distributor. It belongs to another store. */
  smallShop: 5,
} as const

/** Store or small shop. */
export interface Merchant {
  id: Id
  title: string
  /** One of `StoreType`. */
  type: number
  /** Small shops only: the store to which the small shop belongs. */
  merchantDTO?: Merchant
  /** Whether the store is open. */
  isBusiness: boolean
  isDefault?: Flag
  lat?: number
  lng?: number
  logo?: string
  phone?: string
  address?: string
  /** Opening hours, "10:00-22:00". */
  businessTime?: string
  /** 0: orders can't be picked up in the store. */
  isGoods?: Flag
  /** 0: the store has no receipt printer. */
  printer?: Flag
  /** Delivery radius of the store's own courier, in km. */
  distance?: number
  /** 1: addresses outside the delivery radius can't be selected. */
  isDistance?: Flag
  /** Time at which the store expires in the app's cache, in ms since 1970. Set by the app. */
  time?: number
  /** Distance from the user in metres, if known. */
  mDistance?: number
  /** Distance from the user in kilometres, if known. */
  range?: number
}

/**
 * Fields that a page exposes with `defineExpose` to let the user choose a store or a small shop. The store list writes
 * the selection to `merchant`, `merchantId` and `query`. For a small shop, `merchantId` is the store it belongs to.
 */
export interface StoreHolder {
  merchant?: Merchant
  merchantId?: string
  /** Query parameters of the page. `shopId` is the id of the small shop. */
  query: { merchantId?: string; shopId?: string }
  /** Whether the page reloads its data when it becomes the active page. */
  freshen: boolean
  /** Text of the mini program code that has opened the page. */
  scene?: string
  /**
   * Whether the page shows the prices of the selected store. If the page has a `scene`, the store list sets this to
   * false, so that the prices stay the same.
   */
  switch: boolean
}

/** Value of `mode` in products of the points shop: the buyer pays points in addition to the price. */
export const PAID_WITH_POINTS = 2

/** Delivery method of an order. The available methods are in the field `deliverWay` of products and cart lines. */
export const DeliveryMode = { pickup: 1, mail: 2, sameCity: 3, ownCourier: 4 } as const
export type DeliveryMode = (typeof DeliveryMode)[keyof typeof DeliveryMode]

/** Products with special rules, such as prescription medicine. Value of `isOtc`; other products have another value. */
export const OtcFlag = { prescription: 1, overseas: 5 } as const

/** Who ships a product, and when. Value of `isTimely`. */
export const Timeliness = {
  other: 0,
  /** The store ships the product immediately. */
  atOnce: 1,
  /** The seller ships the product, so it can't be picked up in the store. */
  bySupplier: 2,
} as const

/** How a seller ships a product. Value of `expressCompany`. */
export const ShippingOption = {
  /** The recipient pays for the shipping. */
  collect: 1,
  ordinary: 2,
  express: 3,
} as const

/** State of a product, or of an offer, in a price negotiation. */
export const OfferState = {
  pending: 0,
  agreed: 1,
  refused: 2,
  /** The user hasn't made an offer yet. */
  open: 3,
  /** Buyers can't make offers for the product. */
  closed: 4,
} as const
export type OfferState = (typeof OfferState)[keyof typeof OfferState]

/** Value of a specification, such as "海盐蓝" for the colour. */
export interface Specification {
  value: string
}

/** Version in the catalogue, if the product is a copy of one. */
export interface VersionOfProduct extends Pick<RecordEntry, 'id' | 'title' | 'star' | 'fieldMap'> {
  /** JSON text of the artists' ids. */
  starId: string
}

/**
 * Condition and selling terms of a product. Fields that start with `record` are about the disc, those that start with
 * `coat` about the sleeve.
 */
export interface ConditionAndTerms {
  /** Grade of the condition. */
  recordRatingName?: string
  coatRatingName?: string
  /** Short explanation of the grade for lists. */
  recordRatingRemarks?: string
  coatRatingRemarks?: string
  /** Full explanation of the grade, HTML. */
  recordRatingContent?: string
  coatRatingContent?: string
  /** Like `recordRatingContent`, for vinyl records. */
  recordRatingContentOne?: string
  coatRatingContentOne?: string
  /** Products without a catalogue entry only: JSON text of the related artists. */
  star?: string
  /** 1: free shipping. */
  isPostage?: Flag
  /** One of `ShippingOption`. */
  expressCompany?: number
  /** Shipping cost. */
  postMoney?: Money
  /** 1: the seller pays for an appraisal. */
  isSellerFreight?: Flag
  appraisalType?: number
  /** 1: sold with an appraisal. */
  isAppraisal?: Flag
  /** 1: buyers can make price offers. */
  isBargaining?: Flag
}

/** Product in a list. */
export interface Product {
  id: Id
  pic: string
  title: string
  salePrice: Money
  /** Lowest price of the SKUs. */
  minSalePrice?: Money
  /** Highest price of the SKUs. */
  maxSalePrice?: Money
  /** Price for the current user; lower than `salePrice` for members. */
  actualPrice: Money
  /** Price for members; null if there is no discount. */
  membersPrice?: Money | null
  /** Reference price, displayed struck through. */
  marketPrice?: Money
  /** Total stock, including the units in `payQuantity`. */
  stock: number
  /** Number of units reserved by orders that haven't shipped yet. */
  payQuantity?: number
  /** Number of units sold. */
  sellStock?: number
  /** 1: copy of the catalogue version `record`, 0: other product. */
  isPeriphery: Flag
  record?: VersionOfProduct
  /** `pName` is the name of the parent category. */
  categoryNames?: { name: string; pName?: string }[]
  productToLibrary?: ConditionAndTerms
  /** JSON text of a `DeliveryMode[]`. */
  deliverWay?: string
  /** One of `OtcFlag`. */
  isOtc?: number
  /** One of `Timeliness`. */
  isTimely?: number
  /** Presale products only: expected shipping date. */
  estimatedDeliveryTime?: string
  /** Presale products only: expected shipping date as displayed. */
  estimatedDeliveryTimeStr?: string
  /** Maximum quantity per purchase; 0 or absent means no limit. */
  maxBuy?: number
  /** 1: official release, limited to one copy per purchase. */
  isOfficial?: Flag
  /** `PAID_WITH_POINTS` in the points shop. */
  mode?: number
  /** Price in points. */
  integral?: number
  /** Lists only: commission of the signed-in distributor for a sale. */
  commission?: Money
  brandName?: string
  brief?: string
  /** Id of the selected SKU. When the user selects one, the app sets it, `properties` and the prices. */
  skuId?: Id
  /** Specifications of the selected SKU, for display. */
  properties?: string
  /** Id of the activity product, despite the name, if the selected SKU is part of an activity. */
  actId?: Id
}

/** Product in the user's browsing history. */
export interface VisitedProduct extends Product {
  /** Day of the visit, "2026-03-09". */
  createDate: string
}

/** Product on its own page. */
export interface ProductDetail extends Product {
  images?: string[]
  /** HTML. */
  detail: string
  /** 1: on sale, 2: no longer on sale. */
  state: number
  /** Number of items in the user's cart. */
  count: number
  /** Whether the product is one of the user's favourites. */
  isCollect: boolean
  skuId: Id
  propertiesList?: Specification[]
  /** User who sells the product; absent for the shop's own products. */
  userId?: Id
  supplierModel?: Supplier
  negotiateState: OfferState
  /** Whether the user can make another price offer after a rejection. */
  isBargain?: boolean
  /** Which commission the signed-in distributor gets for a sale. 1: `twoCommission`, otherwise `oneCommission`. */
  isMeCommission?: Code
  oneCommission?: Money
  twoCommission?: Money
  /** Fee that the owner of a small shop gets for a sale in it. */
  serviceShopRate?: Money
  /** Whether the product is in the user's small shop. */
  isJoinShop: boolean
}

/** Seller, as shown with their products. */
export interface Supplier {
  id: Id
  name: string
  businessScope?: string
}
/** Seller on their own page. */
export interface SupplierDetail extends Supplier {
  /** Set if `businessScope` may be too long to be shown in full. */
  fanwei?: Code
  /** 1: has a business licence. */
  haveLicenseNo?: Code
  number?: string
  /** Region. */
  areaAdd?: string
}

/**
 * User as a seller. The fields inherited from `VersionPrice` contain the value of the user's own records; they are
 * missing if the user hides it.
 */
export interface SellerProfile extends VersionPrice {
  name: string
  avatar: string
  authenticationMsg?: Certifications
  /** Average score that buyers have given the seller. */
  avgOrderScore?: number
  /** Average score that buyers have given the seller's products. */
  avgScore?: number
}

/** Record or merchandise that a user sells in the shop. */
export interface Listing extends Pick<
  Product,
  | 'pic'
  | 'title'
  | 'isPeriphery'
  | 'record'
  | 'productToLibrary'
  | 'categoryNames'
  | 'sellStock'
  | 'salePrice'
  | 'marketPrice'
> {
  id: Id
  /** Id of the shop's product that was created for the listing. */
  productId: Id
}
/** Type of a listing, for filters. */
export const ListingKind = { records: 4, merchandise: 5 } as const

/** Sent instead of the specifications of a product that has none. */
export const NO_SPECIFICATIONS = 'DEFAULT_SKU'

/** Variant of a product, with its own price and stock. */
export interface Sku {
  skuId: Id
  /** JSON text of a `SkuProperty[]`; -1 or `NO_SPECIFICATIONS` if the product has no specifications. */
  properties: string | number
  stock: number
  salePrice: Money
  actualPrice: Money
  marketPrice?: Money
  skuPic?: string
  /** Id of the activity product, if the SKUs were requested for an activity. */
  apId?: Id
}
/** Value of a specification for a SKU. */
export interface SkuProperty extends Specification {
  /** Id of the `SkuParam` to which the value belongs. */
  id: Id
}
/** Specification, such as the colour, with all its values. */
export interface SkuParam {
  id: Id
  paramName: string
  params?: string[]
}

export interface ProductCategory {
  id: number
  title: string
  /** 0 for top-level categories. */
  pid: number
  icon?: string
}

/** Reviews of a product or a user. */
export interface ReviewStatistics {
  /** Average rating. */
  productRating: number
  /** Number of reviews. */
  ratingAll: number
  ratingGood: number
  ratingMedium: number
  ratingBad: number
}

/** Page with products selected by the operator. */
export interface SpecialTopic {
  id: Id
  title?: string
  pic?: string
  /** Id of the group of banners at the top of the page. */
  bannerGroupId?: Id
  backgroundColor?: string
  /** Layout of the page: "1" or "2". */
  displayStyle?: Code
  /** Products per row: "1" to "3". */
  lineNumber?: Code
  products?: Product[]
}
