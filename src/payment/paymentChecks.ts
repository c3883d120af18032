import { call } from '@/kit/http'
import type { Endpoint } from '@/types/endpoint'
import type { PaymentResult } from '@/types/payment'

/** Result of a payment check; undefined if the result isn't known. */
export type IsPaid = boolean | undefined

export type PaymentState =
  | 'paid'
  /** Certainly not paid, e.g. because the user has closed the payment sheet or the order was cancelled. */
  | 'unpaid'
  /** The money may be on its way: check again. */
  | 'open'
  /** Like `open`, but checking again is pointless for now, e.g. because the user is signed out. */
  | 'unknown'
  /** The payment continues elsewhere, e.g. on the cashier's web page: check when the page becomes active again. */
  | 'away'
  /**
   * This attempt didn't lead to a payment that can be checked. The user has seen the reason, or has left the page. An
   * earlier attempt, or a request whose response was dropped, may still have succeeded.
   */
  | 'none'

export interface PollingOptions {
  intervalMs: number
  /** Number of responses after which the checks end. */
  maxResponses: number
  /** Hides the loading indicator that `PaymentChecker` shows. */
  isQuiet?: boolean
}

/** The checks end if no response arrives in this time, so that the user doesn't wait longer. */
const RESPONSE_TIMEOUT_MS = 5000

/**
 * Checks a payment once. Returns false if the payment isn't confirmed or the server refuses the check, and undefined
 * after other failures. False is final only if the payment can no longer be made.
 */
export async function checkPaymentOnce<Sent extends object>(
  endpoint: Endpoint<PaymentResult, Sent>,
  fields: Sent,
): Promise<IsPaid> {
  const response = await call('POST', endpoint, fields, { showLoading: true })
  if (response.ok) return response.data?.isSuccess === true
  return response.reason === 'refused' ? false : undefined
}

/**
 * Checks a payment repeatedly, without waiting for earlier responses, until one of them reports it as paid. Ends with
 * `open` after `maxResponses` responses or a timeout: the money may take a while to arrive, so "not paid" never counts
 * as final. Ends with `unknown` if the user is signed out. Other failed or refused checks don't count as responses, as
 * they don't show the state of the payment.
 */
export function pollPayment<Sent extends object>(
  endpoint: Endpoint<PaymentResult, Sent>,
  fields: Sent,
  { intervalMs, maxResponses }: PollingOptions,
): Promise<PaymentState> {
  return new Promise((resolve) => {
    let requestsLeft = maxResponses
    let responsesLeft = maxResponses
    let stopTimer: ReturnType<typeof setTimeout>
    const pollTimer = setInterval(() => requestsLeft > 0 && void sendCheck(), intervalMs)

    async function sendCheck() {
      requestsLeft--
      const response = await call('POST', endpoint, fields)
      if (response.ok && response.data?.isSuccess === true) finish('paid')
      // After the last response, wait for one more interval, so that callers that poll again keep the pace.
      else if (response.ok) stopAfter(--responsesLeft > 0 ? RESPONSE_TIMEOUT_MS : intervalMs)
      else if (response.reason === 'signed-out') finish('unknown')
      else requestsLeft++ // repeat the failed or refused check
    }
    function stopAfter(delayMs: number) {
      clearTimeout(stopTimer)
      stopTimer = setTimeout(() => finish('open'), delayMs)
    }
    function finish(paymentState: PaymentState) {
      clearInterval(pollTimer)
      clearTimeout(stopTimer)
      resolve(paymentState)
    }
    stopAfter(RESPONSE_TIMEOUT_MS)
    void sendCheck()
  })
}
