import { call, type Outcome } from '@/kit/http'
import type { DictEntry, DictType } from '@/types/catalogue'
import { dict_list } from '@/types/endpoints'

/** The items of a dictionary, those of its first level or (`pidType` 0) all. One without a name is nothing to choose. */
export async function loadDictionary(dictType: DictType, pidType: 0 | 1 = 1): Promise<Outcome<DictEntry[]>> {
  const answer = await call('GET', dict_list, { dictType, pidType })
  return answer.ok ? { ok: true, data: answer.data?.filter((it) => it.dictName) } : answer
}
