import { call, type Method } from '../../src/kit/http'
import type { UntypedFields } from '../../src/types/endpoint'
import type { Endpoint } from '../../src/types/endpoint'

/**
 * Sends a request to the stand-in server through the app's HTTP client. Call `connect()` first. Throws if the request
 * fails.
 */
export async function callServer<Data>(method: Method, path: Endpoint<Data>, fields?: UntypedFields): Promise<Data> {
  const outcome = await call(method, path, fields)
  if (!outcome.ok) throw new Error(outcome.reason)
  return outcome.data as Data
}
