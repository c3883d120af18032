import { computed, reactive, ref, shallowRef } from 'vue'
import { useDictionary } from '@/utils/dictionaries'
import { call } from '@/kit/http'
import { product_categories } from '@/types/endpoints'
import type { ProductCategory } from '@/types/shop'

/** Which products a link to the list asks for; all of it is text. */
export interface ProductQuery {
  /** A category. */
  id?: string
  title?: string
  searchTitle?: string
  /** "1" merchandise, "0" records. */
  isRecommend?: string
  isCordLibrary?: string
  /** Several categories, joined by ",". */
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

/** What the filter says; ids of categories and grades, 0 for all grades. */
interface Choice {
  /** The category of the link holds, as long as the user has chosen none. */
  ofLink: boolean
  marked: number[]
  looseId: number
  recordId: number
}

/** The filter of the product list. What is marked in the drawer holds once it is applied. */
export function useProductFilter(query: ProductQuery) {
  const start: Choice = { ofLink: Boolean(query.id), marked: [], looseId: 0, recordId: 0 }
  const applied = shallowRef(start)
  const pending = ref({ ...start })

  const categoryList = ref<ProductCategory[]>([])
  const categoryListSub = ref<CategoryGroup[]>([])
  /** Only records are graded. */
  const isGraded = { when: () => query.isRecommend !== '1' }
  const looseScores = useDictionary('loose_score', isGraded)
  const recordScores = useDictionary('record_score', isGraded)
  const waiting = ref<'loading' | 'failed'>()
  /** Without categories there is nothing to filter by. */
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
    const inGroups = query.isRecommend && (ids.length > 1 || (ids.length === 0 && query.isCordLibrary === '0'))
    if (inGroups) {
      categoryListSub.value = top.map((group) => ({ ...group, children: [] }))
      for (const group of categoryListSub.value)
        void categoriesUnder(group.id).then((children = []) => (group.children = children))
    } else if (query.isRecommend && ids.length === 1) categoryList.value = (await categoriesUnder(ids[0]!)) ?? []
    else categoryList.value = top
  }

  function mark(marked: number[]) {
    pending.value = { ...pending.value, ofLink: false, marked }
  }
  /** Marks a category or takes its mark away, along with the marks that would say the same. */
  function toggle(id: number, instead: number[] = []) {
    const left = pending.value.marked.filter((it) => it !== id && !instead.includes(it))
    mark(pending.value.marked.includes(id) ? left : [...left, id])
  }
  /** A group is marked as a whole, or some of its children are. */
  const toggleIn = (group: CategoryGroup, id: number) =>
    toggle(id, id === group.id ? group.children.map((it) => it.id) : [group.id])

  /** Closing the drawer keeps its marks for another look, except for grades where none is applied. */
  function cancel() {
    const { looseId, recordId } = applied.value
    pending.value = { ...pending.value, ...(!looseId && { looseId }), ...(!recordId && { recordId }) }
  }

  /** Whoever opens the filter mends what could not be had before. */
  function want() {
    if (waiting.value === 'failed') void loadCategories()
    if (isGraded.when()) for (const scores of [looseScores, recordScores]) void scores.want()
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
    isAll: computed(() => !pending.value.ofLink && pending.value.marked.length === 0),
    all: () => mark([]),
    toggle,
    toggleIn,
    cancel,
    applied,
    apply: () => void (applied.value = { ...pending.value }),
    /** The choice before holds again, in the sheet too. */
    putBack(before: Choice) {
      applied.value = before
      pending.value = { ...before }
    },
    /** What the requests for products say. */
    fields: computed(() => {
      const { ofLink, marked, looseId, recordId } = applied.value
      return {
        categoryId: ofLink ? query.id : undefined,
        categoryIds: marked.join(',') || query.categoryIds,
        coatRating: looseId || undefined,
        recordRating: recordId || undefined,
      }
    }),
  })
}

export type ProductFilter = ReturnType<typeof useProductFilter>
