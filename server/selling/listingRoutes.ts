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
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import { byCategory, bySearch } from '../shop/productFilters'
import { toProductResponse } from '../shop/productResponses'
import { toStoredListingResponse } from './listingResponses'
import { type Listing, LISTING_NOT_FOUND } from './listings'
import { removeListing, saveListing } from './listingSteps'
import type { Row } from '../table'

function toListingResponse(
  request: ApiRequest,
  { id, productId, isExamine, failedMsg, draft }: Row<Listing>,
): ListingRow {
  const { products, catalogue } = request.world
  const goods = products.get(productId)
  return {
    ...toProductResponse(request, goods),
    id,
    productId,
    versionFieldMap: catalogue.records.get(goods.recordLibraryId ?? 0)?.fieldMap,
    brief: draft?.brief ?? goods.brief,
    state: goods.isOnSale ? ShelfState.onSale : ShelfState.notOnSale,
    isExamine,
    failedMsg,
  }
}

/**
 * Returns the listings of the user in `userId` that match the request's filters. Other users only see accepted listings
 * that are on sale.
 */
function filterListings(request: ApiRequest) {
  const { listings, products } = request.world
  const ownerId = request.number('userId')
  const kind = request.number('searchType')
  const isOwner = request.user?.id === ownerId
  // 1: sold out, 0: in stock.
  const isSoldOut = request.text('isSell') ? request.flag('isSell') === 1 : undefined
  const productFilters = [byCategory(request), bySearch(request)]
  return listings.ofUser(ownerId).filter(({ productId, isExamine }) => {
    const goods = products.get(productId)
    const state = goods.isOnSale ? ShelfState.onSale : ShelfState.notOnSale
    const hasNoStock = goods.skus.every(({ stock }) => stock < 1)
    // If the request has no `state` or `isExamine`, the listing's own value is the fallback and therefore matches.
    return (
      (isOwner || (goods.isOnSale && isExamine === ExamineState.accepted)) &&
      (!kind || (kind === ListingKind.records) === Boolean(goods.recordLibraryId)) &&
      (isSoldOut === undefined || isSoldOut === hasNoStock) &&
      request.number('state', state) === state &&
      request.number('isExamine', isExamine) === isExamine &&
      productFilters.every((matches) => matches(goods))
    )
  })
}

export function listingRoutes({ get, post }: Endpoints) {
  const save = (request: ApiRequest) => {
    const { id, supplierId } = request.requireUser()
    if (!supplierId) throw new ApiError('请先入驻成为商家')
    saveListing(request.world, id, request.allFields())
    return null
  }
  post(supplier_product_save, (request) => save(request))
  post(supplier_productupdateV2, (request) => {
    if (!request.number('id')) throw new ApiError(LISTING_NOT_FOUND)
    return save(request)
  })
  // In this request, `id` is the id of the product, not of the listing.
  post(supplier_product_update, (request) => {
    if (request.flag('isDeleted')) removeListing(request.world, request.requireUser().id, request.number('id'))
    return null
  })
  get(supplier_product_info, (request) =>
    toStoredListingResponse(
      request.world,
      request.world.listings.getOwn(request.requireUser().id, request.number('id')),
    ),
  )
  get(supplier_product_list, (request) =>
    request.paginate(filterListings(request)).map((it) => toListingResponse(request, it)),
  )
  // Ordinary and express shipping to the appraisal centre, in yuan.
  get(library_freight, () => ({ FREIGHT_2: 15, FREIGHT_3: 23 }))
}
