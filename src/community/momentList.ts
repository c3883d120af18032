import type { Outcome } from '@/kit/http'
import { type PageForm, type PagerOptions, type Rows, usePager } from '@/kit/pager'
import type { ShownMoment } from './moments'
import { stateOf } from './momentState'

/** Paginated list of moments, without those deleted or hidden since they were loaded. */
export const useMoments = <Query = undefined>(
  limit: number,
  load: (pageFields: PageForm, query: Query) => Promise<Outcome<Rows<ShownMoment>>>,
  options: PagerOptions<ShownMoment, Query> = {},
) => usePager(limit, load, { ...options, isRemovedElsewhere: (moment) => stateOf(moment).isDeletedOrHidden })
