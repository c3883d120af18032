import { call, type Method, type Outcome } from '@/kit/http'
import { sendAndRefresh } from '@/kit/lifecycle'
import type { Endpoint } from '@/types/endpoint'
import { sendAndVerify } from './sendAndVerify'

/**
 * Whether the response to a request for an item shows that the item is deleted: the server has refused the request or
 * returned no data. Undefined if the request failed for another reason.
 */
export function confirmsDeletion(response: Outcome<unknown>): boolean | undefined {
  if (response.ok) return response.data === undefined
  return response.reason === 'refused' ? true : undefined
}

/**
 * Sends an action that can't be undone, e.g. deleting, cancelling or confirming receipt. Resolves to true if it has
 * taken effect, even if the server refuses it because it was done before. After a refusal or a dropped response,
 * `isDone` loads the actual state.
 */
export const sendIrreversible = <Data, Fields extends object>(
  path: Endpoint<Data, Fields>,
  fields: NoInfer<Fields>,
  isDone: () => Promise<boolean | undefined>,
  { method = 'POST' }: { method?: Method } = {},
) => sendAndVerify(() => sendAndRefresh(() => call(method, path, fields, { showLoading: true })), isDone)
