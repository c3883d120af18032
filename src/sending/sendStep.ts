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
 * Sends a step that can't be undone, e.g. deleting, cancelling or confirming receipt. Resolves to true if it is in
 * effect. Unless the server confirms the step, `isDone` loads the actual state. The step therefore also succeeds if the
 * server refuses it because it was taken before.
 */
export const sendStep = <Data, Fields extends object>(
  path: Endpoint<Data, Fields>,
  fields: NoInfer<Fields>,
  isDone: () => Promise<boolean | undefined>,
  { method = 'POST' }: { method?: Method } = {},
) => sendAndVerify(() => sendAndRefresh(() => call(method, path, fields, { showLoading: true })), isDone)
