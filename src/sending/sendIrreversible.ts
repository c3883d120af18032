import { call, type Method, type Outcome } from '@/kit/http'
import { sendAndRefresh } from '@/kit/lifecycle'
import type { Endpoint } from '@/types/endpoint'
import { sendAndVerify } from './sendAndVerify'

/**
 * Returns whether an item is deleted, from the response to a request for it: the server then refuses the request or
 * returns no data. Undefined if that can't be determined.
 */
export function confirmsDeletion(response: Outcome<unknown>): boolean | undefined {
  if (response.ok) return response.data === undefined
  return response.reason === 'refused' ? true : undefined
}

/**
 * Sends an action that can't be undone, e.g. deleting, cancelling or confirming receipt. Resolves to true if it has taken
 * effect. If the server doesn't confirm that, `isDone` loads the actual state. It is therefore also true if the server
 * refuses the action because it was done before.
 */
export const sendIrreversible = <Data, Fields extends object>(
  path: Endpoint<Data, Fields>,
  fields: NoInfer<Fields>,
  isDone: () => Promise<boolean | undefined>,
  { method = 'POST' }: { method?: Method } = {},
) => sendAndVerify(() => sendAndRefresh(() => call(method, path, fields, { showLoading: true })), isDone)
