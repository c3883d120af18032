import type { ListingDraft } from '../../src/types/consignment'
import { Refusal } from '../refusal'
import { type Row, Table } from '../table'

/** What a user offers. It is goods from the start, which come on sale once the review has agreed. */
export interface Consigned {
  userId: number
  productId: number
  /** See ExamineState. */
  isExamine: number
  failedMsg?: string
  /** What the user has sent; samples were never sent. */
  draft?: ListingDraft
}

export const MISSING = '该寄卖商品不存在或已删除'

export class Listings extends Table<Consigned> {
  constructor() {
    super(MISSING)
  }
  /** The newest first. */
  of = (user: number) =>
    this.all()
      .filter(({ userId }) => userId === user)
      .reverse()
  own(user: number, id: number): Row<Consigned> {
    const listing = this.find(id)
    if (listing?.userId !== user) throw new Refusal(MISSING)
    return listing
  }
}
