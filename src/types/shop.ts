import type { AuthenticationMsg, Code, Flag, Id, Money } from './account'
import type { RecordEntry, VersionPrice } from './catalogue'

/** Whose store it is to the user; a small shop lies in another store. */
export const StoreType = { home: 1, lastOrder: 2, head: 3, other: 4, smallShop: 5 } as const

/** A store, or a small shop (type 5) that a store carries. */
export interface Merchant {
  id: Id
  title: string
  type: number
  /** The store that carries a small shop. */
  merchantDTO?: Merchant
  isBusiness: boolean
  isDefault?: Flag
  lat?: number
  lng?: number
  logo?: string
  phone?: string
  address?: string
  /** From when until when it is open: "10:00-22:00". */
  businessTime?: string
  /** Whether goods can be picked up there. */
  isGoods?: Flag
  /** 0: it has no printer for receipts. */
  printer?: Flag
  /** How far it delivers by itself, in kilometres; with `isDistance` 1 addresses beyond can't be chosen. */
  distance?: number
  isDistance?: Flag
  /** Added by the app: until when the stored record counts as current, in milliseconds. */
  time?: number
  /** The distance from the user in metres, and in kilometres. Lists of stores bring it, elsewhere the app adds it. */
  mDistance?: number
  range?: number
}

/**
 * What a page offers (`defineExpose`) that has a store chosen. The list of stores writes the choice into it, both as the
 * store and as the ids with which the page asks; of a small shop `merchantId` is the store that carries it.
 */
export interface StoreHolder {
  merchant?: Merchant
  merchantId?: string
  query: { merchantId?: string; shopId?: string }
  /** Whether the page loads anew when it shows. */
  freshen: boolean
  /** A page that was opened by a program code keeps the prices of the code's store: the list then sets `switch` to false. */
  scene?: string
  switch: boolean
}

/** How goods reach the buyer. Products and cart lines offer several, as the JSON text of a list; an order has one. */
export const DeliveryMode = { pickup: 1, mail: 2, sameCity: 3, ownCourier: 4 } as const
export type DeliveryMode = (typeof DeliveryMode)[keyof typeof DeliveryMode]

/** Goods with rules of their own; all others have no such code. */
export const OtcFlag = { prescription: 1, overseas: 5 } as const

/** Who sends the goods: the store at once, or a supplier, from whom nothing can be picked up. */
export const Timeliness = { other: 0, atOnce: 1, bySupplier: 2 } as const

/** What `expressCompany` names. */
export const ShippingOption = { collect: 1, ordinary: 2, express: 3 } as const

/** How far the user has come with an offer for a product. */
export const OfferState = { pending: 0, agreed: 1, refused: 2, open: 3, closed: 4 } as const
export type OfferState = (typeof OfferState)[keyof typeof OfferState]

/** A value of a specification: "海盐蓝". */
export interface Specification {
  value: string
}

/** The catalogue version that a product is a copy of. */
export interface BoundRecord extends Pick<RecordEntry, 'id' | 'title' | 'star' | 'fieldMap'> {
  /** JSON text of the list of the artists' ids. */
  starId: string
}

/** How a copy is sold, and in which condition it is. */
export interface ProductToLibrary {
  /** The names of the grades of the disc and of its sleeve, and the short remarks that lists show. */
  recordRatingName?: string
  coatRatingName?: string
  recordRatingRemarks?: string
  coatRatingRemarks?: string
  /** What the grades mean, HTML; the texts ending in "One" are those for vinyl. */
  recordRatingContent?: string
  recordRatingContentOne?: string
  coatRatingContent?: string
  coatRatingContentOne?: string
  /** On goods without a catalogue entry: JSON text of the list of related artists. */
  star?: string
  /** Postage is included. */
  isPostage?: Flag
  /** See ShippingOption. */
  expressCompany?: number
  postMoney?: Money
  /** The seller offers to have copies appraised, and which appraisals (see AppraisalType). */
  isSellerFreight?: Flag
  appraisalType?: number
  /** Sold with an appraisal. */
  isAppraisal?: Flag
  /** Buyers may make an offer. */
  isBargaining?: Flag
}

/** A shop product as lists show it. */
export interface Product {
  id: Id
  pic: string
  title: string
  salePrice: Money
  /** From the cheapest to the dearest SKU. */
  minSalePrice?: Money
  maxSalePrice?: Money
  /** What this user pays: less than `salePrice` for members. */
  actualPrice: Money
  /** What members pay; null when members pay the same. */
  membersPrice?: Money | null
  /** The reference price, shown struck through. */
  marketPrice?: Money
  /** What is in stock. Orders that haven't been shipped have taken `payQuantity` of it. */
  stock: number
  payQuantity?: number
  sellStock?: number
  /** 1: a copy of the version `record`. 0: other goods. */
  isPeriphery: Flag
  record?: BoundRecord
  categoryNames?: { name: string; pName?: string }[]
  productToLibrary?: ProductToLibrary
  /** JSON text of a list of DeliveryMode. */
  deliverWay?: string
  /** See OtcFlag and Timeliness. */
  isOtc?: number
  isTimely?: number
  /** When goods that aren't there yet will be sent; the text is there on presale goods only. */
  estimatedDeliveryTime?: string
  estimatedDeliveryTimeStr?: string
  /** The most that one purchase may hold; 0 or absent: no limit. */
  maxBuy?: number
  /** An official release: one copy for each purchase. */
  isOfficial?: Flag
  /** 2: paid with `integral` points and the price. */
  mode?: number
  integral?: number
  /** What promoters earn by it, in lists. */
  commission?: Money
  /** A line about them, mostly on goods of the points shop. */
  brandName?: string
  brief?: string
  /** The chosen SKU with its values as one text; the SKU chooser writes them, as it does the prices. */
  skuId?: Id
  properties?: string
  /** The activity's product that the chosen SKU is. In an activity its price holds for everybody. */
  actId?: Id
}

/** Goods that the user has looked at, once for each day. */
export interface VisitedProduct extends Product {
  /** The day, as 2026-03-09. */
  createDate: string
}

/** A product on its own page. */
export interface ProductDetail extends Product {
  images?: string[]
  /** HTML. */
  detail: string
  /** 1: on sale, 2: taken off the shelf. */
  state: number
  /** How many goods the user has in the cart. */
  count: number
  isCollect: boolean
  skuId: Id
  propertiesList?: Specification[]
  /** The user who sells it; absent on the shop's own goods. */
  userId?: Id
  supplierModel?: Supplier
  negotiateState: OfferState
  /** After a refusal another offer may be made. */
  isBargain?: boolean
  /** What the user earns by recommending it; `isMeCommission` 1 picks the second figure. */
  isMeCommission?: number
  oneCommission?: Money
  twoCommission?: Money
  serviceShopRate?: Money
  /** It is in the user's small shop. */
  isJoinShop: boolean
}

export interface Supplier {
  id: Id
  name: string
  businessScope?: string
}
/** A supplier on their own page. */
export interface SupplierDetail extends Supplier {
  /** Set when the business scope is long. */
  fanwei?: Code
  /** 1: has a business licence. */
  haveLicenseNo?: Code
  number?: string
  /** The region. */
  areaAdd?: string
}

/** A user as a seller. The values of the user's own records are absent for those from whom the user hides them. */
export interface SellerMessage extends VersionPrice {
  name: string
  avatar: string
  authenticationMsg?: AuthenticationMsg
  /** How buyers have rated the seller, and the goods. */
  avgOrderScore?: number
  avgScore?: number
}

/** What a user offers in the shop, where `productId` sells it. */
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
/** Which kind of listings is asked for. */
export const ListingKind = { records: 4, merchandise: 5 } as const

export const NO_SPECIFICATIONS = 'DEFAULT_SKU'

/** One way in which a product can be bought. */
export interface Sku {
  skuId: Id
  /** JSON text of a list of SkuProperty; -1 or "DEFAULT_SKU" when the product has no specifications. */
  properties: string | number
  stock: number
  salePrice: Money
  actualPrice: Money
  marketPrice?: Money
  skuPic?: string
  /** The activity product, when the SKUs were asked for an activity. */
  apId?: Id
}
/** The value of one specification group; two groups may have the same values. */
export interface SkuProperty extends Specification {
  id: Id
}
/** A specification group with its values. */
export interface SkuParam {
  id: Id
  paramName: string
  params?: string[]
}

export interface ProductCategory {
  id: number
  title: string
  /** 0 at the top. */
  pid: number
  icon?: string
}

/** How the reviews of a product turned out: their average, and how many of each kind there are. */
export interface ReviewStatistics {
  productRating: number
  ratingAll: number
  ratingGood: number
  ratingMedium: number
  ratingBad: number
}

/** A page of chosen goods under a subject of the operator. */
export interface SpecialTopic {
  id: Id
  title?: string
  pic?: string
  /** The banners that stand above the goods. */
  bannerGroupId?: Id
  backgroundColor?: string
  /** Its look: "1" or "2". */
  displayStyle?: Code
  /** How many goods stand side by side: "1" to "3". */
  lineNumber?: Code
  products?: Product[]
}
