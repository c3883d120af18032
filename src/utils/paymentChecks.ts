import { call } from '@/kit/http'
import type { Endpoint } from '@/types/endpoint'
import type { PayCheck } from '@/types/payment'

/** Nothing as long as nobody knows. */
export type IsPaid = boolean | undefined

export interface Standing {
  isSuccess: IsPaid
  /** Asking on may tell more. */
  isOpen: boolean
}

export interface Pace {
  /** Milliseconds between two checks. */
  every: number
  /** After so many answers the payment counts as not paid. */
  answers: number
  /** The user has paid, or may have: then "not yet" is no refusal, however often it comes. */
  isAwaited?: boolean
  /** Without the loading indicator. */
  isQuiet?: boolean
}

/** Nobody is kept waiting when there was no answer for so long. */
const SILENCE = 5000

/**
 * Asks how a payment stands, at a steady pace, without waiting for earlier answers, until one says that it is through.
 * A check that got lost, or was turned away, says nothing about the payment and is sent again.
 */
export function standingOf<Sent extends object>(
  path: Endpoint<PayCheck, Sent>,
  fields: Sent,
  { every, answers, isAwaited }: Pace,
): Promise<Standing> {
  return new Promise((resolve) => {
    let toSend = answers
    let toHear = answers
    let silence: ReturnType<typeof setTimeout>
    const timer = setInterval(() => toSend > 0 && void ask(), every)

    async function ask() {
      toSend--
      const outcome = await call('POST', path, fields)
      if (outcome.ok) hear(outcome.data?.isSuccess === true)
      else if (outcome.why === 'signed-out') end(undefined)
      else toSend++
    }
    function hear(isSuccess: boolean) {
      if (!isSuccess && --toHear > 0) listen()
      else if (isSuccess || !isAwaited) end(isSuccess)
      else end(undefined, true)
    }
    function listen() {
      clearTimeout(silence)
      silence = setTimeout(() => end(undefined, true), SILENCE)
    }
    function end(isSuccess: IsPaid, isOpen = false) {
      clearInterval(timer)
      clearTimeout(silence)
      resolve({ isSuccess, isOpen })
    }
    listen()
  })
}
