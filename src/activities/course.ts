/**
 * Whether activities have started or ended. The page derives this from the countdowns, and reloads when an activity
 * starts.
 */
import { watch } from 'vue'
import type { ActivityProduct } from '@/types/activities'
import { countdownTo, secondsLeft, type Countdown } from './countdown'

/** An activity with its countdowns, which start when `timed` is called: use that only on fresh responses. */
export type Timed<Row = ActivityProduct> = Row & {
  quantity: number
  payQuantity: number
  makePerson: number
  toStart: Countdown
  toEnd: Countdown
}

export const timed = <Row extends Pick<ActivityProduct, 'nowTime' | 'startTime' | 'endTime'> & { makePerson?: number }>(
  row: Row,
): Timed<Row> => ({
  // The server omits fields whose value is 0.
  quantity: 0,
  payQuantity: 0,
  ...row,
  makePerson: Number(row.makePerson ?? 0),
  toStart: countdownTo(row.startTime, row.nowTime),
  toEnd: countdownTo(row.endTime, row.nowTime),
})

type Course = Pick<Timed, 'start' | 'end' | 'toStart' | 'toEnd'>
const is = (flag: unknown) => Number(flag) === 1

/** True from the exact second of the start, even if `start` in the response is still false. */
export const hasStarted = ({ start, toStart }: Course) => is(start) || secondsLeft(toStart) === 0
export const hasEnded = (it: Course) => is(it.end) || (hasStarted(it) && secondsLeft(it.toEnd) === 0)

/** Countdown to the end if the activity has started, otherwise to the start. */
export const countdownOf = (it: Course) => (hasStarted(it) ? it.toEnd : it.toStart)

/** Calls `reload` when an activity starts while the page is open: once, even if several start together. */
export function onStart(rows: () => Course[], reload: () => void) {
  const hasBegun = ({ start, toStart }: Course) => !is(start) && toStart.total > 0 && secondsLeft(toStart) === 0
  watch(
    () => rows().some(hasBegun),
    (has) => has && reload(),
  )
}
