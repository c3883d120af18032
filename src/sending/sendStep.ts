import { call, type Method, type Outcome } from '@/kit/http'
import { sendAndRefresh } from '@/kit/lifecycle'
import type { Endpoint } from '@/types/endpoint'
import { sendAndVerify } from './sendAndVerify'

/**
 * Whether the response to a request for an item confirms that the item is deleted: the server refuses the request or
 * returns no data. Undefined if that can't be determined.
 */
export const confirmsDeletion = (outcome: Outcome<unknown>) =>
  outcome.ok ? outcome.data === undefined : outcome.reason === 'refused' || undefined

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
