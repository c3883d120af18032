import { call } from '@/kit/http'
import type { PageForm } from '@/kit/pager'
import type { CatalogueFilter } from '@/types/catalogue'
import { RecordReviewState } from '@/types/contributions'
import { library_suggest } from '@/types/endpoints'
import { filtersToJson } from './selectTypeList'

/** Who recommended a record. */
export const PickSource = { users: 1, operator: 2 } as const
export type PickSource = (typeof PickSource)[keyof typeof PickSource]

interface PicksFilter {
  sugType?: PickSource
  /** 3 for the picks on the home tab and in the list that it opens. */
  isEssence?: string | number
  search?: string
  recommendLanguage: string
  selectTypeList: CatalogueFilter[]
}

export const loadPicks = (
  pageFields: PageForm,
  { sugType, isEssence, search, recommendLanguage, selectTypeList }: PicksFilter,
) =>
  call('GET', library_suggest, {
    ...pageFields,
    state: RecordReviewState.accepted,
    sugType,
    isEssence,
    search,
    recommendLanguage,
    selectTypeList: filtersToJson(selectTypeList),
  })
