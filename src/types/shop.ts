import type { Id } from './account'

/** A store, or a small shop (type 5) that a store carries. */
export interface Merchant {
  id: Id
  title: string
  type: number
  /** The store that carries a small shop. */
  merchantDTO?: Merchant
  isBusiness: boolean
  isDefault?: 0 | 1
  lat?: number
  lng?: number
  logo?: string
  phone?: string
  address?: string
  businessTime?: string
  /** Whether goods can be picked up there. */
  isGoods?: 0 | 1
  /** Added by the app: until when the stored record counts as current, in milliseconds. */
  time?: number
  /** Added by the app: distance from the user in metres, and in whole kilometres. */
  mDistance?: number
  range?: number
}

/** A shop product as the product query answers it. */
export interface Product {
  id: Id
  pic: string
  title: string
  salePrice: number | string
  marketPrice?: number | string
  sellStock?: number
  categoryNames?: { pName: string; name: string }[]
  /** The link to the catalogue entry, with the remarks of the condition grades. */
  productToLibrary?: { recordRatingRemarks?: string; coatRatingRemarks?: string }
}
