import { call, type Outcome } from '@/kit/http'
import type { PageForm } from '@/kit/pager'
import type { FilterEntry, RecordEntry } from '@/types/catalogue'
import { library_suggest } from '@/types/endpoints'
import { filterText } from './selectTypeList'

/** Who suggested a record: 1 the users, 2 the operator. */
export type SugType = 1 | 2

export interface PicksFilter {
  sugType: SugType
  isEssence?: string | number
  search?: string
  /** The language of official picks; personal picks carry theirs in the filter list. */
  recommendLanguage: string
  selectTypeList: FilterEntry[]
}

/** One page of the records suggested by users or by the operator. */
export async function loadPicks(form: PageForm, filter: PicksFilter): Promise<Outcome<RecordEntry[]>> {
  const fields = { ...form, ...filter, state: 1, selectTypeList: filterText(filter.selectTypeList) }
  const answer = await call('GET', library_suggest, fields)
  return answer.ok ? { ok: true, data: answer.data?.list } : answer
}
