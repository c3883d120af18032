import { computed, reactive, watch } from 'vue'
import { useAnswer } from '@/kit/answer'
import { call, type Outcome } from '@/kit/http'
import type { DictEntry, DictType } from '@/types/catalogue'
import { dict_list } from '@/types/endpoints'

/** Some servers write ids as text. One that is too long for a number stays text. */
const readId = (id: number) => (Number.isSafeInteger(Number(id)) ? Number(id) : id)
const read = ({ id, parentId, ...item }: DictEntry): DictEntry => ({
  ...item,
  id: readId(id),
  ...(parentId !== undefined && { parentId: readId(parentId) }),
})

/** The items of a dictionary, those of its first level or (`pidType` 0) all. One without a name is nothing to choose. */
export async function loadDictionary(dictType: DictType, pidType: 0 | 1 = 1): Promise<Outcome<DictEntry[]>> {
  const answer = await call('GET', dict_list, { dictType, pidType })
  return answer.ok ? { ok: true, data: answer.data?.filter((it) => it.dictName).map(read) } : answer
}

/** The same for a form, which can't do without it: it is asked for together with all else that the form starts from. */
export const askDictionary = (dictType: DictType, pidType?: 0 | 1) => async (): Promise<Outcome<DictEntry[]>> => {
  const answer = await loadDictionary(dictType, pidType)
  return answer.ok ? { ok: true, data: answer.data ?? [] } : answer
}

interface Options {
  /** Leaves items out. */
  offers?: (item: DictEntry) => boolean
  /** Whether the page needs it yet. */
  when?: () => boolean
}

/** The items of a dictionary, of which a page offers a choice. */
export function useDictionary(dictType: DictType, { offers = () => true, when = () => true }: Options = {}) {
  const answer = useAnswer(() => loadDictionary(dictType), [])
  let isAsking = false

  /** Asks for it, unless it is there or on its way: who looks at the choices once more mends a failure by that. */
  async function want() {
    if (isAsking || answer.data) return
    isAsking = true
    await answer.load()
    isAsking = false
  }
  watch(when, (is) => is && void want(), { immediate: true })

  return reactive({
    items: computed(() => answer.data?.filter(offers) ?? []),
    waiting: computed(() => answer.waiting),
    missing: computed(() => answer.missing),
    want,
  })
}
export type Dictionary = ReturnType<typeof useDictionary>

/** Several at once, for a page that can do without none of them. */
export const allOf = (...dictionaries: Dictionary[]) =>
  reactive({
    waiting: computed(() =>
      (['failed', 'loading'] as const).find((state) => dictionaries.some((it) => it.waiting === state)),
    ),
    missing: computed(() => dictionaries.find((it) => it.missing)?.missing),
    want: () => dictionaries.forEach((it) => void it.want()),
  })

/** Languages that fit no head of their own stand together under "其他". */
export const isNamed = ({ dictName }: DictEntry) => !dictName.includes('其他')
