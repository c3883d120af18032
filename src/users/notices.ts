/** What users are told about: how much of it is new, and what they have seen. */
import { call, type Outcome } from '@/kit/http'
import { viewerId } from '@/kit/signIn'
import type { Id } from '@/types/account'
import { comment_seen, fabulous_auditCount } from '@/types/endpoints'
import { editNotices } from '@/types/userCentre'

/** The kinds of all notices about the user's changes to the catalogue. */
export const editKinds = Object.values(editNotices).flat()

/** How many notices of some kinds the user hasn't seen. */
export async function countNotices(kinds: readonly number[]): Promise<Outcome<number>> {
  const answer = await call('GET', fabulous_auditCount, { types: kinds.join(',') })
  return answer.ok ? { ok: true, data: (answer.data ?? []).reduce((sum, it) => sum + it.seeCount, 0) } : answer
}

let marking: Promise<unknown> = Promise.resolve()
/** The notice about a comment or reply is read. Only users have notices. */
export function markSeen(id?: Id) {
  if (id && viewerId()) marking = call('POST', comment_seen, { id })
}
/** Whoever counts comments waits for this: on a slow line the user is back before the mark has arrived. */
export const marked = () => marking
