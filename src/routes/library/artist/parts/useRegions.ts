import { computed, reactive, ref, type Ref } from 'vue'
import { chooseFilter } from '@/catalogue/selectTypeList'
import { msg } from '@/kit/notices'
import type { DictEntry, FilterEntry } from '@/types/catalogue'
import { getDictList } from '@/utils/request'
import { ALL } from '../../parts/listFilters'

const MOST = 3

/** The regions in which an artist is active. Several can be marked; they filter only once they are applied. */
export function useRegions(list: Ref<FilterEntry[]>) {
  const items = ref([ALL])
  const applied = ref<DictEntry[]>([])
  const marked = ref<number[]>([])
  const isApplied = ({ id }: DictEntry) => applied.value.some((it) => it.id === id)

  const markApplied = () => (marked.value = applied.value.map((it) => it.id))

  /** "全部/Alls" goes with no other region. */
  function toggle({ id }: DictEntry) {
    const others = marked.value.filter((it) => it !== id && it !== ALL.id && id !== ALL.id)
    marked.value = marked.value.includes(id) ? others : [...others, id]
  }

  /** Whether what is marked can be applied; of too many the user reads `refusal`. */
  const fits = (refusal: string) => marked.value.length <= MOST || msg(refusal)

  function apply() {
    applied.value = items.value.filter((it) => marked.value.includes(it.id))
    chooseFilter(list.value, { type: 'region', value: marked.value.filter((id) => id !== ALL.id), isMultiple: 1 })
  }
  function reset() {
    applied.value = []
    marked.value = [ALL.id]
  }

  getDictList('nationality', (found = []) => (items.value = [ALL, ...found]))
  return reactive({
    items,
    /** For the quick list, which has room for few: the recommended ones, and whatever is applied. */
    offered: computed(() => items.value.filter((it) => it.isRecommend || isApplied(it))),
    marked,
    label: computed(() => applied.value.map((it) => it.dictName).join('、')),
    isChosen: computed(() => applied.value.some((it) => it.id !== ALL.id)),
    markApplied,
    toggle,
    fits,
    apply,
    reset,
  })
}
