import { useAnswer } from '@/kit/answer'
import type { DictType } from '@/types/catalogue'
import { loadDictionary } from '@/utils/dictionaries'

/** Several dictionaries at once, for a page that offers their items. One that fails is empty; the page has failed when all do. */
export function useDictionaries(...types: DictType[]) {
  const dictionaries = useAnswer(async () => {
    const answers = await Promise.all(types.map((dictType) => loadDictionary(dictType)))
    const failure = answers.every((it) => !it.ok) && answers[0]
    return failure || { ok: true, data: answers.map((it) => (it.ok ? it.data : [])) }
  }, [])
  void dictionaries.load()
  return dictionaries
}
