import { callOrNotify } from '@/kit/http'
import { msg } from '@/kit/notices'
import { oneAtATime } from '@/kit/oneAtATime'
import { openPage, usePage, type Query } from '@/kit/pages'
import type { Id } from '@/types/account'
import type { Endpoint } from '@/types/endpoint'

export interface Correction {
  /** Returns the current state of the entry. */
  info: Endpoint<{ state: number }>
  /** Value of `state` while an earlier correction is under review, and the message shown in that case. */
  inReview: number
  refusal: string
  /** Route of the correction form, and its additional query parameters. */
  form: string
  query?: Query
}

/** Opens the correction form for an entry, unless an earlier correction is still under review. */
export function useEditGuard({ info, inReview, refusal, form, query }: Correction) {
  const { isActive } = usePage()
  return oneAtATime(async (id: Id) => {
    const answer = await callOrNotify('GET', info, { id }, false)
    if (!answer.ok || !answer.data || !isActive.value) return
    if (answer.data.state === inReview) msg(refusal)
    else openPage(form, { id, ...query, isUpdateEdit: true })
  })
}
