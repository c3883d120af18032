import { call } from '@/kit/http'
import type { PageForm } from '@/kit/pager'
import type { FilterEntry } from '@/types/catalogue'
import { library_suggest } from '@/types/endpoints'
import { filtersToJson } from './selectTypeList'

/** Who picked a record: 1 the users, 2 the operator. */
export type PickSource = 1 | 2

interface PicksFilter {
  sugType?: PickSource
  isEssence?: string | number
  search?: string
  recommendLanguage: string
  selectTypeList: FilterEntry[]
}

export const loadPicks = (
  form: PageForm,
  { sugType, isEssence, search, recommendLanguage, selectTypeList }: PicksFilter,
) =>
  call('GET', library_suggest, {
    ...form,
    state: 1,
    sugType,
    isEssence,
    search,
    recommendLanguage,
    selectTypeList: filtersToJson(selectTypeList),
  })
