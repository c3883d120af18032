import { call, type Method, type Outcome } from '@/kit/http'
import { thenShow } from '@/kit/lifecycle'
import type { Endpoint } from '@/types/endpoint'
import { fulfil } from './fulfil'

/** For something that should be gone: whether an answer about it says so; nothing when there was none. */
export const hasNothing = (answer: Outcome<unknown>) =>
  answer.ok ? answer.data === undefined : answer.why === 'refused' || undefined

/**
 * Sends a step after which something is gone, or further on: deleted, cancelled, received. Unless the answer is a yes, the
 * page asks the server again by `isDone`, so that it shows how things stand; if they stand as the user has wished, that is
 * a success, also when the step was refused because it had been taken before.
 */
export const sendStep = <Answer, Fields extends object>(
  path: Endpoint<Answer, Fields>,
  fields: NoInfer<Fields>,
  isDone: () => Promise<boolean | undefined>,
  { method = 'POST' }: { method?: Method } = {},
) => fulfil(() => thenShow(() => call(method, path, fields, true)), isDone)
