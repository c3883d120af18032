import { call } from '@/kit/http'
import { topic_list } from '@/types/endpoints'
import { MomentSortOrder } from '@/types/moments'

/** Topics with these words in their title, enough of them to hold the one that says nothing else. */
export const topicsLike = (search: string) =>
  call('GET', topic_list, { page: 1, limit: 100, search, orderType: MomentSortOrder.mixed })
