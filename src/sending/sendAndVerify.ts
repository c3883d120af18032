import type { Outcome } from '@/kit/http'
import { NETWORK_ERROR, msg } from '@/kit/notices'

export const UNKNOWN = '网络异常，暂时无法确认是否已提交，请稍后重试'

/**
 * Sends a change and resolves to true if it is in effect. Unless the server confirms the change, `isSo` checks the
 * actual state (undefined if it can't be determined). Prevents an error message for a change that was made although its
 * response was lost: the user would try again and undo it. If the response to an earlier request is missing (`isKnown`
 * is false), `isSo` runs before anything is sent.
 */
export async function sendAndVerify(
  send: () => Promise<Outcome<unknown>>,
  isSo: () => Promise<boolean | undefined>,
  isKnown = true,
): Promise<boolean> {
  const before = isKnown ? false : await isSo()
  if (before === undefined) return msg(NETWORK_ERROR)
  if (before) return true
  const answer = await send()
  if (answer.ok) return true
  if (answer.why === 'signed-out') return false
  const after = await isSo()
  if (!after && answer.why === 'no-answer' && !answer.told) msg(after === false ? NETWORK_ERROR : UNKNOWN)
  return after === true
}
