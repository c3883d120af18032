import { computed, reactive, ref, shallowRef } from 'vue'
import { useDictionary } from '@/utils/dictionaries'
import { call } from '@/kit/http'
import { product_categories } from '@/types/endpoints'
import type { ProductCategory } from '@/types/shop'

export interface ProductQuery {
  /** ID of a single category. Applies until the user changes the categories in the filter sheet. */
  id?: string
  title?: string
  searchTitle?: string
  /** "1": merchandise, "0": records. */
  isRecommend?: string
  /** "1": only copies of catalogue records, "0": only other products. */
  isCordLibrary?: string
  /** Category IDs, separated by commas. */
  categoryIds?: string
  /** Set to list only official releases. */
  isOfficial?: string
  /** ID of an artist. */
  starId?: string
  /** ID of a record version. */
  recordLibraryId?: string
  /** ID of a store. */
  merchantId?: string
  /** ID of a small shop. */
  shopId?: string
  /** ID of a seller. */
  supplier?: string
}

interface CategoryGroup extends ProductCategory {
  children: ProductCategory[]
}

/** Selected categories and grades. For grades, 0 means all. */
interface FilterChoice {
  /** Whether the category in the link applies. False after the user has changed the categories in the sheet. */
  usesLinkCategory: boolean
  selectedCategoryIds: number[]
  /** Grade of the sleeve. */
  looseId: number
  /** Grade of the disc. */
  recordId: number
}

/** Filter state of the product list. Selections in the sheet change only `pendingChoice` until they are applied. */
export function useProductFilter(query: ProductQuery) {
  const initialChoice: FilterChoice = {
    usesLinkCategory: Boolean(query.id),
    selectedCategoryIds: [],
    looseId: 0,
    recordId: 0,
  }
  const appliedChoice = shallowRef(initialChoice)
  const pendingChoice = ref({ ...initialChoice })

  const categoryList = ref<ProductCategory[]>([])
  const categoryListSub = ref<CategoryGroup[]>([])
  /** Merchandise has no grades. */
  const gradeOptions = { shouldLoad: () => query.isRecommend !== '1' }
  const sleeveGradeDictionary = useDictionary('loose_score', gradeOptions)
  const discGradeDictionary = useDictionary('record_score', gradeOptions)
  const loadState = ref<'loading' | 'failed'>()
  /** Whether to show the filter button. */
  const showview = ref(true)

  /** Fetches the subcategories of a category or, with `pid` 0, the top-level categories. */
  const fetchSubcategories = (pid: number | string) =>
    call('GET', product_categories, { pid, ...(pid === 0 && { isRecommend: query.isRecommend }) }).then((response) =>
      response.ok ? (response.data ?? []) : undefined,
    )

  async function loadCategories() {
    loadState.value = 'loading'
    const topCategories = await fetchSubcategories(0)
    loadState.value = topCategories ? undefined : 'failed'
    if (!topCategories) return
    showview.value = topCategories.length > 0
    const linkCategoryIds = query.categoryIds?.split(',').filter(Boolean) ?? []
    // If the list covers several categories, the sheet shows every top-level category with its subcategories.
    const isGrouped =
      query.isRecommend && (linkCategoryIds.length > 1 || (linkCategoryIds.length === 0 && query.isCordLibrary === '0'))
    if (isGrouped) {
      categoryListSub.value = topCategories.map((group) => ({ ...group, children: [] }))
      for (const group of categoryListSub.value)
        void fetchSubcategories(group.id).then((children = []) => (group.children = children))
    } else if (query.isRecommend && linkCategoryIds.length === 1)
      categoryList.value = (await fetchSubcategories(linkCategoryIds[0]!)) ?? []
    else categoryList.value = topCategories
  }

  function setSelectedCategories(selectedCategoryIds: number[]) {
    pendingChoice.value = { ...pendingChoice.value, usesLinkCategory: false, selectedCategoryIds }
  }
  function toggleCategory(id: number, idsToDeselect: number[] = []) {
    const remaining = pendingChoice.value.selectedCategoryIds.filter((it) => it !== id && !idsToDeselect.includes(it))
    setSelectedCategories(pendingChoice.value.selectedCategoryIds.includes(id) ? remaining : [...remaining, id])
  }
  /** Selecting a whole group deselects its children; selecting a child deselects the whole group. */
  const toggleCategoryInGroup = (group: CategoryGroup, id: number) =>
    toggleCategory(id, id === group.id ? group.children.map((it) => it.id) : [group.id])

  /**
   * Keeps the unapplied selection for the next time the sheet opens. Only grades are reset to "all", unless the list is
   * filtered by that kind of grade.
   */
  function cancel() {
    const { looseId, recordId } = appliedChoice.value
    pendingChoice.value = {
      ...pendingChoice.value,
      ...(!looseId && { looseId }),
      ...(!recordId && { recordId }),
    }
  }

  function loadMissingData() {
    if (loadState.value === 'failed') void loadCategories()
    if (gradeOptions.shouldLoad())
      for (const grades of [sleeveGradeDictionary, discGradeDictionary]) void grades.loadIfNeeded()
  }
  void loadCategories()

  return reactive({
    pendingChoice,
    categoryList,
    categoryListSub,
    loadState,
    looseScoreList: computed(() => sleeveGradeDictionary.items),
    recordScoreList: computed(() => discGradeDictionary.items),
    loadMissingData,
    showview,
    areAllCategoriesSelected: computed(
      () => !pendingChoice.value.usesLinkCategory && pendingChoice.value.selectedCategoryIds.length === 0,
    ),
    selectAllCategories: () => setSelectedCategories([]),
    toggleCategory,
    toggleCategoryInGroup,
    cancel,
    appliedChoice,
    apply: () => void (appliedChoice.value = { ...pendingChoice.value }),
    /** Restores an earlier selection in the list and in the sheet. */
    restore(previous: FilterChoice) {
      appliedChoice.value = previous
      pendingChoice.value = { ...previous }
    },
    requestFields: computed(() => {
      const { usesLinkCategory, selectedCategoryIds, looseId, recordId } = appliedChoice.value
      return {
        categoryId: usesLinkCategory ? query.id : undefined,
        categoryIds: selectedCategoryIds.join(',') || query.categoryIds,
        coatRating: looseId || undefined,
        recordRating: recordId || undefined,
      }
    }),
  })
}

export type ProductFilter = ReturnType<typeof useProductFilter>
