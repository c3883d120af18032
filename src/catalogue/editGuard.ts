import { callAloud } from '@/kit/http'
import { msg } from '@/kit/notices'
import { oneAtATime } from '@/kit/oneAtATime'
import { openPage, usePage, type Query } from '@/kit/pages'
import type { Id } from '@/types/account'
import type { Endpoint } from '@/types/endpoint'

export interface Correction {
  /** Answers the entry as it is now. */
  info: Endpoint<{ state: number }>
  /** The state in which an earlier correction awaits its review, and what the user then reads. */
  inReview: number
  refusal: string
  /** The page on which the correction is written, and what else it is told. */
  form: string
  query?: Query
}

/** Opens the form for a correction of an entry, unless an earlier one still awaits its review. */
export function useEditGuard({ info, inReview, refusal, form, query }: Correction) {
  const { isFront } = usePage()
  return oneAtATime(async (id: Id) => {
    const answer = await callAloud('GET', info, { id }, false)
    if (!answer.ok || !answer.data || !isFront.value) return
    if (answer.data.state === inReview) msg(refusal)
    else openPage(form, { id, ...query, isUpdateEdit: true })
  })
}
