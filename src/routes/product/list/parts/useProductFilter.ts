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

/** Selected IDs of categories and grades. For a grade, 0 means all. */
interface Choice {
  /** Whether the category in the page's query applies. False after the user has changed the categories in the sheet. */
  isFromLink: boolean
  selectedIds: number[]
  sleeveGradeId: number
  discGradeId: number
}

/** Filter state of the product list. Selections in the sheet change only `pendingChoice` until they are applied. */
export function useProductFilter(query: ProductQuery) {
  const initialChoice: Choice = { isFromLink: Boolean(query.id), selectedIds: [], sleeveGradeId: 0, discGradeId: 0 }
  const appliedChoice = shallowRef(initialChoice)
  const pendingChoice = ref({ ...initialChoice })

  const categoryList = ref<ProductCategory[]>([])
  const categoryGroups = ref<CategoryGroup[]>([])
  /** Merchandise has no grades. */
  const gradeOptions = { shouldLoad: () => query.isRecommend !== '1' }
  const sleeveGradeDictionary = useDictionary('loose_score', gradeOptions)
  const discGradeDictionary = useDictionary('record_score', gradeOptions)
  const loadState = ref<'loading' | 'failed'>()
  /** Whether to show the filter button: false if there are no categories. */
  const hasCategories = ref(true)

  const fetchSubcategories = (pid: number | string) =>
    call('GET', product_categories, { pid, ...(pid === 0 && { isRecommend: query.isRecommend }) }).then((response) =>
      response.ok ? (response.data ?? []) : undefined,
    )

  async function loadCategories() {
    loadState.value = 'loading'
    const topCategories = await fetchSubcategories(0)
    loadState.value = topCategories ? undefined : 'failed'
    if (!topCategories) return
    hasCategories.value = topCategories.length > 0
    const linkedIds = query.categoryIds?.split(',').filter(Boolean) ?? []
    const isGrouped =
      query.isRecommend && (linkedIds.length > 1 || (linkedIds.length === 0 && query.isCordLibrary === '0'))
    if (isGrouped) {
      categoryGroups.value = topCategories.map((group) => ({ ...group, children: [] }))
      for (const group of categoryGroups.value)
        void fetchSubcategories(group.id).then((children = []) => (group.children = children))
    } else if (query.isRecommend && linkedIds.length === 1)
      categoryList.value = (await fetchSubcategories(linkedIds[0]!)) ?? []
    else categoryList.value = topCategories
  }

  function setSelected(selectedIds: number[]) {
    pendingChoice.value = { ...pendingChoice.value, isFromLink: false, selectedIds }
  }
  /** Selects or deselects a category, and deselects the categories in `replaced`. */
  function toggle(id: number, replaced: number[] = []) {
    const remaining = pendingChoice.value.selectedIds.filter((it) => it !== id && !replaced.includes(it))
    setSelected(pendingChoice.value.selectedIds.includes(id) ? remaining : [...remaining, id])
  }
  /** Either the whole group is selected or some of its children. */
  const toggleInGroup = (group: CategoryGroup, id: number) =>
    toggle(id, id === group.id ? group.children.map((it) => it.id) : [group.id])

  /** Keeps the unapplied selection for the next time the sheet opens, but resets grades that have no applied filter. */
  function cancel() {
    const { sleeveGradeId, discGradeId } = appliedChoice.value
    pendingChoice.value = {
      ...pendingChoice.value,
      ...(!sleeveGradeId && { sleeveGradeId }),
      ...(!discGradeId && { discGradeId }),
    }
  }

  /** Loads the grades for the sheet, and the categories again if that has failed before. */
  function loadMissingData() {
    if (loadState.value === 'failed') void loadCategories()
    if (gradeOptions.shouldLoad())
      for (const grades of [sleeveGradeDictionary, discGradeDictionary]) void grades.loadIfNeeded()
  }
  void loadCategories()

  return reactive({
    pendingChoice,
    categoryList,
    categoryGroups,
    loadState,
    sleeveGrades: computed(() => sleeveGradeDictionary.items),
    discGrades: computed(() => discGradeDictionary.items),
    loadMissingData,
    hasCategories,
    isAll: computed(() => !pendingChoice.value.isFromLink && pendingChoice.value.selectedIds.length === 0),
    selectAll: () => setSelected([]),
    toggle,
    toggleInGroup,
    cancel,
    appliedChoice,
    apply: () => void (appliedChoice.value = { ...pendingChoice.value }),
    /** Restores an earlier selection in the list and in the sheet. */
    restore(previous: Choice) {
      appliedChoice.value = previous
      pendingChoice.value = { ...previous }
    },
    /** Parameters of the product requests. */
    fields: computed(() => {
      const { isFromLink, selectedIds, sleeveGradeId, discGradeId } = appliedChoice.value
      return {
        categoryId: isFromLink ? query.id : undefined,
        categoryIds: selectedIds.join(',') || query.categoryIds,
        coatRating: sleeveGradeId || undefined,
        recordRating: discGradeId || undefined,
      }
    }),
  })
}

export type ProductFilter = ReturnType<typeof useProductFilter>
