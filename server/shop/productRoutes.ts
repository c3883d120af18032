import {
  collect_products,
  collect_save,
  product_categories,
  product_detail,
  product_sku_params,
  product_skus,
  recommended_categories,
  shop_products,
  supplier_detail,
} from '../../src/types/endpoints'
import type { Asked, Endpoints } from '../answer'
import { Refusal } from '../refusal'
import { wantedProducts } from './productFilters'
import { productDetail, productRow, skuRows } from './productRows'
import { COLLECTED_PRODUCT } from './products'
import { categories, isRecordCategory, recommendedCategories } from './categories'
import { supplierOf } from './suppliers'

const PRODUCT = 1
const productOf = (asked: Asked, field = 'id') => asked.world.products.get(asked.number(field))

/** Returns all categories, or the children of one. `isRecommend` restricts them to records (0) or merchandise (1). */
function wantedCategories(asked: Asked) {
  const [pid, isMerchandise] = [asked.text('pid'), asked.text('isRecommend')]
  return categories.filter(
    (it) => (!pid || it.pid === Number(pid)) && (!isMerchandise || isRecordCategory(it) === (isMerchandise === '0')),
  )
}

export function productRoutes({ get, post }: Endpoints) {
  get(shop_products, (asked) => asked.page(wantedProducts(asked)).map((goods) => productRow(asked, goods)))
  get(product_categories, (asked) => asked.page(wantedCategories(asked), asked.number('size', categories.length)))
  get(recommended_categories, () => recommendedCategories)

  get(product_detail, (asked) => productDetail(asked, productOf(asked)))
  get(product_skus, (asked) => skuRows(asked, productOf(asked), asked.number('actId')))
  get(product_sku_params, (asked) => productOf(asked).groups)
  get(supplier_detail, (asked) => {
    const supplier = supplierOf(asked.world.accounts, asked.number('id'))
    if (!supplier.name) throw new Refusal('该供应商不存在')
    return supplier
  })

  post(collect_save, (asked) => {
    if (asked.number('type') !== PRODUCT) throw new Refusal('该内容不能收藏')
    asked.world.marks.toggle(COLLECTED_PRODUCT, productOf(asked, 'bindId').id, asked.signedIn().id)
    return null
  })
  get(collect_products, (asked) => {
    const { marks, products } = asked.world
    const favourites = marks.marked(COLLECTED_PRODUCT, asked.signedIn().id)
    return asked.page(favourites.flatMap((id) => products.find(id) ?? [])).map((goods) => productRow(asked, goods))
  })
}
