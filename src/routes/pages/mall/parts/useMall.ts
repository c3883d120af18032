import { computed, reactive, ref, shallowRef } from 'vue'
import { call, type Outcome } from '@/kit/http'
import type { UntypedFields } from '@/types/endpoint'
import { NETWORK_ERROR, msg } from '@/kit/toasts'
import { recommended_categories, shop_products } from '@/types/endpoints'
import type { Product } from '@/types/shop'
import { fetchConfig } from '@/utils/config'

/**
 * Products of one section; undefined until the first successful response. Later empty responses are ignored unless
 * `acceptsEmpty` is set.
 */
function useSection(queryFields: () => UntypedFields) {
  const products = shallowRef<Product[]>()
  let lastRequestId = 0

  async function load({ acceptsEmpty = false } = {}): Promise<Outcome<Product[]>> {
    const requestId = ++lastRequestId
    // `isExamine` 1: approved products only.
    const response = await call('GET', shop_products, { page: 1, isExamine: 1, sortType: 1, ...queryFields() })
    const loadedProducts = (response.ok && response.data) || []
    if (response.ok && requestId === lastRequestId && (loadedProducts.length > 0 || acceptsEmpty || !products.value))
      products.value = loadedProducts
    return response
  }
  return { products, load }
}

/** Products and merchandise categories of the shop tab. `isCordLibrary` is 1 for records and 0 for merchandise. */
export function useMall() {
  /** Merchandise categories. */
  const recommendCategory = ref<{ id: number; name: string }[]>([])
  const categoryIds = computed(() => recommendCategory.value.map((it) => it.id).join(','))
  /** Index of the selected merchandise category; -1 for all. */
  const cateIndex = ref(-1)
  const hasFailed = ref(false)

  const official = useSection(() => ({ limit: 6, isOfficial: 1 }))
  const records = useSection(() => ({ limit: 6, isCordLibrary: 1 }))
  const merchandise = useSection(() => ({
    limit: 4,
    isCordLibrary: 0,
    categoryIds: recommendCategory.value[cateIndex.value]?.id ?? categoryIds.value,
  }))

  async function loadCategories() {
    const response = await call('GET', recommended_categories)
    if (response.ok) recommendCategory.value = response.data ?? []
    return response
  }

  let lastLoadId = 0
  /**
   * Loads the sections one after the other, so that the upper ones appear first. Returns false after the first failure,
   * or if it has been called again in the meantime.
   */
  async function load(): Promise<boolean> {
    const loadId = ++lastLoadId
    hasFailed.value = false
    for (const loadNext of [loadCategories, official.load, records.load, merchandise.load, fetchConfig]) {
      const response = await loadNext()
      if (loadId !== lastLoadId) return false
      hasFailed.value = !response.ok
      if (hasFailed.value) return false
    }
    return true
  }

  /**
   * Shows the merchandise of one category, even if it is empty. Restores the previous category if the request fails.
   */
  async function checkRimCate(index: number) {
    const previousIndex = cateIndex.value
    cateIndex.value = index
    const response = await merchandise.load({ acceptsEmpty: true })
    if (response.ok || cateIndex.value !== index) return
    cateIndex.value = previousIndex
    if (response.reason === 'no-response') msg(NETWORK_ERROR)
  }

  return reactive({
    recommendCategory,
    categoryIds,
    cateIndex,
    checkRimCate,
    hasFailed,
    load,
    recommendProductList: official.products,
    boutiqueProductList: records.products,
    rimProductList: merchandise.products,
  })
}
