import { computed, reactive, watch } from 'vue'
import { useResource } from '@/kit/resource'
import { call, type Outcome } from '@/kit/http'
import type { DictEntry, DictType } from '@/types/catalogue'
import { dict_list } from '@/types/endpoints'

/** Some servers send ids as text. Ids beyond the safe integer range stay text, to keep all digits. */
const normalizeId = (id: number) => (Number.isSafeInteger(Number(id)) ? Number(id) : id)
const normalizeEntry = ({ id, parentId, ...item }: DictEntry): DictEntry => ({
  ...item,
  id: normalizeId(id),
  ...(parentId !== undefined && { parentId: normalizeId(parentId) }),
})

/** Loads the items of a dictionary: the first level, or all levels if `pidType` is 0. Drops items without a name. */
export async function loadDictionary(dictType: DictType, pidType: 0 | 1 = 1): Promise<Outcome<DictEntry[]>> {
  const outcome = await call('GET', dict_list, { dictType, pidType })
  return outcome.ok ? { ok: true, data: outcome.data?.filter((it) => it.dictName).map(normalizeEntry) } : outcome
}

/** Returns a loader for `combineRequests`, for forms that load a dictionary together with their other data. */
export const createDictionaryLoader =
  (dictType: DictType, pidType?: 0 | 1) => async (): Promise<Outcome<DictEntry[]>> => {
    const outcome = await loadDictionary(dictType, pidType)
    return outcome.ok ? { ok: true, data: outcome.data ?? [] } : outcome
  }

interface Options {
  /** Filters the items. */
  includes?: (item: DictEntry) => boolean
  /** The dictionary is loaded as soon as this returns true. By default it is loaded immediately. */
  shouldLoad?: () => boolean
}

export function useDictionary(dictType: DictType, { includes = () => true, shouldLoad = () => true }: Options = {}) {
  const resource = useResource(() => loadDictionary(dictType), [])
  let isLoading = false

  /**
   * Loads the items unless they are loaded or in flight. Call it when the user opens the options, to retry after a
   * failure.
   */
  async function loadIfNeeded() {
    if (isLoading || resource.data) return
    isLoading = true
    await resource.load()
    isLoading = false
  }
  watch(shouldLoad, (is) => is && void loadIfNeeded(), { immediate: true })

  return reactive({
    items: computed(() => resource.data?.filter(includes) ?? []),
    loadState: computed(() => resource.loadState),
    failureReason: computed(() => resource.failureReason),
    loadIfNeeded,
  })
}
export type Dictionary = ReturnType<typeof useDictionary>

/** Combines the loading states of several dictionaries, for pages that need all of them. */
export const combineDictionaries = (...dictionaries: Dictionary[]) =>
  reactive({
    loadState: computed(() =>
      (['failed', 'loading'] as const).find((state) => dictionaries.some((it) => it.loadState === state)),
    ),
    failureReason: computed(() => dictionaries.find((it) => it.failureReason)?.failureReason),
    loadIfNeeded: () => dictionaries.forEach((it) => void it.loadIfNeeded()),
  })

/** False for catch-all entries such as "其他风格" ("other styles"). */
export const isSpecificEntry = ({ dictName }: DictEntry) => !dictName.includes('其他')
