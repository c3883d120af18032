import { call } from '@/kit/http'
import { ContentReviewState } from '@/types/contributions'
import type { Fields } from '@/types/endpoint'
import { news_list } from '@/types/endpoints'

export const loadPublishedArticles = (fields: Fields) =>
  call('GET', news_list, { ...fields, state: ContentReviewState.accepted })
