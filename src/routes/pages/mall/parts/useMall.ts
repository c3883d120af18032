import { computed, reactive, ref, shallowRef } from 'vue'
import { call, type Outcome } from '@/kit/http'
import type { Fields } from '@/types/endpoint'
import { BAD_LINE, msg } from '@/kit/notices'
import { recommended_categories, shop_products } from '@/types/endpoints'
import type { Product } from '@/types/shop'
import { askConfig } from '@/utils/config'

/** One section of goods; absent until the first answer. Coming back, an empty answer leaves what was there. */
function useSection(fields: () => Fields) {
  const products = shallowRef<Product[]>()
  let asked = 0

  async function load({ mayEmpty = false } = {}): Promise<Outcome<Product[]>> {
    const mine = ++asked
    const answer = await call('GET', shop_products, { page: 1, isExamine: 1, sortType: 1, ...fields() })
    const found = (answer.ok && answer.data) || []
    if (answer.ok && mine === asked && (found.length > 0 || mayEmpty || !products.value)) products.value = found
    return answer
  }
  return { products, load }
}

/** What the mall shows, from the top to the bottom. */
export function useMall() {
  const recommendCategory = ref<{ id: number; name: string }[]>([])
  const categoryIds = computed(() => recommendCategory.value.map((it) => it.id).join(','))
  /** The merchandise tab: a recommended category, or -1 for all of them. */
  const cateIndex = ref(-1)
  const failed = ref(false)

  const official = useSection(() => ({ limit: 6, isOfficial: 1 }))
  const records = useSection(() => ({ limit: 6, isCordLibrary: 1 }))
  const merchandise = useSection(() => ({
    limit: 4,
    isCordLibrary: 0,
    categoryIds: recommendCategory.value[cateIndex.value]?.id ?? categoryIds.value,
  }))

  async function loadCategories() {
    const answer = await call('GET', recommended_categories)
    if (answer.ok) recommendCategory.value = answer.data ?? []
    return answer
  }

  let shows = 0
  /** One section after the other, so that the upper ones are there first. The first failure ends it. */
  async function show(): Promise<boolean> {
    const mine = ++shows
    failed.value = false
    for (const load of [loadCategories, official.load, records.load, merchandise.load, askConfig]) {
      const answer = await load()
      if (mine !== shows) return false
      failed.value = !answer.ok
      if (failed.value) return false
    }
    return true
  }

  /** Shows the merchandise of one category, even if there is none. */
  async function checkRimCate(index: number) {
    const before = cateIndex.value
    cateIndex.value = index
    const answer = await merchandise.load({ mayEmpty: true })
    if (answer.ok || cateIndex.value !== index) return
    cateIndex.value = before
    if (answer.why === 'no-answer') msg(BAD_LINE)
  }

  return reactive({
    recommendCategory,
    categoryIds,
    cateIndex,
    checkRimCate,
    failed,
    show,
    recommendProductList: official.products,
    boutiqueProductList: records.products,
    rimProductList: merchandise.products,
  })
}
