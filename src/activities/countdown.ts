/**
 * Countdowns to the start or end of an activity. They start from the server's time in a response and measure only the
 * time elapsed since, so the device clock may be wrong. A single timer updates all countdowns; it runs only while a
 * page with countdowns is active.
 */
import { shallowRef } from 'vue'
import { onHide, onShow } from '@/kit/lifecycle'
import { formatDayTimes, serverNow } from '@/utils/dates'

export interface Countdown {
  /** Seconds left when the response arrived; 0 or less if the time had already passed. */
  initialSeconds: number
  /** `Date.now()` when the response arrived. */
  deviceTime: number
  /** `performance.now()` when the response arrived. */
  monotonicTime: number
}

const SECOND_MS = 1000
const tick = shallowRef(0)
/** One symbol per `useCountdowns` call on an active page. */
const subscribers = new Set<symbol>()
let timer: ReturnType<typeof setTimeout> | undefined
/** Arrival time of the latest response; the timer ticks in whole seconds from it. */
let latestResponseTime = 0

function schedule() {
  clearTimeout(timer)
  // Slightly delayed, because a timer that fires early would skip a second.
  timer = setTimeout(updateCountdowns, SECOND_MS - ((performance.now() - latestResponseTime) % SECOND_MS) + 5)
}
function updateCountdowns() {
  tick.value++
  if (subscribers.size > 0) schedule()
}

/** Updates the countdowns of a page every second while the page is active, and at once when it becomes active. */
export function useCountdowns() {
  const subscriber = Symbol('countdowns')
  onShow(() => {
    subscribers.add(subscriber)
    updateCountdowns()
  })
  onHide(() => {
    subscribers.delete(subscriber)
    if (subscribers.size === 0) clearTimeout(timer)
  })
}

/**
 * Parses a server time such as "2026-03-09 18:05:00". Only differences matter, and in UTC they aren't affected by
 * daylight saving time.
 */
function parseServerTime(text = ''): number {
  const [year = NaN, month = 1, day, hour = 0, minute = 0, second = 0] = text.match(/\d+/g)?.map(Number) ?? []
  return Date.UTC(year, month - 1, day, hour, minute, second)
}

/** Returns the countdown to `target`. `nowTime` is the server time in a response that has just arrived. */
export function countdownTo(target: string | undefined, nowTime: string | undefined): Countdown {
  latestResponseTime = performance.now()
  const total = Math.trunc((parseServerTime(target) - parseServerTime(nowTime)) / SECOND_MS)
  return { initialSeconds: total || 0, deviceTime: Date.now(), monotonicTime: latestResponseTime }
}

/** Returns the countdown to 23:59:59 today in China, by the device clock. */
export function countdownToMidnight(): Countdown {
  const now = serverNow()
  const midnight = new Date(now).setHours(24, 0, 0, 0)
  return {
    initialSeconds: Math.ceil((midnight - now.getTime()) / SECOND_MS) - 1,
    deviceTime: Date.now(),
    monotonicTime: performance.now(),
  }
}

/**
 * Seconds since the response. `performance.now()` can stop while the device sleeps and `Date.now()` can be set back, so
 * the larger difference counts.
 */
function elapsedSeconds({ deviceTime, monotonicTime }: Countdown): number {
  void tick.value // Makes computed values and templates update every second.
  return Math.max(0, Math.floor(Math.max(Date.now() - deviceTime, performance.now() - monotonicTime) / SECOND_MS))
}

/** Returns the seconds left, at least 0. */
export const secondsLeft = (countdown: Countdown) => Math.max(0, countdown.initialSeconds - elapsedSeconds(countdown))

/** Returns the remaining time as "01天02:03:04", or undefined if the time had passed before the response. */
export const timeLeftText = (countdown: Countdown) =>
  countdown.initialSeconds > 0 ? formatDayTimes(secondsLeft(countdown)) : undefined
