import { call } from '@/kit/http'
import { topic_list } from '@/types/endpoints'
import { MomentSortOrder } from '@/types/moments'

/**
 * Finds topics whose title contains the text. The limit is high, so that a topic with exactly this title is among them.
 */
export const searchTopics = (search: string) =>
  call('GET', topic_list, { page: 1, limit: 100, search, orderType: MomentSortOrder.mixed })
