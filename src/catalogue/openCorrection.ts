import { callOrNotify } from '@/kit/http'
import { msg } from '@/kit/notices'
import { oneAtATime } from '@/kit/oneAtATime'
import { openPage, usePage, type Query } from '@/kit/pages'
import type { Id } from '@/types/account'
import type { Endpoint } from '@/types/endpoint'

export interface CorrectionOptions {
  /** Returns the current state of the entry. */
  infoEndpoint: Endpoint<{ state: number }>
  /** Value of `state` while an earlier correction is under review, and the message shown in that case. */
  inReviewState: number
  inReviewMessage: string
  /** Route of the correction form, and its additional query parameters. */
  formRoute: string
  formQuery?: Query
}

/** Opens the correction form for an entry, unless an earlier correction is still under review. */
export function useOpenCorrection({
  infoEndpoint,
  inReviewState,
  inReviewMessage,
  formRoute,
  formQuery,
}: CorrectionOptions) {
  const { isActive } = usePage()
  return oneAtATime(async (id: Id) => {
    const answer = await callOrNotify('GET', infoEndpoint, { id }, false)
    if (!answer.ok || !answer.data || !isActive.value) return
    if (answer.data.state === inReviewState) msg(inReviewMessage)
    else openPage(formRoute, { id, ...formQuery, isUpdateEdit: true })
  })
}
