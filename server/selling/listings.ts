import type { ListingDraft } from '../../src/types/consignment'
import { ApiError } from '../apiError'
import { type Row, Table } from '../table'

/** A user's listing. Its product exists from the start and goes on sale when the review accepts the listing. */
export interface Listing {
  userId: number
  productId: number
  /** One of `ExamineState`. */
  isExamine: number
  /** Why the review rejected the listing. */
  failedMsg?: string
  /** The submitted form; absent for samples. */
  draft?: ListingDraft
}

export const LISTING_NOT_FOUND = '该寄卖商品不存在或已删除'

export class Listings extends Table<Listing> {
  constructor() {
    super(LISTING_NOT_FOUND)
  }
  /** Newest first. */
  ofUser = (ownerId: number) =>
    this.all()
      .filter(({ userId }) => userId === ownerId)
      .reverse()
  getOwn(ownerId: number, id: number): Row<Listing> {
    const listing = this.find(id)
    if (listing?.userId !== ownerId) throw new ApiError(LISTING_NOT_FOUND)
    return listing
  }
}
