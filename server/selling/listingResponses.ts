import { type ListingDraft, ShelfState, type StoredListing } from '../../src/types/consignment'
import { NO_SPECIFICATIONS, ShippingOption } from '../../src/types/shop'
import { dictionaries } from '../catalogue/dictionaries'
import { toYuan } from '../shop/prices'
import { relatedArtists } from '../shop/productResponses'
import { type Goods, availableStock } from '../shop/products'
import { categories } from '../shop/categories'
import type { Row } from '../table'
import type { World } from '../world'
import type { Listing } from './listings'

/** Returns the id of a grade by its `remark`, such as 近乎全新. `record_score` is for discs, `loose_score` for sleeves. */
const gradeId = (kind: 'record_score' | 'loose_score', remark?: string) =>
  dictionaries[kind].find((it) => it.remark === remark)?.id

/** Sample listings have no submitted form. Creates one from the listing's product. */
function draftFromProduct(world: World, goods: Goods): ListingDraft {
  const { terms, recordLibraryId, categoryId, extraCategoryIds = [] } = goods
  return {
    title: goods.title,
    brief: recordLibraryId ? goods.title : goods.brief,
    files: goods.images,
    editorContent: goods.detail,
    categoryList: [categoryId, ...extraCategoryIds].map((id) => [id]),
    categoryId,
    cateName: categories.find(({ id }) => id === categoryId)?.title,
    recordLibraryId,
    ...terms,
    isPostage: terms.isPostage ?? 0,
    star: relatedArtists({ world }, goods) ?? '[]',
    coatRating: gradeId('loose_score', terms.coatRatingRemarks),
    recordRating: gradeId('record_score', terms.recordRatingRemarks),
    twoExpressCompany: ShippingOption.ordinary,
    isAppraisal: 1,
    isStock: 1,
    isOfficial: goods.isOfficial ? 1 : 0,
  }
}

/** Fields that the response also contains in `productLibrary`. */
const productLibraryFields = [
  'isPostage',
  'expressCompany',
  'postMoney',
  'twoIsPostage',
  'twoExpressCompany',
  'twoPostMoney',
  'isBargaining',
  'isStock',
  'coatRating',
  'recordRating',
  'star',
] as const

/** Returns a listing for the edit form: as it was submitted, but with the current price and stock. */
export function toStoredListingResponse(world: World, { id, productId, draft, isExamine, failedMsg }: Row<Listing>) {
  const goods = world.products.get(productId)
  const [sku] = goods.skus
  const submittedDraft = draft ?? draftFromProduct(world, goods)
  const version = world.catalogue.records.get(goods.recordLibraryId ?? 0)
  const album = version && world.catalogue.records.get(version.pid)
  const response: StoredListing & { isExamine: number; failedMsg?: string; state: number; productId: number } = {
    ...submittedDraft,
    id,
    productId,
    isExamine,
    failedMsg,
    state: goods.isOnSale ? ShelfState.onSale : ShelfState.notOnSale,
    category: submittedDraft.categoryList,
    skuList: [
      {
        properties: NO_SPECIFICATIONS,
        ...submittedDraft.skuList?.[0],
        stock: availableStock(sku!),
        salePrice: toYuan(sku!.price),
      },
    ],
    library: album && { id: album.id, title: album.title },
    recordLibrary: version && { id: version.id, title: version.title, star: version.star, fieldMap: version.fieldMap },
    productLibrary: Object.fromEntries(productLibraryFields.map((name) => [name, submittedDraft[name]])),
  }
  return response
}
