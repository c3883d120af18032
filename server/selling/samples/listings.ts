import { ExamineState } from '../../../src/types/consignment'
import type { People } from '../../users/samples/people'
import type { World } from '../../world'

const { waiting, accepted, refused } = ExamineState

/** States of listings that aren't on sale. */
const listingStates = [
  { isExamine: accepted },
  { isExamine: waiting },
  { isExamine: refused, failedMsg: '封面照片与所选版本不符，请重新拍摄' },
]

/** Adds accepted listings for all sample products that users sell, and a few in other states. */
export function addSampleListings({ listings, products, accounts }: World, { writerIds: [seller = 0] }: People) {
  for (const { id, supplierId } of products.all())
    if (accounts.byId(supplierId)) listings.add({ userId: supplierId, productId: id, isExamine: accepted })
  const copies = products.all().filter((it) => it.supplierId === seller && it.recordLibraryId)
  for (const [at, state] of listingStates.entries()) {
    const { id: _, ...copy } = copies[at * 3]!
    const { id: productId } = products.add({ ...copy, isOnSale: false, soldCount: 0 })
    listings.add({ userId: seller, productId, ...state })
  }
}
