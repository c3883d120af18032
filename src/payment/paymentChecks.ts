import { call } from '@/kit/http'
import type { Endpoint } from '@/types/endpoint'
import type { PayCheck } from '@/types/payment'

/** Nothing as long as nobody knows. */
export type IsPaid = boolean | undefined

/** How a payment stands, as far as anybody knows. */
export type Standing =
  | 'paid'
  /** Nobody can have paid: the server has refused the payment, or its sheet was closed. */
  | 'unpaid'
  /** Money can be on its way: ask again. */
  | 'open'
  /** The same, but for now asking again is of no use. */
  | 'unknown'
  /** It goes on elsewhere, as at the cashier: the page asks when it shows again. */
  | 'away'
  /** It hasn't begun, and the user knows why. */
  | 'none'

export interface Pace {
  /** Milliseconds between two checks. */
  every: number
  /** After so many answers the asking pauses. */
  answers: number
  /** Without the loading indicator. */
  isQuiet?: boolean
}

/** Nobody is kept waiting when there was no answer for so long. */
const SILENCE = 5000

/** What the server says at this moment. Its "no" may be a "not yet", unless nobody can have paid meanwhile. */
export async function isPaidNow<Sent extends object>(path: Endpoint<PayCheck, Sent>, fields: Sent): Promise<IsPaid> {
  const answer = await call('POST', path, fields, true)
  if (answer.ok) return answer.data?.isSuccess === true
  return answer.why === 'refused' ? false : undefined
}

/**
 * Asks how a payment stands, at a steady pace, without waiting for earlier answers, until one says that it is through. The
 * money can be on its way for a while, so "not yet" is never a refusal, however often it comes. A check that got lost, or
 * was turned away, says nothing about the payment and is sent again.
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
