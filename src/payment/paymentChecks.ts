import { call } from '@/kit/http'
import type { Endpoint } from '@/types/endpoint'
import type { PayCheck } from '@/types/payment'

/** Undefined if the result isn't known. */
export type IsPaid = boolean | undefined

export type Standing =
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

export interface Pace {
  /** Milliseconds between two checks. */
  every: number
  /** Number of responses after which the checks pause. */
  answers: number
  /** Checks without showing the loading indicator. */
  isQuiet?: boolean
}

/** Time in milliseconds without a response after which the user no longer has to wait. */
const SILENCE = 5000

/** Checks a payment once. False may also mean "not yet", unless nobody can have paid in the meantime. */
export async function isPaidNow<Sent extends object>(path: Endpoint<PayCheck, Sent>, fields: Sent): Promise<IsPaid> {
  const answer = await call('POST', path, fields, true)
  if (answer.ok) return answer.data?.isSuccess === true
  return answer.why === 'refused' ? false : undefined
}

/**
 * Checks a payment repeatedly, without waiting for earlier responses, until one of them reports it as paid. Ends with
 * `open` after `answers` responses: the money may take a while to arrive, so "not yet" never counts as a refusal.
 * Checks that fail or are refused say nothing about the payment and are repeated.
 */
export function standingOf<Sent extends object>(
  path: Endpoint<PayCheck, Sent>,
  fields: Sent,
  { every, answers }: Pace,
): Promise<Standing> {
  return new Promise((resolve) => {
    let toSend = answers
    let toHear = answers
    let silence: ReturnType<typeof setTimeout>
    const timer = setInterval(() => toSend > 0 && void ask(), every)

    async function ask() {
      toSend--
      const outcome = await call('POST', path, fields)
      if (outcome.ok && outcome.data?.isSuccess === true) end('paid')
      else if (outcome.ok) wait(--toHear > 0 ? SILENCE : every)
      else if (outcome.why === 'signed-out') end('unknown')
      else toSend++
    }
    function wait(milliseconds: number) {
      clearTimeout(silence)
      silence = setTimeout(() => end('open'), milliseconds)
    }
    function end(standing: Standing) {
      clearInterval(timer)
      clearTimeout(silence)
      resolve(standing)
    }
    wait(SILENCE)
    void ask()
  })
}
