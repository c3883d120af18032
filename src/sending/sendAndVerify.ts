import type { Outcome } from '@/kit/http'
import { NETWORK_ERROR, msg } from '@/kit/toasts'

export const UNCONFIRMED_MESSAGE = '网络异常，暂时无法确认是否已提交，请稍后重试'

/**
 * Sends a change and resolves to true if it is in effect. If the server refuses the change or doesn't respond,
 * `isApplied` checks the actual state (undefined if it can't be determined). Prevents an error message for a change
 * that was made although its response was lost: the user would try again and undo it. Pass false as `isStateKnown` if
 * an earlier request got no response: `isApplied` then runs before anything is sent.
 */
export async function sendAndVerify(
  send: () => Promise<Outcome<unknown>>,
  isApplied: () => Promise<boolean | undefined>,
  isStateKnown = true,
): Promise<boolean> {
  const isAlreadyApplied = isStateKnown ? false : await isApplied()
  if (isAlreadyApplied === undefined) {
    msg(NETWORK_ERROR)
    return false
  }
  if (isAlreadyApplied) return true
  const response = await send()
  if (response.ok) return true
  if (response.reason === 'signed-out') return false
  const isNowApplied = await isApplied()
  if (!isNowApplied && response.reason === 'no-response' && !response.isMessageShown)
    msg(isNowApplied === false ? NETWORK_ERROR : UNCONFIRMED_MESSAGE)
  return isNowApplied === true
}
