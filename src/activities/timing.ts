/** Start and end of activities, determined by countdowns while the page is open. */
import { watch } from 'vue'
import type { ActivityProduct } from '@/types/activities'
import { countdownTo, secondsLeft, type Countdown } from './countdown'

/**
 * An activity with its countdowns, which start when `withCountdowns` is called: call it as soon as the response
 * arrives.
 */
export type TimedActivity<Row = ActivityProduct> = Row & {
  quantity: number
  payQuantity: number
  makePerson: number
  startCountdown: Countdown
  endCountdown: Countdown
}

export const withCountdowns = <
  Row extends Pick<ActivityProduct, 'nowTime' | 'startTime' | 'endTime'> & { makePerson?: number },
>(
  row: Row,
): TimedActivity<Row> => ({
  // The server omits fields whose value is 0.
  quantity: 0,
  payQuantity: 0,
  ...row,
  makePerson: Number(row.makePerson ?? 0),
  startCountdown: countdownTo(row.startTime, row.nowTime),
  endCountdown: countdownTo(row.endTime, row.nowTime),
})

type Schedule = Pick<TimedActivity, 'start' | 'end' | 'startCountdown' | 'endCountdown'>
const isFlagSet = (flag: unknown) => Number(flag) === 1

/** True from the exact second of the start, even if `start` in the response is still false. */
export const hasStarted = ({ start, startCountdown }: Schedule) => isFlagSet(start) || secondsLeft(startCountdown) === 0
export const hasEnded = (it: Schedule) => isFlagSet(it.end) || (hasStarted(it) && secondsLeft(it.endCountdown) === 0)

export const countdownOf = (it: Schedule) => (hasStarted(it) ? it.endCountdown : it.startCountdown)

/** Calls `reload` when an activity starts while the page is open: once, even if several start together. */
export function onActivityStart(rows: () => Schedule[], reload: () => void) {
  const hasJustStarted = ({ start, startCountdown }: Schedule) =>
    !isFlagSet(start) && startCountdown.initialSeconds > 0 && secondsLeft(startCountdown) === 0
  watch(
    () => rows().some(hasJustStarted),
    (hasAny) => hasAny && reload(),
  )
}
