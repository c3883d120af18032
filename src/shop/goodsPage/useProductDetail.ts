import { useResource, type Resource } from '@/kit/resource'
import { call } from '@/kit/http'
import type { Id } from '@/types/account'
import { product_detail, product_skus } from '@/types/endpoints'
import type { ProductDetail } from '@/types/shop'
import { initialSku, withSku } from '../skuChoice'

/**
 * The product of a page. The server always returns it with its first SKU; on reload, the SKU selected by the user is
 * kept if it is still in stock.
 */
export function useProductDetail(getQuery: () => { id?: Id; merchantId?: Id; shopId?: Id }) {
  const product: Resource<ProductDetail> = useResource(async () => {
    const { id, merchantId, shopId } = getQuery()
    const answer = await call('GET', product_detail, { id, merchantId, shopId })
    if (!answer.ok || !answer.data || !product.data || String(product.data.skuId) === String(answer.data.skuId))
      return answer
    const skus = await call('GET', product_skus, { id, merchantId })
    if (!skus.ok) return skus
    const sku = initialSku(skus.data ?? [], product.data.skuId)
    return sku ? { ...answer, data: withSku(answer.data, sku) } : answer
  })
  return product
}
