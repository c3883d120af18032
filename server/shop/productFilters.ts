/** Filters and sort orders for product lists. Absent and empty request fields don't filter. */
import type { ApiRequest } from '../endpoints'
import { artistsOf } from '../catalogue/catalogue'
import { dictionaries } from '../catalogue/dictionaries'
import type { Row } from '../table'
import { type Goods, POINTS_SHOP } from './products'
import { categories } from './categories'

type Filter = (goods: Row<Goods>) => boolean

/** A category also matches the products of its subcategories. */
export function byCategory(request: ApiRequest): Filter {
  const categoryIds = `${request.text('categoryId')},${request.text('categoryIds')}`.match(/\d+/g)?.map(Number)
  if (!categoryIds) return () => true
  const matchingIds = categories
    .filter(({ id, pid }) => categoryIds.includes(id) || categoryIds.includes(pid))
    .map(({ id }) => id)
  return ({ categoryId, extraCategoryIds = [] }) =>
    [categoryId, ...extraCategoryIds].some((id) => matchingIds.includes(id))
}

export function bySearch(request: ApiRequest): Filter {
  const searchText = (request.text('searchTitle') || request.text('title')).trim().toLowerCase()
  if (!searchText) return () => true
  const { records } = request.world.catalogue
  return ({ title, recordLibraryId = 0 }) => {
    const record = records.get(recordLibraryId)
    const artists = record ? artistsOf(record) : []
    const names = [
      title,
      record?.title,
      record?.fieldMap.chineseName,
      record?.fieldMap.englishName,
      ...artists.flatMap((it) => [it.starName, it.artist_english_name, it.artist_chinese_name]),
    ]
    return names.some((it) => it?.toLowerCase().includes(searchText))
  }
}

function byArtist(request: ApiRequest): Filter {
  const artistId = request.number('starId')
  if (!artistId) return () => true
  const { records } = request.world.catalogue
  return ({ starIds, recordLibraryId = 0 }) => {
    const record = records.get(recordLibraryId)
    const isByArtist = record !== undefined && artistsOf(record).some(({ id }) => id === artistId)
    return isByArtist || starIds.includes(artistId)
  }
}

function byCondition(request: ApiRequest): Filter {
  const discGrade = dictionaries.record_score.find(({ id }) => id === request.number('recordRating'))?.remark
  const sleeveGrade = dictionaries.loose_score.find(({ id }) => id === request.number('coatRating'))?.remark
  return ({ terms }) =>
    (!discGrade || terms.recordRatingRemarks === discGrade) && (!sleeveGrade || terms.coatRatingRemarks === sleeveGrade)
}

function byAttributes(request: ApiRequest): Filter {
  // '1' selects records, '0' merchandise.
  const recordFilter = request.text('isCordLibrary')
  const requiresOfficial = request.flag('isOfficial') === 1
  const versionId = request.number('recordLibraryId')
  const supplierId = request.number('supplier') || request.number('supplierId')
  return (goods) =>
    (!recordFilter || Boolean(goods.recordLibraryId) === (recordFilter === '1')) &&
    (!requiresOfficial || goods.isOfficial === true) &&
    (!versionId || goods.recordLibraryId === versionId) &&
    (!supplierId || goods.supplierId === supplierId)
}

type Comparator = (a: Goods, b: Goods) => number
const price = ({ skus }: Goods) => skus[0]!.price
/** Sort orders by the value of `sort` in the request. `stock` means the number of units sold, `lt` ascending order. */
const comparators: Record<string, Comparator> = {
  stock: (a, b) => b.soldCount - a.soldCount,
  ltStock: (a, b) => a.soldCount - b.soldCount,
  ltPrice: (a, b) => price(a) - price(b),
  gtPrice: (a, b) => price(b) - price(a),
}
const newestFirst: Comparator = (a, b) => b.listedAt.localeCompare(a.listedAt)

/** Returns the matching products on sale in the shop or, if `mode` is `POINTS_SHOP`, in the points shop. */
export function filterProducts(request: ApiRequest): Row<Goods>[] {
  const isForPoints = request.number('mode') === POINTS_SHOP
  const filters = [byAttributes, byCategory, byArtist, byCondition, bySearch].map((createFilter) =>
    createFilter(request),
  )
  return request.world.products
    .all()
    .filter(
      (goods) =>
        goods.isOnSale && Boolean(goods.integral) === isForPoints && filters.every((matches) => matches(goods)),
    )
    .sort(comparators[request.text('sort')] ?? newestFirst)
}
