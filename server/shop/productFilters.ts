/** Filters and sort orders for product lists. Absent and empty fields don't filter. */
import type { Asked } from '../answer'
import { artistsOf } from '../catalogue/catalogue'
import { dictionaries } from '../catalogue/dictionaries'
import type { Row } from '../table'
import type { Goods } from './products'
import { categories } from './categories'

type Test = (goods: Row<Goods>) => boolean

/** Categories include the products of their subcategories. */
export function byCategory(asked: Asked): Test {
  const wanted = `${asked.text('categoryId')},${asked.text('categoryIds')}`.match(/\d+/g)?.map(Number)
  if (!wanted) return () => true
  const within = categories.filter(({ id, pid }) => wanted.includes(id) || wanted.includes(pid)).map(({ id }) => id)
  return ({ categoryId, alsoIn = [] }) => [categoryId, ...alsoIn].some((id) => within.includes(id))
}

export function bySearch(asked: Asked): Test {
  const words = (asked.text('searchTitle') || asked.text('title')).trim().toLowerCase()
  if (!words) return () => true
  const { records } = asked.world.catalogue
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

function byArtist(asked: Asked): Test {
  const artist = asked.number('starId')
  const { records } = asked.world.catalogue
  return ({ starIds, recordLibraryId = 0 }) => {
    const record = records.get(recordLibraryId)
    return (
      !artist || starIds.includes(artist) || (record !== undefined && artistsOf(record).some(({ id }) => id === artist))
    )
  }
}

function byCondition(asked: Asked): Test {
  const disc = dictionaries.record_score.find(({ id }) => id === asked.number('recordRating'))?.remark
  const sleeve = dictionaries.loose_score.find(({ id }) => id === asked.number('coatRating'))?.remark
  return ({ terms }) => (!disc || terms.recordRatingRemarks === disc) && (!sleeve || terms.coatRatingRemarks === sleeve)
}

function byKind(asked: Asked): Test {
  const [isRecord, isOfficial] = [asked.text('isCordLibrary'), asked.text('isOfficial')]
  const version = asked.number('recordLibraryId')
  const supplier = asked.number('supplier') || asked.number('supplierId')
  return (goods) =>
    (!isRecord || Boolean(goods.recordLibraryId) === (isRecord === '1')) &&
    (isOfficial !== '1' || goods.isOfficial === true) &&
    (!version || goods.recordLibraryId === version) &&
    (!supplier || goods.supplierId === supplier)
}

type Order = (a: Goods, b: Goods) => number
const price = ({ skus }: Goods) => skus[0]!.price
const orders: Record<string, Order> = {
  stock: (a, b) => b.sold - a.sold,
  ltStock: (a, b) => a.sold - b.sold,
  ltPrice: (a, b) => price(a) - price(b),
  gtPrice: (a, b) => price(b) - price(a),
}
const newestFirst: Order = (a, b) => b.listedAt.localeCompare(a.listedAt)

const POINTS_SHOP = 2

/** Returns the matching products on sale in the shop, or with `mode` 2 in the points shop. */
export function wantedProducts(asked: Asked): Row<Goods>[] {
  const isForPoints = asked.number('mode') === POINTS_SHOP
  const tests = [byKind, byCategory, byArtist, byCondition, bySearch].map((test) => test(asked))
  return asked.world.products
    .all()
    .filter((goods) => goods.isOnSale && Boolean(goods.integral) === isForPoints && tests.every((test) => test(goods)))
    .sort(orders[asked.text('sort')] ?? newestFirst)
}
