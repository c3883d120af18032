/** Filters and sort orders for product lists. Absent and empty fields don't filter. */
import type { ApiRequest } from '../endpoints'
import { artistsOf } from '../catalogue/catalogue'
import { dictionaries } from '../catalogue/dictionaries'
import type { Row } from '../table'
import type { Goods } from './products'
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
  const words = (request.text('searchTitle') || request.text('title')).trim().toLowerCase()
  if (!words) return () => true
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
    return names.some((it) => it?.toLowerCase().includes(words))
  }
}

function byArtist(request: ApiRequest): Filter {
  const artist = request.number('starId')
  const { records } = request.world.catalogue
  return ({ starIds, recordLibraryId = 0 }) => {
    const record = records.get(recordLibraryId)
    return (
      !artist || starIds.includes(artist) || (record !== undefined && artistsOf(record).some(({ id }) => id === artist))
    )
  }
}

function byCondition(request: ApiRequest): Filter {
  const disc = dictionaries.record_score.find(({ id }) => id === request.number('recordRating'))?.remark
  const sleeve = dictionaries.loose_score.find(({ id }) => id === request.number('coatRating'))?.remark
  return ({ terms }) => (!disc || terms.recordRatingRemarks === disc) && (!sleeve || terms.coatRatingRemarks === sleeve)
}

function byAttributes(request: ApiRequest): Filter {
  const [isRecord, isOfficial] = [request.text('isCordLibrary'), request.text('isOfficial')]
  const version = request.number('recordLibraryId')
  const supplier = request.number('supplier') || request.number('supplierId')
  return (goods) =>
    (!isRecord || Boolean(goods.recordLibraryId) === (isRecord === '1')) &&
    (isOfficial !== '1' || goods.isOfficial === true) &&
    (!version || goods.recordLibraryId === version) &&
    (!supplier || goods.supplierId === supplier)
}

type Comparator = (a: Goods, b: Goods) => number
const price = ({ skus }: Goods) => skus[0]!.price
const comparators: Record<string, Comparator> = {
  stock: (a, b) => b.soldCount - a.soldCount,
  ltStock: (a, b) => a.soldCount - b.soldCount,
  ltPrice: (a, b) => price(a) - price(b),
  gtPrice: (a, b) => price(b) - price(a),
}
const newestFirst: Comparator = (a, b) => b.listedAt.localeCompare(a.listedAt)

const POINTS_SHOP = 2

/** Returns the matching products on sale in the shop, or with `mode` 2 in the points shop. */
export function filterProducts(request: ApiRequest): Row<Goods>[] {
  const isForPoints = request.number('mode') === POINTS_SHOP
  const filters = [byAttributes, byCategory, byArtist, byCondition, bySearch].map((test) => test(request))
  return request.world.products
    .all()
    .filter(
      (goods) => goods.isOnSale && Boolean(goods.integral) === isForPoints && filters.every((test) => test(goods)),
    )
    .sort(comparators[request.text('sort')] ?? newestFirst)
}
