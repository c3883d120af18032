import type { AuthenticationMsg, Code, Flag, Id, Money } from './account'
import type { RecordEntry, VersionPrice } from './catalogue'

/** Relation of a store to the user. `smallShop` is a small shop within another store. */
export const StoreType = { home: 1, lastOrder: 2, headquarters: 3, other: 4, smallShop: 5 } as const

/** Store, or a small shop (`type` 5) that belongs to a store. */
export interface Merchant {
  id: Id
  title: string
  type: number
  /** Small shops only: the store that it belongs to. */
  merchantDTO?: Merchant
  isBusiness: boolean
  isDefault?: Flag
  lat?: number
  lng?: number
  logo?: string
  phone?: string
  address?: string
  /** Opening hours, "10:00-22:00". */
  businessTime?: string
  /** 0: no pickup. */
  isGoods?: Flag
  /** 0: the store has no receipt printer. */
  printer?: Flag
  /**
   * Delivery radius of the store's own courier, in km. With `isDistance: 1`, addresses outside it can't be selected.
   */
  distance?: number
  isDistance?: Flag
  /** Set by the app: expiry time of the cached store, in ms. */
  time?: number
  /**
   * Distance from the user in metres (`mDistance`) and kilometres (`range`). Included in store lists, otherwise
   * calculated by the app.
   */
  mDistance?: number
  range?: number
}

/**
 * Fields that a page exposes with `defineExpose` to let the user choose a store. The store list writes the selection to
 * `merchant` and to the ids that the page sends in its requests. For a small shop, `merchantId` is the store that it
 * belongs to.
 */
export interface StoreHolder {
  merchant?: Merchant
  merchantId?: string
  query: { merchantId?: string; shopId?: string }
  /** Whether the page reloads its data in `onShow`. */
  freshen: boolean
  /**
   * A page opened from a mini program code (`scene`) keeps the prices of that store. The store list sets `switch` to
   * false after a selection.
   */
  scene?: string
  switch: boolean
}

/** Delivery method. Products and cart lines have a list of them as JSON text, orders have one. */
export const DeliveryMode = { pickup: 1, mail: 2, sameCity: 3, ownCourier: 4 } as const
export type DeliveryMode = (typeof DeliveryMode)[keyof typeof DeliveryMode]

/** Product types with special rules. Ordinary products have no such code. */
export const OtcFlag = { prescription: 1, overseas: 5 } as const

/** Who ships the product: the store immediately, or a supplier. Supplier products can't be picked up. */
export const Timeliness = { other: 0, atOnce: 1, bySupplier: 2 } as const

/** Values of `expressCompany`. */
export const ShippingOption = { collect: 1, ordinary: 2, express: 3 } as const

/**
 * State of the user's price offer for a product. `open`: the user can make an offer; `closed`: the product doesn't
 * accept offers.
 */
export const OfferState = { pending: 0, agreed: 1, refused: 2, open: 3, closed: 4 } as const
export type OfferState = (typeof OfferState)[keyof typeof OfferState]

/** Selected value of a specification, such as "海盐蓝". */
export interface Specification {
  value: string
}

/** Catalogue version that a product is a copy of. */
export interface BoundRecord extends Pick<RecordEntry, 'id' | 'title' | 'star' | 'fieldMap'> {
  /** JSON text of the artists' ids. */
  starId: string
}

/** Selling terms and condition of a copy. */
export interface ProductToLibrary {
  /** Grades of the disc (`record…`) and the sleeve (`coat…`), with short remarks for lists. */
  recordRatingName?: string
  coatRatingName?: string
  recordRatingRemarks?: string
  coatRatingRemarks?: string
  /** Explanations of the grades, HTML. Texts ending in "One" are for vinyl. */
  recordRatingContent?: string
  recordRatingContentOne?: string
  coatRatingContent?: string
  coatRatingContentOne?: string
  /** Products without a catalogue entry only: JSON text of the related artists. */
  star?: string
  /** 1: free shipping. */
  isPostage?: Flag
  /** One of `ShippingOption`. */
  expressCompany?: number
  postMoney?: Money
  /** 1: the seller pays for an appraisal. `appraisalType` is one of `AppraisalType`. */
  isSellerFreight?: Flag
  appraisalType?: number
  /** 1: sold with an appraisal. */
  isAppraisal?: Flag
  /** 1: buyers can make price offers. */
  isBargaining?: Flag
}

export interface Product {
  id: Id
  pic: string
  title: string
  salePrice: Money
  /** Lowest and highest price of the SKUs. */
  minSalePrice?: Money
  maxSalePrice?: Money
  /** Price for the current user; lower than `salePrice` for members. */
  actualPrice: Money
  /** Price for members; null if there is no discount. */
  membersPrice?: Money | null
  /** Reference price, displayed struck through. */
  marketPrice?: Money
  /** Total stock, including `payQuantity` units reserved by orders that haven't shipped yet. */
  stock: number
  payQuantity?: number
  sellStock?: number
  /** 1: copy of the catalogue version `record`, 0: other product. */
  isPeriphery: Flag
  record?: BoundRecord
  categoryNames?: { name: string; pName?: string }[]
  productToLibrary?: ProductToLibrary
  /** JSON text of a `DeliveryMode[]`. */
  deliverWay?: string
  /** One of `OtcFlag`, and one of `Timeliness`. */
  isOtc?: number
  isTimely?: number
  /** Presale products: expected shipping date, and its text for display. */
  estimatedDeliveryTime?: string
  estimatedDeliveryTimeStr?: string
  /** Maximum quantity per purchase; 0 or absent means no limit. */
  maxBuy?: number
  /** 1: official release, limited to one copy per purchase. */
  isOfficial?: Flag
  /** 2: paid with `integral` points in addition to the price. */
  mode?: number
  integral?: number
  /** Lists only: the promoter's commission. */
  commission?: Money
  /** Short description, mostly for products in the points shop. */
  brandName?: string
  brief?: string
  /** Selected SKU and its specifications as text. Set by the SKU picker, like the prices. */
  skuId?: Id
  properties?: string
  /**
   * Id of the activity product, if the selected SKU is part of an activity. The activity price applies to all users.
   */
  actId?: Id
}

/** Product in the browsing history, listed once per day. */
export interface VisitedProduct extends Product {
  /** Day of the visit, "2026-03-09". */
  createDate: string
}

export interface ProductDetail extends Product {
  images?: string[]
  /** HTML. */
  detail: string
  /** 1: on sale, 2: no longer on sale. */
  state: number
  /** Number of items in the user's cart. */
  count: number
  isCollect: boolean
  skuId: Id
  propertiesList?: Specification[]
  /** User who sells the product; absent for the shop's own products. */
  userId?: Id
  supplierModel?: Supplier
  negotiateState: OfferState
  /** Whether the user can make another offer after a rejection. */
  isBargain?: boolean
  /** Commission for recommending the product: `twoCommission` if `isMeCommission` is 1, otherwise `oneCommission`. */
  isMeCommission?: number
  oneCommission?: Money
  twoCommission?: Money
  serviceShopRate?: Money
  /** Whether the product is in the user's small shop. */
  isJoinShop: boolean
}

export interface Supplier {
  id: Id
  name: string
  businessScope?: string
}
export interface SupplierDetail extends Supplier {
  /** Set if the business scope is long and may need to be collapsed. */
  fanwei?: Code
  /** 1: has a business licence. */
  haveLicenseNo?: Code
  number?: string
  /** Region. */
  areaAdd?: string
}

/**
 * User as a seller. The price fields are the value of the user's own records; absent if the user hides it from the
 * viewer.
 */
export interface SellerMessage extends VersionPrice {
  name: string
  avatar: string
  authenticationMsg?: AuthenticationMsg
  /** Average rating by buyers: of the seller, and of the products. */
  avgOrderScore?: number
  avgScore?: number
}

/** User's offer in the shop. `productId` is the product that sells it. */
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
  productId: Id
}
/** Filter for the type of listings. */
export const ListingKind = { records: 4, merchandise: 5 } as const

export const NO_SPECIFICATIONS = 'DEFAULT_SKU'

export interface Sku {
  skuId: Id
  /** JSON text of a `SkuProperty[]`; -1 or "DEFAULT_SKU" if the product has no specifications. */
  properties: string | number
  stock: number
  salePrice: Money
  actualPrice: Money
  marketPrice?: Money
  skuPic?: string
  /** Id of the activity product, if the SKUs were requested for an activity. */
  apId?: Id
}
/** Value of a specification group. `id` is needed because two groups can have the same values. */
export interface SkuProperty extends Specification {
  id: Id
}
/** Specification group, such as the colour, with its values. */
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

/** Average rating of a product, and the number of reviews by rating. */
export interface ReviewStatistics {
  productRating: number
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
  bannerGroupId?: Id
  backgroundColor?: string
  /** Layout: "1" or "2". */
  displayStyle?: Code
  /** Products per row: "1" to "3". */
  lineNumber?: Code
  products?: Product[]
}
