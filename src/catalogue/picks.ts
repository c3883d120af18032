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
  /** 3 selects the recommended records of the home tab. */
  isEssence?: string | number
  search?: string
  /** Id of a language in the dictionary `language_other`; applies to the operator's recommendations. */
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
