import { ExamineState, type ListingRow, ShelfState } from '../../src/types/consignment'
import {
  library_freight,
  supplier_product_info,
  supplier_product_list,
  supplier_product_save,
  supplier_product_update,
  supplier_productupdateV2,
} from '../../src/types/endpoints'
import { ListingKind } from '../../src/types/shop'
import type { Asked, Endpoints } from '../answer'
import { Refusal } from '../refusal'
import { byCategory, bySearch } from '../shop/productFilters'
import { productRow } from '../shop/productRows'
import { storedListing } from './listingRows'
import { type Consigned, MISSING } from './listings'
import { removeListing, saveListing } from './listingSteps'
import type { Row } from '../table'

function rowOf(asked: Asked, { id, productId, isExamine, failedMsg, draft }: Row<Consigned>): ListingRow {
  const { products, catalogue } = asked.world
  const goods = products.get(productId)
  return {
    ...productRow(asked, goods),
    id,
    productId,
    versionFieldMap: catalogue.records.get(goods.recordLibraryId ?? 0)?.fieldMap,
    brief: draft?.brief ?? goods.brief,
    state: goods.isOnSale ? ShelfState.onSale : ShelfState.awaiting,
    isExamine,
    failedMsg,
  }
}

/**
 * Returns a user's listings; other users only see accepted ones on sale. `isSell` selects those that are sold out (1)
 * or available (0).
 */
function wantedListings(asked: Asked) {
  const { listings, products } = asked.world
  const owner = asked.number('userId')
  const kind = asked.number('searchType')
  const isOwn = asked.user?.id === owner
  const isSoldOut = asked.text('isSell') ? asked.flag('isSell') === 1 : undefined
  const tests = [byCategory(asked), bySearch(asked)]
  return listings.of(owner).filter(({ productId, isExamine }) => {
    const goods = products.get(productId)
    const state = goods.isOnSale ? ShelfState.onSale : ShelfState.awaiting
    const isGone = goods.skus.every(({ stock }) => stock < 1)
    return (
      (isOwn || (goods.isOnSale && isExamine === ExamineState.accepted)) &&
      (!kind || (kind === ListingKind.records) === Boolean(goods.recordLibraryId)) &&
      (isSoldOut === undefined || isSoldOut === isGone) &&
      asked.number('state', state) === state &&
      asked.number('isExamine', isExamine) === isExamine &&
      tests.every((test) => test(goods))
    )
  })
}

/** Endpoints for sellers' listings. Sellers can only change their own. */
export function listingRoutes({ get, post }: Endpoints) {
  const save = (asked: Asked) => {
    const { id, supplierId } = asked.signedIn()
    if (!supplierId) throw new Refusal('请先入驻成为商家')
    saveListing(asked.world, id, asked.all())
    return null
  }
  post(supplier_product_save, (asked) => save(asked))
  post(supplier_productupdateV2, (asked) => {
    if (!asked.number('id')) throw new Refusal(MISSING)
    return save(asked)
  })
  post(supplier_product_update, (asked) => {
    if (asked.flag('isDeleted')) removeListing(asked.world, asked.signedIn().id, asked.number('id'))
    return null
  })
  get(supplier_product_info, (asked) =>
    storedListing(asked.world, asked.world.listings.own(asked.signedIn().id, asked.number('id'))),
  )
  get(supplier_product_list, (asked) => asked.page(wantedListings(asked)).map((it) => rowOf(asked, it)))
  get(library_freight, () => ({ FREIGHT_2: 15, FREIGHT_3: 23 }))
}
