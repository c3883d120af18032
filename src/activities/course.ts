/** How far an activity has come. It begins and ends on the page by itself; the server is asked again when one begins. */
import { watch } from 'vue'
import type { ActivityProduct } from '@/types/activities'
import { countdownTo, secondsLeft, type Countdown } from './countdown'

/** An activity of an answer that has just come, with its countdowns. */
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
  // Servers leave out what is 0.
  quantity: 0,
  payQuantity: 0,
  ...row,
  makePerson: Number(row.makePerson ?? 0),
  toStart: countdownTo(row.startTime, row.nowTime),
  toEnd: countdownTo(row.endTime, row.nowTime),
})

type Course = Pick<Timed, 'start' | 'end' | 'toStart' | 'toEnd'>
const is = (flag: unknown) => Number(flag) === 1

/** Whether it can be bought from yet. At the very second of its start it can. */
export const hasStarted = ({ start, toStart }: Course) => is(start) || secondsLeft(toStart) === 0
export const hasEnded = (it: Course) => is(it.end) || (hasStarted(it) && secondsLeft(it.toEnd) === 0)

/** The countdown that matters now. */
export const countdownOf = (it: Course) => (hasStarted(it) ? it.toEnd : it.toStart)

/** Asks the server again, once for all rows, when one of them begins before the user's eyes. */
export function onStart(rows: () => Course[], reload: () => void) {
  const hasBegun = ({ start, toStart }: Course) => !is(start) && toStart.total > 0 && secondsLeft(toStart) === 0
  watch(
    () => rows().some(hasBegun),
    (has) => has && reload(),
  )
}
