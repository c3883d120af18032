import type { Outcome } from '@/kit/http'
import { NETWORK_ERROR, msg } from '@/kit/notices'

export const UNCONFIRMED = '网络异常，暂时无法确认是否已提交，请稍后重试'

/**
 * Sends a change and resolves to true if it is in effect. Unless the server confirms the change, `isApplied` checks the
 * actual state (undefined if it can't be determined). Prevents an error message for a change that was made although its
 * response was lost: the user would try again and undo it. If the response to an earlier request is missing (`isKnown`
 * is false), `isApplied` runs before anything is sent.
 */
export async function sendAndVerify(
  send: () => Promise<Outcome<unknown>>,
  isApplied: () => Promise<boolean | undefined>,
  isKnown = true,
): Promise<boolean> {
  const wasApplied = isKnown ? false : await isApplied()
  if (wasApplied === undefined) return msg(NETWORK_ERROR)
  if (wasApplied) return true
  const answer = await send()
  if (answer.ok) return true
  if (answer.reason === 'signed-out') return false
  const isNowApplied = await isApplied()
  if (!isNowApplied && answer.reason === 'no-response' && !answer.isMessageShown)
    msg(isNowApplied === false ? NETWORK_ERROR : UNCONFIRMED)
  return isNowApplied === true
}
