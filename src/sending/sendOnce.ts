import { ask } from '@/kit/dialogs'
import { call, type Failure, type Outcome } from '@/kit/http'
import { thenShow } from '@/kit/lifecycle'
import { BAD_LINE, msg } from '@/kit/notices'
import { openPage, type Link } from '@/kit/pages'
import type { Endpoint } from '@/types/endpoint'

type LookUp = Link & { label: string }
/** Tells the user, on whichever page they are, and leads them to where they can see more. */
export async function tell(content: string, { label, to, query }: LookUp) {
  if (await ask({ content, cancelText: '知道了', confirmText: label })) openPage(to, query)
}

/** What happens when nobody knows whether the server has done it. */
interface Doubt {
  /** The same matter has the same key, from whichever page it is sent. */
  key: string
  text: string
  /** Where the user can see whether it has been done. */
  lookUp: LookUp
}

const underWay = new Set<string>()

/** While a matter is on its way it isn't sent again, from whichever page. */
export async function alone<Result>(matter: string, send: () => Promise<Result>): Promise<Result | Failure> {
  const obstacle = underWay.has(matter) ? '正在提交，请稍候' : navigator.onLine ? undefined : BAD_LINE
  if (obstacle) {
    msg(obstacle)
    return { ok: false, why: 'refused' }
  }
  underWay.add(matter)
  try {
    return await thenShow(send)
  } finally {
    underWay.delete(matter)
  }
}

/**
 * Sends what must not be done twice: an order. Without an answer the user is told, wherever they are by then,
 * and led to where they can see whether it has been done.
 */
export async function sendOnce<Answer, Sent extends object>(
  path: Endpoint<Answer, Sent>,
  fields: Sent,
  { key, text, lookUp }: Doubt,
): Promise<Outcome<Answer>> {
  const answer = await alone(path + key, () => call('POST', path, fields, true))
  if (!answer.ok && answer.why === 'no-answer') void tell(text, lookUp)
  return answer
}
