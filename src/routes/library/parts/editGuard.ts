import { callAloud } from '@/kit/http'
import { msg } from '@/kit/notices'
import { oneAtATime } from '@/kit/oneAtATime'
import { openPage, usePage } from '@/kit/pages'
import type { Id } from '@/types/account'
import type { Endpoint } from '@/types/endpoint'

interface Correction {
  /** Answers the entry as it is now. */
  info: Endpoint<{ state: number }>
  /** The state in which an earlier correction awaits its review, and what the user then reads. */
  inReview: number
  refusal: string
  /** The page on which the correction is written. */
  form: string
}

/** Opens the form for a correction of an entry, unless an earlier one still awaits its review. */
export function useEditGuard(id: Id, { info, inReview, refusal, form }: Correction) {
  const { isFront } = usePage()
  return oneAtATime(async () => {
    const answer = await callAloud('GET', info, { id }, false)
    if (!answer.ok || !answer.data || !isFront.value) return
    if (answer.data.state === inReview) msg(refusal)
    else openPage(form, { id, isEdit: true, isUpdateEdit: true })
  })
}
