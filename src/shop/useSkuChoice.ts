import { computed, reactive, ref, shallowRef } from 'vue'
import { callOrNotify } from '@/kit/http'
import type { UntypedFields } from '@/types/endpoint'
import { msg } from '@/kit/toasts'
import type { Id } from '@/types/account'
import { product_sku_params, product_skus } from '@/types/endpoints'
import type { Product, Sku, SkuParam } from '@/types/shop'
import { selectedValuesOf, initialSku, isInStock, findSku, withSku, type SelectedValues } from './skuChoice'

/**
 * SKUs of a product, and which of them the user has selected. `onSkuSelected` is called for each selected SKU that is
 * in stock. SKUs of the activity have the purchase limits of `product`, all others those of `regularProduct`.
 */
export function useSkuChoice<Goods extends Product>(
  product: Goods,
  activityProductId: Id | undefined,
  onSkuSelected: (productWithSku: Goods) => void,
  regularProduct: Product = product,
) {
  const skus = shallowRef<Sku[]>([])
  const groups = shallowRef<SkuParam[]>([])
  const selectedValues = ref<SelectedValues>({})
  /** SKU that matches the selection; may be sold out. */
  const sku = shallowRef<Sku>()
  /** The product with the prices of the last selected SKU in stock. */
  const pickedProduct = shallowRef({ ...product, actId: activityProductId })
  const quantity = ref(1)
  /** Stock of the selected SKU; 0 if no SKU has the selected values. Products without SKUs have their own stock. */
  const stock = computed(() => (skus.value.length > 0 ? (sku.value?.stock ?? 0) : pickedProduct.value.stock))

  function selectSku(matchingSku?: Sku) {
    sku.value = matchingSku
    if (!matchingSku || !isInStock(matchingSku)) return void msg('库存不足')
    quantity.value = Math.min(quantity.value, matchingSku.stock)
    const { stock: totalStock, payQuantity, maxBuy, isOfficial } = matchingSku.apId ? product : regularProduct
    pickedProduct.value = withSku(
      { ...product, stock: totalStock, payQuantity, maxBuy, isOfficial },
      matchingSku,
      activityProductId,
    )
    onSkuSelected(pickedProduct.value)
  }

  function selectValue(groupId: Id, value: string) {
    selectedValues.value = { ...selectedValues.value, [groupId]: value }
    selectSku(findSku(skus.value, selectedValues.value))
  }

  /** Returns false if the SKUs couldn't be loaded; the error message has already been shown. */
  async function load(fields: UntypedFields): Promise<boolean> {
    const [skuResponse, groupResponse] = await Promise.all([
      callOrNotify('GET', product_skus, fields),
      callOrNotify('GET', product_sku_params, fields),
    ])
    if (!skuResponse.ok) return false
    const loadedSkus = skuResponse.data ?? []
    // Only products with several SKUs need the specifications, for the user to choose one.
    if (!groupResponse.ok && loadedSkus.length > 1) return false
    skus.value = loadedSkus
    groups.value = (groupResponse.ok && groupResponse.data) || []
    const firstSku = initialSku(skus.value, product.skuId, activityProductId)
    if (firstSku) {
      selectedValues.value = selectedValuesOf(firstSku)
      selectSku(firstSku)
    }
    return true
  }

  return reactive({ groups, selectedValues, sku, pickedProduct, quantity, stock, selectValue, load })
}
