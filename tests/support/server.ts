import { call, type Method } from '../../src/kit/http'
import type { Fields } from '../../src/types/endpoint'
import type { Endpoint } from '../../src/types/endpoint'

/** Asks the stand-in server in the way of the app, after `connect()`; a refusal is an error. */
export async function answerOf<Answer>(method: Method, path: Endpoint<Answer>, fields?: Fields): Promise<Answer> {
  const outcome = await call(method, path, fields)
  if (!outcome.ok) throw new Error(outcome.why)
  return outcome.data as Answer
}
