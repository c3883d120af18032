import { call } from '@/kit/http'
import { ContentReviewState } from '@/types/contributions'
import type { UntypedFields } from '@/types/endpoint'
import { news_list } from '@/types/endpoints'

export const loadPublishedArticles = (fields: UntypedFields) =>
  call('GET', news_list, { ...fields, state: ContentReviewState.accepted })
