import type { StarRef } from '../../src/types/catalogue'
import { ExamineState, type ListingDraft, type StoredListing } from '../../src/types/consignment'
import { DeliveryMode, NO_SPECIFICATIONS } from '../../src/types/shop'
import { listFromJson } from '../../src/utils/json'
import { cents, isAmount, isTooFine } from '../../src/utils/money'
import { Refusal } from '../refusal'
import { faultOf, REVIEW_SECONDS } from '../catalogue/contributions'
import { dictionaries } from '../catalogue/samples/dictionaries'
import { yuan } from '../shop/prices'
import { relatedArtists } from '../shop/productRows'
import { type Goods, leftOf } from '../shop/products'
import { categories } from '../shop/samples/categories'
import { condition } from '../shop/samples/grades'
import { type Row, Table } from '../table'
import { timeText } from '../time'
import type { People } from '../users/samples/people'
import type { World } from '../world'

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

const { waiting, accepted, refused } = ExamineState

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

/** Copies of the best known seller that aren't on sale: one for each other state of a listing. */
const notOnSale = [
  { isExamine: accepted },
  { isExamine: waiting },
  { isExamine: refused, failedMsg: '封面照片与所选版本不符，请重新拍摄' },
]

/** Users' copies among the samples are listings as well, accepted ones. */
export function addSampleListings({ listings, products, accounts }: World, { fans: [seller = 0] }: People) {
  for (const { id, supplierId } of products.all())
    if (accounts.byId(supplierId)) listings.add({ userId: supplierId, productId: id, isExamine: accepted })
  const copies = products.all().filter((it) => it.supplierId === seller && it.recordLibraryId)
  for (const [at, state] of notOnSale.entries()) {
    const { id: _, ...copy } = copies[at * 3]!
    const { id: productId } = products.add({ ...copy, isOnSale: false, sold: 0 })
    listings.add({ userId: seller, productId, ...state })
  }
}

const gradeAt = (kind: 'record_score' | 'loose_score', id: unknown) =>
  dictionaries[kind].findIndex((it) => it.id === Number(id))
const gradeId = (kind: 'record_score' | 'loose_score', remark?: string) =>
  dictionaries[kind].find((it) => it.remark === remark)?.id

/** The grades of a copy; merchandise has none. */
function gradesIn(draft: ListingDraft) {
  if (!draft.recordLibraryId) return {}
  const [disc, sleeve] = [gradeAt('record_score', draft.recordRating), gradeAt('loose_score', draft.coatRating)]
  if (disc < 0 || sleeve < 0) throw new Refusal('请选择新旧度')
  return condition(disc, sleeve)
}

const isWhole = (value: unknown) => /^\d+$/.test(String(value ?? ''))
const isPrice = (value: unknown) => isAmount(String(value ?? '')) && !isTooFine(String(value))

/** The goods that a draft describes. What has been sold of them, and what orders hold, stays. */
function goodsOf({ catalogue }: World, user: number, draft: ListingDraft, known?: Goods): Goods {
  const { title, files = [], categoryList, skuList, recordLibraryId, isStock, estimatedDeliveryTime } = draft
  const [sku] = skuList ?? []
  const [category = 0, ...alsoIn] = (categoryList ?? []).flat().map(Number)
  if (!title || !files[0]) throw new Refusal('请填写商品标题并上传商品图')
  if (!isPrice(sku?.salePrice) || !isWhole(sku?.stock)) throw new Refusal('价格或库存不正确')
  if (!categories.some(({ id }) => id === category)) throw new Refusal('请选择商品分类')
  const version = recordLibraryId ? catalogue.record(Number(recordLibraryId)).id : undefined
  const stars = listFromJson<StarRef>(draft.star)
  const [before] = known?.skus ?? []
  return {
    sold: 0,
    ...known,
    title,
    pic: files[0],
    images: files,
    detail: draft.editorContent ?? '',
    listedAt: timeText(new Date()),
    isOnSale: false,
    categoryId: category,
    alsoIn,
    supplierId: user,
    recordLibraryId: version,
    starIds: stars.map(({ id }) => Number(id)),
    groups: [],
    skus: [
      {
        id: 0,
        values: [],
        held: 0,
        ...before,
        price: cents(sku?.salePrice),
        stock: Number(sku?.stock) + (before?.held ?? 0),
      },
    ],
    brief: draft.recordLibraryId ? undefined : draft.brief,
    deliverWay: [DeliveryMode.mail],
    isTimely: 2,
    isOfficial: Number(draft.isOfficial) === 1,
    sentFrom: Number(isStock) === 0 ? estimatedDeliveryTime?.slice(0, 10) : undefined,
    terms: {
      ...gradesIn(draft),
      isPostage: draft.isPostage,
      expressCompany: draft.expressCompany,
      postMoney: draft.postMoney || 0,
      isSellerFreight: draft.isSellerFreight,
      appraisalType: Number(draft.appraisalType ?? 0),
      isBargaining: draft.isBargaining,
    },
  }
}

/** Takes in a new listing, or replaces one. It leaves the shelf until the review has looked at it. */
export function saveListing(world: World, user: number, sent: ListingDraft) {
  const { listings, products, agenda } = world
  const known = sent.id ? listings.own(user, Number(sent.id)) : undefined
  const goods = goodsOf(world, user, sent, known && products.get(known.productId))
  const productId = known?.productId ?? products.add(goods).id
  products.put(productId, { ...goods, skus: goods.skus.map((it) => ({ ...it, id: it.id || productId * 10 })) })
  const offered = { userId: user, productId, isExamine: waiting, draft: sent }
  const listing = known ? listings.put(known.id, offered) : listings.add(offered)
  agenda.later(REVIEW_SECONDS, () => {
    // Changed again or taken out meanwhile.
    if (listings.find(listing.id) !== listing) return
    const failedMsg = faultOf(goods.title)
    listings.put(listing.id, { ...offered, isExamine: failedMsg ? refused : accepted, failedMsg })
    products.put(productId, { ...products.get(productId), isOnSale: !failedMsg })
  })
  return listing
}

/** Orders go on with goods that aren't for sale any more. */
export function removeListing({ listings, products }: World, user: number, productId: number) {
  const listing = listings.of(user).find((it) => it.productId === productId)
  if (!listing) return
  listings.remove(listing.id)
  products.put(productId, { ...products.get(productId), isOnSale: false })
}

/** What would have been sent for a sample. */
function draftOf(world: World, goods: Goods): ListingDraft {
  const { terms, recordLibraryId, categoryId, alsoIn = [] } = goods
  return {
    title: goods.title,
    brief: recordLibraryId ? goods.title : goods.brief,
    files: goods.images,
    editorContent: goods.detail,
    categoryList: [categoryId, ...alsoIn].map((id) => [id]),
    categoryId,
    cateName: categories.find(({ id }) => id === categoryId)?.title,
    recordLibraryId,
    ...terms,
    isPostage: terms.isPostage ?? 0,
    star: relatedArtists({ world }, goods) ?? '[]',
    coatRating: gradeId('loose_score', terms.coatRatingRemarks),
    recordRating: gradeId('record_score', terms.recordRatingRemarks),
    twoExpressCompany: 2,
    isAppraisal: 1,
    isStock: 1,
    isOfficial: goods.isOfficial ? 1 : 0,
  }
}

/** What the answer holds in a record of its own. */
const termNames = [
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

/** A listing with everything that was sent for it, and what of it is left by now. */
export function storedListing(world: World, { id, productId, draft, isExamine, failedMsg }: Row<Consigned>) {
  const goods = world.products.get(productId)
  const [sku] = goods.skus
  const sent = draft ?? draftOf(world, goods)
  const version = world.catalogue.records.get(goods.recordLibraryId ?? 0)
  const album = version && world.catalogue.records.get(version.pid)
  const stored: StoredListing & { isExamine: number; failedMsg?: string; state: number; productId: number } = {
    ...sent,
    id,
    productId,
    isExamine,
    failedMsg,
    state: goods.isOnSale ? 1 : 2,
    category: sent.categoryList,
    skuList: [
      { properties: NO_SPECIFICATIONS, ...sent.skuList?.[0], stock: leftOf(sku!), salePrice: yuan(sku!.price) },
    ],
    library: album && { id: album.id, title: album.title },
    recordLibrary: version && { id: version.id, title: version.title, star: version.star, fieldMap: version.fieldMap },
    productLibrary: Object.fromEntries(termNames.map((name) => [name, sent[name]])),
  }
  return stored
}
