import { call } from '@/kit/http'
import { ContentReviewState } from '@/types/contributions'
import type { UntypedFields } from '@/types/endpoint'
import { news_list } from '@/types/endpoints'

export const loadPublishedArticles = (requestFields: UntypedFields) =>
  call('GET', news_list, { ...requestFields, state: ContentReviewState.accepted })
