import { computed, reactive, watch } from 'vue'
import { useResource } from '@/kit/resource'
import { call, type Outcome } from '@/kit/http'
import type { DictEntry, DictType } from '@/types/catalogue'
import { dict_list } from '@/types/endpoints'

/** Some servers send ids as text. Ids beyond the safe integer range stay text, to keep all digits. */
const normalizeId = (id: number) => (Number.isSafeInteger(Number(id)) ? Number(id) : id)
const normalizeItem = ({ id, parentId, ...item }: DictEntry): DictEntry => ({
  ...item,
  id: normalizeId(id),
  ...(parentId !== undefined && { parentId: normalizeId(parentId) }),
})

/** Values of `pidType` in the request: in some dictionaries, items belong to other items. */
const FIRST_LEVEL = 1
export const ALL_LEVELS = 0
type DictionaryLevels = typeof FIRST_LEVEL | typeof ALL_LEVELS

/** Drops items without a name. */
export async function loadDictionary(
  dictType: DictType,
  pidType: DictionaryLevels = FIRST_LEVEL,
): Promise<Outcome<DictEntry[]>> {
  const outcome = await call('GET', dict_list, { dictType, pidType })
  return outcome.ok ? { ok: true, data: outcome.data?.filter((it) => it.dictName).map(normalizeItem) } : outcome
}

/** Returns a request function for `combineRequests`, for forms that load dictionaries together with other data. */
export const createDictionaryLoader =
  (dictType: DictType, pidType?: DictionaryLevels) => async (): Promise<Outcome<DictEntry[]>> => {
    const outcome = await loadDictionary(dictType, pidType)
    return outcome.ok ? { ok: true, data: outcome.data ?? [] } : outcome
  }

interface Options {
  filter?: (item: DictEntry) => boolean
  /** Delays loading until it returns true. By default the dictionary is loaded immediately. */
  shouldLoad?: () => boolean
}

export function useDictionary(dictType: DictType, { filter = () => true, shouldLoad = () => true }: Options = {}) {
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
  watch(shouldLoad, (isNeeded) => isNeeded && void loadIfNeeded(), { immediate: true })

  return reactive({
    items: computed(() => resource.data?.filter(filter) ?? []),
    loadState: computed(() => resource.loadState),
    failureReason: computed(() => resource.failureReason),
    loadIfNeeded,
  })
}
export type Dictionary = ReturnType<typeof useDictionary>

/** Combines the loading states of several dictionaries, for pages that need all of them. */
export const combineDictionaries = (...dictionaries: Dictionary[]) =>
  reactive({
    loadState: computed(() => {
      if (dictionaries.some((it) => it.loadState === 'failed')) return 'failed'
      return dictionaries.some((it) => it.loadState === 'loading') ? 'loading' : undefined
    }),
    failureReason: computed(() => dictionaries.find((it) => it.failureReason)?.failureReason),
    loadIfNeeded: () => dictionaries.forEach((it) => void it.loadIfNeeded()),
  })

/** False for catch-all items such as "其他风格" ("other styles"). */
export const isSpecificItem = ({ dictName }: DictEntry) => !dictName.includes('其他')
