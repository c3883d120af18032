import { call, type Method, type Outcome } from '@/kit/http'
import { thenShow } from '@/kit/lifecycle'
import { msg } from '@/kit/notices'
import type { Endpoint } from '@/types/endpoint'
import { UNKNOWN } from './sendForm'

/** For something that should be gone: whether an answer about it says so; nothing when there was none. */
export const hasNothing = (answer: Outcome<unknown>) =>
  answer.ok ? answer.data === undefined : answer.why === 'refused' || undefined

/**
 * Sends a step after which something is gone, or further on: deleted, cancelled, received. Unless the answer is a yes, the
 * page asks the server again by `isDone`, so that it shows how things stand; if they stand as the user has wished, that is
 * a success, also when the step was refused because it had been taken before.
 */
export async function sendStep<Answer, Fields extends object>(
  path: Endpoint<Answer, Fields>,
  fields: NoInfer<Fields>,
  isDone: () => Promise<boolean | undefined>,
  { method = 'POST' }: { method?: Method } = {},
): Promise<boolean> {
  const answer = await thenShow(() => call(method, path, fields, true))
  if (answer.ok) return true
  const done = await isDone()
  if (!done && answer.why === 'no-answer' && !answer.told) msg(done === false ? '网络异常，请稍后重试' : UNKNOWN)
  return done === true
}
