import { callOrNotify } from '@/kit/http'
import { msg } from '@/kit/toasts'
import { oneAtATime } from '@/kit/oneAtATime'
import { openPage, usePage, type Query } from '@/kit/pages'
import type { Id } from '@/types/account'
import type { Endpoint } from '@/types/endpoint'

export interface CorrectionOptions {
  /** Endpoint that returns the entry with its review state. */
  infoEndpoint: Endpoint<{ state: number }>
  /** Value of `state` while an earlier correction is under review. */
  inReviewState: number
  /** Shown instead of the form. */
  inReviewMessage: string
  formRoute: string
  formQuery?: Query
}

/**
 * Returns a function that opens the correction form for an entry, unless an earlier correction is still under review.
 */
export function useOpenCorrection({
  infoEndpoint,
  inReviewState,
  inReviewMessage,
  formRoute,
  formQuery,
}: CorrectionOptions) {
  const { isActive } = usePage()
  return oneAtATime(async (id: Id) => {
    const response = await callOrNotify('GET', infoEndpoint, { id }, { showLoading: false })
    if (!response.ok || !response.data || !isActive.value) return
    if (response.data.state === inReviewState) msg(inReviewMessage)
    else openPage(formRoute, { id, ...formQuery, isUpdateEdit: true })
  })
}
