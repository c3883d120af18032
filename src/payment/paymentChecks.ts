import { call } from '@/kit/http'
import type { Endpoint } from '@/types/endpoint'
import type { PaymentResult } from '@/types/payment'

/** Undefined if the result of the payment isn't known. */
export type IsPaid = boolean | undefined

export type PaymentState =
  | 'paid'
  /** Certainly not paid: the server has refused the payment, or the payment sheet was closed. */
  | 'unpaid'
  /** The money may be on its way: check again. */
  | 'open'
  /** Like `open`, but checking again is pointless for now, e.g. because the user is signed out. */
  | 'unknown'
  /** The payment continues elsewhere, e.g. on the cashier's web page: check when the page becomes active again. */
  | 'away'
  /** The payment hasn't started. The user has seen the reason, or has left the page. */
  | 'none'

export interface PollingOptions {
  intervalMs: number
  /** Number of responses after which the checks end. */
  maxResponses: number
  /** Hides the loading indicator. */
  isQuiet?: boolean
}

/** Time without a response after which the checks end. The user doesn't have to wait longer. */
const RESPONSE_TIMEOUT_MS = 5000

/** Checks a payment once. False may also mean "not yet": only if nobody can pay any more is it final. */
export async function checkPaymentOnce<Sent extends object>(
  path: Endpoint<PaymentResult, Sent>,
  fields: Sent,
): Promise<IsPaid> {
  const answer = await call('POST', path, fields, { showLoading: true })
  if (answer.ok) return answer.data?.isSuccess === true
  return answer.reason === 'refused' ? false : undefined
}

/**
 * Checks a payment repeatedly, without waiting for earlier responses, until one of them reports it as paid. Ends with
 * `open` after `maxResponses` responses or a timeout: the money may take a while to arrive, so "not paid" never counts
 * as final. Checks that fail or are refused are repeated, as they don't show the state of the payment.
 */
export function pollPayment<Sent extends object>(
  path: Endpoint<PaymentResult, Sent>,
  fields: Sent,
  { intervalMs, maxResponses }: PollingOptions,
): Promise<PaymentState> {
  return new Promise((resolve) => {
    let requestsLeft = maxResponses
    let responsesLeft = maxResponses
    let endTimer: ReturnType<typeof setTimeout>
    const pollTimer = setInterval(() => requestsLeft > 0 && void sendCheck(), intervalMs)

    async function sendCheck() {
      requestsLeft--
      const outcome = await call('POST', path, fields)
      if (outcome.ok && outcome.data?.isSuccess === true) finish('paid')
      else if (outcome.ok) endAfter(--responsesLeft > 0 ? RESPONSE_TIMEOUT_MS : intervalMs)
      else if (outcome.reason === 'signed-out') finish('unknown')
      else requestsLeft++
    }
    function endAfter(milliseconds: number) {
      clearTimeout(endTimer)
      endTimer = setTimeout(() => finish('open'), milliseconds)
    }
    function finish(paymentState: PaymentState) {
      clearInterval(pollTimer)
      clearTimeout(endTimer)
      resolve(paymentState)
    }
    endAfter(RESPONSE_TIMEOUT_MS)
    void sendCheck()
  })
}
