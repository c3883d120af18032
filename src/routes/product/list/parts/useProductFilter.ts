import { computed, reactive, ref, shallowRef } from 'vue'
import { useDictionary } from '@/utils/dictionaries'
import { call } from '@/kit/http'
import { product_categories } from '@/types/endpoints'
import type { ProductCategory } from '@/types/shop'

export interface ProductQuery {
  /** Category ID. */
  id?: string
  title?: string
  searchTitle?: string
  /** "1": merchandise, "0": records. */
  isRecommend?: string
  isCordLibrary?: string
  /** Category IDs, separated by commas. */
  categoryIds?: string
  isOfficial?: string
  starId?: string
  recordLibraryId?: string
  merchantId?: string
  shopId?: string
  supplier?: string
}

interface CategoryGroup extends ProductCategory {
  children: ProductCategory[]
}

/** Selected category and grade IDs; 0 means all grades. */
interface Choice {
  /** Whether the category from the link still applies: true until the user selects another. */
  isFromLink: boolean
  selectedIds: number[]
  looseId: number
  recordId: number
}

/** Filter state of the product list. Changes in the sheet are `pending` until they are applied. */
export function useProductFilter(query: ProductQuery) {
  const initialChoice: Choice = { isFromLink: Boolean(query.id), selectedIds: [], looseId: 0, recordId: 0 }
  const applied = shallowRef(initialChoice)
  const pending = ref({ ...initialChoice })

  const categoryList = ref<ProductCategory[]>([])
  const categoryListSub = ref<CategoryGroup[]>([])
  /** Only records have grades. */
  const isGraded = { shouldLoad: () => query.isRecommend !== '1' }
  const looseScores = useDictionary('loose_score', isGraded)
  const recordScores = useDictionary('record_score', isGraded)
  const waiting = ref<'loading' | 'failed'>()
  /** Whether to show the filter button: false if there are no categories. */
  const showview = ref(true)

  const categoriesUnder = (pid: number | string) =>
    call('GET', product_categories, { pid, ...(pid === 0 && { isRecommend: query.isRecommend }) }).then((answer) =>
      answer.ok ? (answer.data ?? []) : undefined,
    )

  async function loadCategories() {
    waiting.value = 'loading'
    const top = await categoriesUnder(0)
    waiting.value = top ? undefined : 'failed'
    if (!top) return
    showview.value = top.length > 0
    const ids = query.categoryIds?.split(',').filter(Boolean) ?? []
    const isGrouped = query.isRecommend && (ids.length > 1 || (ids.length === 0 && query.isCordLibrary === '0'))
    if (isGrouped) {
      categoryListSub.value = top.map((group) => ({ ...group, children: [] }))
      for (const group of categoryListSub.value)
        void categoriesUnder(group.id).then((children = []) => (group.children = children))
    } else if (query.isRecommend && ids.length === 1) categoryList.value = (await categoriesUnder(ids[0]!)) ?? []
    else categoryList.value = top
  }

  function setSelected(selectedIds: number[]) {
    pending.value = { ...pending.value, isFromLink: false, selectedIds }
  }
  /** Selects or deselects a category. Also deselects those in `replaced`, which it replaces. */
  function toggle(id: number, replaced: number[] = []) {
    const remaining = pending.value.selectedIds.filter((it) => it !== id && !replaced.includes(it))
    setSelected(pending.value.selectedIds.includes(id) ? remaining : [...remaining, id])
  }
  /** Either the whole group is selected or some of its children. */
  const toggleIn = (group: CategoryGroup, id: number) =>
    toggle(id, id === group.id ? group.children.map((it) => it.id) : [group.id])

  /** Keeps the pending selection for the next time the sheet opens, except for grades if none is applied. */
  function cancel() {
    const { looseId, recordId } = applied.value
    pending.value = { ...pending.value, ...(!looseId && { looseId }), ...(!recordId && { recordId }) }
  }

  /** Called when the sheet opens; reloads what has failed to load. */
  function want() {
    if (waiting.value === 'failed') void loadCategories()
    if (isGraded.shouldLoad()) for (const scores of [looseScores, recordScores]) void scores.loadIfNeeded()
  }
  void loadCategories()

  return reactive({
    pending,
    categoryList,
    categoryListSub,
    waiting,
    looseScoreList: computed(() => looseScores.items),
    recordScoreList: computed(() => recordScores.items),
    want,
    showview,
    isAll: computed(() => !pending.value.isFromLink && pending.value.selectedIds.length === 0),
    all: () => setSelected([]),
    toggle,
    toggleIn,
    cancel,
    applied,
    apply: () => void (applied.value = { ...pending.value }),
    /** Restores an earlier selection, also in the sheet. */
    restore(previous: Choice) {
      applied.value = previous
      pending.value = { ...previous }
    },
    /** Parameters of the product requests. */
    fields: computed(() => {
      const { isFromLink, selectedIds, looseId, recordId } = applied.value
      return {
        categoryId: isFromLink ? query.id : undefined,
        categoryIds: selectedIds.join(',') || query.categoryIds,
        coatRating: looseId || undefined,
        recordRating: recordId || undefined,
      }
    }),
  })
}

export type ProductFilter = ReturnType<typeof useProductFilter>
