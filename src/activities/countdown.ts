/**
 * How long until something begins or ends. Answers say what time it is on the server; from then on the phone only measures
 * what passes, so its own clock may be wrong. One timer moves all countdowns, and only while a page that shows some is in front.
 */
import { shallowRef } from 'vue'
import { onHide, onShow } from '@/kit/lifecycle'
import { formatDayTimes, serverNow } from '@/utils/dates'

export interface Countdown {
  /** How many seconds were left when the answer came; 0 or less: the moment had passed by then. */
  total: number
  /** When that was, by the phone's two clocks. */
  date: number
  run: number
}

const SECOND = 1000
const tick = shallowRef(0)
/** The pages and widgets that show countdowns now. */
const viewers = new Set<symbol>()
let timer: ReturnType<typeof setTimeout> | undefined
/** The seconds change when those of the latest answer do. */
let phase = 0

function schedule() {
  clearTimeout(timer)
  // A few milliseconds later, so that a timer that comes early skips no second.
  timer = setTimeout(move, SECOND - ((performance.now() - phase) % SECOND) + 5)
}
function move() {
  tick.value++
  if (viewers.size > 0) schedule()
}

/** Lets the countdowns of a page run. After a rest of any length they show at once what is left. */
export function useCountdowns() {
  const viewer = Symbol('countdowns')
  onShow(() => {
    viewers.add(viewer)
    move()
  })
  onHide(() => {
    viewers.delete(viewer)
    if (viewers.size === 0) clearTimeout(timer)
  })
}

/** A time of the server, "2026-03-09 18:05:00". Only distances count, and between UTC times no summer time begins. */
function moment(text = ''): number {
  const [year = NaN, month = 1, day, hour = 0, minute = 0, second = 0] = text.match(/\d+/g)?.map(Number) ?? []
  return Date.UTC(year, month - 1, day, hour, minute, second)
}

/** From the time of an answer that has just come to a moment. */
export function countdownTo(target: string | undefined, nowTime: string | undefined): Countdown {
  phase = performance.now()
  const total = Math.trunc((moment(target) - moment(nowTime)) / SECOND)
  return { total: total || 0, date: Date.now(), run: phase }
}

/** To the coming midnight in China, by the phone's clock. */
export function countdownToMidnight(): Countdown {
  const now = serverNow()
  const midnight = new Date(now).setHours(24, 0, 0, 0)
  return { total: Math.ceil((midnight - now.getTime()) / SECOND) - 1, date: Date.now(), run: performance.now() }
}

/** The clock of a sleeping phone stands still, or is set anew: the one that has gone further is right. */
function passed({ date, run }: Countdown): number {
  void tick.value
  return Math.max(0, Math.floor(Math.max(Date.now() - date, performance.now() - run) / SECOND))
}

/** The seconds left, 0 at the end. Whatever is drawn with them follows. */
export const secondsLeft = (countdown: Countdown) => Math.max(0, countdown.total - passed(countdown))

/** "01天02:03:04"; nothing where the moment had passed before. */
export const timeLeft = (countdown: Countdown) =>
  countdown.total > 0 ? formatDayTimes(secondsLeft(countdown)) : undefined
