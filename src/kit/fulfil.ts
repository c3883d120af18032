import type { Outcome } from './http'
import { BAD_LINE, msg } from './notices'

export const UNKNOWN = '网络异常，暂时无法确认是否已提交，请稍后重试'

/**
 * Sends what a user has wished for and says whether it is so now. Unless the answer is a yes, `isSo` asks the server how
 * things stand; it answers nothing when nobody knows. Only who hasn't got their wish hears of a bad line: others would take
 * it back by trying again. As long as an answer is missing (`isKnown`), the server is asked before anything goes out, too.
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
