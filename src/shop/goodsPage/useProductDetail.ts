import { useResource, type Resource } from '@/kit/resource'
import { call } from '@/kit/http'
import type { Id } from '@/types/account'
import { product_detail, product_skus } from '@/types/endpoints'
import type { ProductDetail } from '@/types/shop'
import { initialSku, withSku } from '../skuChoice'

/**
 * Loads the product of a product page. Responses contain the data of its first SKU, so a reload restores the SKU that
 * the user has selected, if it is still in stock.
 */
export function useProductDetail(getQuery: () => { id?: Id; merchantId?: Id; shopId?: Id }) {
  const product: Resource<ProductDetail> = useResource(async () => {
    const { id, merchantId, shopId } = getQuery()
    const response = await call('GET', product_detail, { id, merchantId, shopId })
    if (!response.ok || !response.data || !product.data) return response
    if (String(product.data.skuId) === String(response.data.skuId)) return response
    const skus = await call('GET', product_skus, { id, merchantId })
    if (!skus.ok) return skus
    const sku = initialSku(skus.data ?? [], product.data.skuId)
    return sku ? { ...response, data: withSku(response.data, sku) } : response
  })
  return product
}
