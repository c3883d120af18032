import { ListingKind } from '@/types/shop'

/** Types of goods on a user's shop page. Each has its own tab. */
export const GoodsType = { ...ListingKind, soldOut: 8 } as const
export type GoodsType = (typeof GoodsType)[keyof typeof GoodsType]
