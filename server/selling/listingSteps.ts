import type { StarRef } from '../../src/types/catalogue'
import { ExamineState, type ListingDraft } from '../../src/types/consignment'
import { DeliveryMode, Timeliness } from '../../src/types/shop'
import { listFromJson } from '../../src/utils/json'
import { toCents, isAmount, hasPartialCents } from '../../src/utils/money'
import { ApiError } from '../apiError'
import { rejectionReason, REVIEW_SECONDS } from '../catalogue/contributions'
import { dictionaries } from '../catalogue/dictionaries'
import type { Goods } from '../shop/products'
import { categories } from '../shop/categories'
import { describeCondition } from '../shop/grades'
import { timeText } from '../time'
import type { World } from '../world'

const { waiting, accepted, refused } = ExamineState

/**
 * Returns the position of a grade in its dictionary, or -1 if there is no such grade. `record_score` are grades of
 * discs, `loose_score` of sleeves.
 */
const gradeIndex = (kind: 'record_score' | 'loose_score', id: unknown) =>
  dictionaries[kind].findIndex((it) => it.id === Number(id))

/** Returns the condition of a used record. Merchandise has none. */
function conditionOf(draft: ListingDraft) {
  if (!draft.recordLibraryId) return {}
  const [discGrade, sleeveGrade] = [
    gradeIndex('record_score', draft.recordRating),
    gradeIndex('loose_score', draft.coatRating),
  ]
  if (discGrade < 0 || sleeveGrade < 0) throw new ApiError('请选择新旧度')
  return describeCondition(discGrade, sleeveGrade)
}

const isWholeNumber = (value: unknown) => /^\d+$/.test(String(value ?? ''))
const isPrice = (value: unknown) => isAmount(String(value ?? '')) && !hasPartialCents(String(value))

/**
 * Creates a product from a draft; throws if the draft is invalid. An existing product keeps its sales figures and the
 * stock reserved by orders.
 */
function draftToGoods({ catalogue }: World, sellerId: number, draft: ListingDraft, existing?: Goods): Goods {
  const { title, files = [], categoryList, skuList, recordLibraryId, isStock, estimatedDeliveryTime } = draft
  const [sku] = skuList ?? []
  const [categoryId = 0, ...extraCategoryIds] = (categoryList ?? []).flat().map(Number)
  if (!title || !files[0]) throw new ApiError('请填写商品标题并上传商品图')
  if (!isPrice(sku?.salePrice) || !isWholeNumber(sku?.stock)) throw new ApiError('价格或库存不正确')
  if (!categories.some(({ id }) => id === categoryId)) throw new ApiError('请选择商品分类')
  const versionId = recordLibraryId ? catalogue.getRecord(Number(recordLibraryId)).id : undefined
  const stars = listFromJson<StarRef>(draft.star)
  const [previousSku] = existing?.skus ?? []
  return {
    soldCount: 0,
    ...existing,
    title,
    pic: files[0],
    images: files,
    detail: draft.editorContent ?? '',
    listedAt: timeText(new Date()),
    isOnSale: false,
    categoryId,
    extraCategoryIds,
    supplierId: sellerId,
    recordLibraryId: versionId,
    starIds: stars.map(({ id }) => Number(id)),
    specificationGroups: [],
    skus: [
      {
        id: 0,
        values: [],
        reservedCount: 0,
        ...previousSku,
        price: toCents(sku?.salePrice),
        stock: Number(sku?.stock) + (previousSku?.reservedCount ?? 0),
      },
    ],
    brief: draft.recordLibraryId ? undefined : draft.brief,
    deliverWay: [DeliveryMode.mail],
    isTimely: Timeliness.bySupplier,
    isOfficial: Number(draft.isOfficial) === 1,
    presaleDate: Number(isStock) === 0 ? estimatedDeliveryTime?.slice(0, 10) : undefined,
    terms: {
      ...conditionOf(draft),
      isPostage: draft.isPostage,
      expressCompany: draft.expressCompany,
      postMoney: draft.postMoney || 0,
      isSellerFreight: draft.isSellerFreight,
      appraisalType: Number(draft.appraisalType ?? 0),
      isBargaining: draft.isBargaining,
    },
  }
}

/** Saves a listing and takes its product off sale until the review accepts it. */
export function saveListing(world: World, sellerId: number, draft: ListingDraft) {
  const { listings, products, scheduler } = world
  const existing = draft.id ? listings.getOwn(sellerId, Number(draft.id)) : undefined
  const goods = draftToGoods(world, sellerId, draft, existing && products.get(existing.productId))
  const productId = existing?.productId ?? products.add(goods).id
  // The SKU of a new product gets its id from the product's id.
  products.put(productId, { ...goods, skus: goods.skus.map((it) => ({ ...it, id: it.id || productId * 10 })) })
  const fields = { userId: sellerId, productId, isExamine: waiting, draft }
  const listing = existing ? listings.put(existing.id, fields) : listings.add(fields)
  scheduler.later(REVIEW_SECONDS, () => {
    // Skip the review if the listing has been changed or deleted in the meantime.
    if (listings.find(listing.id) !== listing) return
    const failedMsg = rejectionReason(goods.title)
    listings.put(listing.id, { ...fields, isExamine: failedMsg ? refused : accepted, failedMsg })
    products.put(productId, { ...products.get(productId), isOnSale: !failedMsg })
  })
  return listing
}

/** Removes a listing. Its product is taken off sale but kept, because existing orders still refer to it. */
export function removeListing({ listings, products }: World, sellerId: number, productId: number) {
  const listing = listings.ofUser(sellerId).find((it) => it.productId === productId)
  if (!listing) return
  listings.remove(listing.id)
  products.put(productId, { ...products.get(productId), isOnSale: false })
}
