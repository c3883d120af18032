import { call } from '@/kit/http'
import { ContentReviewState } from '@/types/contributions'
import type { UntypedFields } from '@/types/endpoint'
import { news_list } from '@/types/endpoints'

/** Loads the articles that match the request fields and that the operator has accepted. */
export const loadPublishedArticles = (requestFields: UntypedFields) =>
  call('GET', news_list, { ...requestFields, state: ContentReviewState.accepted })
