import { computed, reactive, watch } from 'vue'
import { useResource } from '@/kit/resource'
import { call, type Outcome } from '@/kit/http'
import type { DictEntry, DictType } from '@/types/catalogue'
import { dict_list } from '@/types/endpoints'

/** Some servers send ids as text. Ids beyond the safe integer range stay text, to keep all digits. */
const readId = (id: number) => (Number.isSafeInteger(Number(id)) ? Number(id) : id)
const normalizeEntry = ({ id, parentId, ...item }: DictEntry): DictEntry => ({
  ...item,
  id: readId(id),
  ...(parentId !== undefined && { parentId: readId(parentId) }),
})

/** Loads the items of a dictionary: the first level, or all levels if `pidType` is 0. Drops items without a name. */
export async function loadDictionary(dictType: DictType, pidType: 0 | 1 = 1): Promise<Outcome<DictEntry[]>> {
  const answer = await call('GET', dict_list, { dictType, pidType })
  return answer.ok ? { ok: true, data: answer.data?.filter((it) => it.dictName).map(normalizeEntry) } : answer
}

/** Returns a loader for forms, which load the dictionary together with the rest of their initial data. */
export const fetchDictionary = (dictType: DictType, pidType?: 0 | 1) => async (): Promise<Outcome<DictEntry[]>> => {
  const answer = await loadDictionary(dictType, pidType)
  return answer.ok ? { ok: true, data: answer.data ?? [] } : answer
}

interface Options {
  /** Filters the items. */
  includes?: (item: DictEntry) => boolean
  /** Delays loading until it returns true. */
  when?: () => boolean
}

export function useDictionary(dictType: DictType, { includes = () => true, when = () => true }: Options = {}) {
  const answer = useResource(() => loadDictionary(dictType), [])
  let isAsking = false

  /**
   * Loads the items unless they are present or in flight. Call it when the options are opened, to retry after a
   * failure.
   */
  async function loadIfNeeded() {
    if (isAsking || answer.data) return
    isAsking = true
    await answer.load()
    isAsking = false
  }
  watch(when, (is) => is && void loadIfNeeded(), { immediate: true })

  return reactive({
    items: computed(() => answer.data?.filter(includes) ?? []),
    loadState: computed(() => answer.loadState),
    failureReason: computed(() => answer.failureReason),
    loadIfNeeded,
  })
}
export type Dictionary = ReturnType<typeof useDictionary>

/** Combines the loading state of several dictionaries, for pages that need all of them. */
export const combineDictionaries = (...dictionaries: Dictionary[]) =>
  reactive({
    loadState: computed(() =>
      (['failed', 'loading'] as const).find((state) => dictionaries.some((it) => it.loadState === state)),
    ),
    failureReason: computed(() => dictionaries.find((it) => it.failureReason)?.failureReason),
    loadIfNeeded: () => dictionaries.forEach((it) => void it.loadIfNeeded()),
  })

/** False for catch-all entries, whose name contains "其他" ("other"). */
export const isNamed = ({ dictName }: DictEntry) => !dictName.includes('其他')
