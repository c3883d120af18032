import { call, type Outcome } from '@/kit/http'
import { signedInUserId } from '@/kit/signIn'
import type { Id } from '@/types/account'
import { comment_seen, fabulous_auditCount } from '@/types/endpoints'
import { editNoticeTypesByEntry } from '@/types/userCentre'

/** Types of all notices about the user's edits to the catalogue. */
export const editNoticeTypes = Object.values(editNoticeTypesByEntry).flat()

export async function countUnreadNotices(types: readonly number[]): Promise<Outcome<number>> {
  const answer = await call('GET', fabulous_auditCount, { types: types.join(',') })
  return answer.ok ? { ok: true, data: (answer.data ?? []).reduce((sum, it) => sum + it.seeCount, 0) } : answer
}

let pendingRequest: Promise<unknown> = Promise.resolve()
/** Marks the notice about a comment or reply as read. Signed-out users have no notices. */
export function markCommentAsRead(id?: Id) {
  if (id && signedInUserId()) pendingRequest = call('POST', comment_seen, { id })
}
/**
 * Resolves when the last `markAsRead` request is done. Await it before counting unread comments: on a slow network the
 * user returns to the list before the request arrives.
 */
export const waitForMarkAsRead = () => pendingRequest
