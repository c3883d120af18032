import { call } from '@/kit/http'
import { topic_list } from '@/types/endpoints'
import { MomentSortOrder } from '@/types/moments'

/** Finds topics by title. The limit is high enough to include the topic with exactly this title. */
export const searchTopics = (search: string) =>
  call('GET', topic_list, { page: 1, limit: 100, search, orderType: MomentSortOrder.mixed })
