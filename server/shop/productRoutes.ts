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
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import { filterProducts } from './productFilters'
import { toProductDetailResponse, toProductResponse, toSkuResponses } from './productResponses'
import { COLLECTED_PRODUCT } from './products'
import { categories, isRecordCategory, recommendedCategories } from './categories'
import { supplierOf } from './suppliers'

/** Value of `type` when the app adds a product to the user's favourites or removes it. */
const PRODUCT_COLLECTION = 1
const requestedProduct = (request: ApiRequest, idField = 'id') => request.world.products.get(request.number(idField))

/**
 * Returns all categories or, with `pid`, the subcategories of one. `isRecommend` restricts them to those of records
 * ('0') or merchandise ('1').
 */
function filterCategories(request: ApiRequest) {
  const parentId = request.text('pid')
  const isRecommend = request.text('isRecommend')
  return categories
    .filter(({ pid }) => !parentId || pid === Number(parentId))
    .filter((it) => !isRecommend || isRecordCategory(it) === (isRecommend === '0'))
}

export function productRoutes({ get, post }: Endpoints) {
  get(shop_products, (request) =>
    request.paginate(filterProducts(request)).map((goods) => toProductResponse(request, goods)),
  )
  get(product_categories, (request) =>
    request.paginate(filterCategories(request), request.number('size', categories.length)),
  )
  get(recommended_categories, () => recommendedCategories)

  get(product_detail, (request) => toProductDetailResponse(request, requestedProduct(request)))
  get(product_skus, (request) => toSkuResponses(request, requestedProduct(request), request.number('actId')))
  get(product_sku_params, (request) => requestedProduct(request).specificationGroups)
  get(supplier_detail, (request) => {
    const supplier = supplierOf(request.world.accounts, request.number('id'))
    if (!supplier.name) throw new ApiError('该供应商不存在')
    return supplier
  })

  post(collect_save, (request) => {
    if (request.number('type') !== PRODUCT_COLLECTION) throw new ApiError('该内容不能收藏')
    request.world.marks.toggle(COLLECTED_PRODUCT, requestedProduct(request, 'bindId').id, request.requireUser().id)
    return null
  })
  get(collect_products, (request) => {
    const { marks, products } = request.world
    const favourites = marks.markedBy(COLLECTED_PRODUCT, request.requireUser().id)
    return request
      .paginate(favourites.flatMap((id) => products.find(id) ?? []))
      .map((goods) => toProductResponse(request, goods))
  })
}
