import type { Outcome } from '@/kit/http'
import { BAD_LINE, msg } from '@/kit/notices'

export const UNKNOWN = '网络异常，暂时无法确认是否已提交，请稍后重试'

/**
 * Sends what a user has wished for and says whether it is so now. Unless the answer is a yes, `isSo` asks the server how
 * things stand; it answers nothing when nobody knows. Users whose wish has come true read nothing of a bad line: they would
 * try again, and by that take it back. When an earlier answer is missing (`isKnown` is false), `isSo` comes first.
 */
export async function fulfil(
  send: () => Promise<Outcome<unknown>>,
  isSo: () => Promise<boolean | undefined>,
  isKnown = true,
): Promise<boolean> {
  const before = isKnown ? false : await isSo()
  if (before === undefined) return msg(BAD_LINE)
  if (before) return true
  const answer = await send()
  if (answer.ok) return true
  if (answer.why === 'signed-out') return false
  const after = await isSo()
  if (!after && answer.why === 'no-answer' && !answer.told) msg(after === false ? BAD_LINE : UNKNOWN)
  return after === true
}
