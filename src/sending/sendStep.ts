import { call, type Method, type Outcome } from '@/kit/http'
import { sendAndRefresh } from '@/kit/lifecycle'
import type { Endpoint } from '@/types/endpoint'
import { sendAndVerify } from './sendAndVerify'

/** Whether a response confirms that something is deleted. Undefined if there was no response. */
export const confirmsDeletion = (answer: Outcome<unknown>) =>
  answer.ok ? answer.data === undefined : answer.reason === 'refused' || undefined

/**
 * Sends a step that removes something or moves it on, e.g. deleting, cancelling or confirming receipt. Unless the
 * server confirms the step, `isDone` loads the actual state for the page. If that is what the user wanted, the step
 * counts as successful, even if it was refused because it had been taken before.
 */
export const sendStep = <Data, Fields extends object>(
  path: Endpoint<Data, Fields>,
  fields: NoInfer<Fields>,
  isDone: () => Promise<boolean | undefined>,
  { method = 'POST' }: { method?: Method } = {},
) => sendAndVerify(() => sendAndRefresh(() => call(method, path, fields, true)), isDone)
