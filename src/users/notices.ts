import { call, type Outcome } from '@/kit/http'
import { signedInUserId } from '@/kit/signIn'
import type { Id } from '@/types/account'
import { comment_seen, fabulous_auditCount } from '@/types/endpoints'
import { editNoticeTypesByEntry } from '@/types/userCentre'

/** Types of all notices about the user's changes to the catalogue. */
export const editNoticeTypes = Object.values(editNoticeTypesByEntry).flat()

export async function countUnreadNotices(types: readonly number[]): Promise<Outcome<number>> {
  const response = await call('GET', fabulous_auditCount, { types: types.join(',') })
  if (!response.ok) return response
  const counts = response.data ?? []
  return { ok: true, data: counts.reduce((sum, { seeCount = 0 }) => sum + seeCount, 0) }
}

let latestReadRequest: Promise<unknown> = Promise.resolve()
/** Marks the notice about a comment or reply as read. */
export function markCommentAsRead(commentId?: Id) {
  if (commentId && signedInUserId()) latestReadRequest = call('POST', comment_seen, { id: commentId })
}
/**
 * Resolves when the latest `markCommentAsRead` request is done. Await it before counting unread comments: on a slow
 * network, the user may return to the list before the server has received the request.
 */
export const waitForMarkAsRead = () => latestReadRequest
