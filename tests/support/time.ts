import { afterEach, beforeEach, vi } from 'vitest'
import type { connect } from './app'

/**
 * Uses fake timers in all tests of the file. Returns a function that advances them by `milliseconds` in steps of 100
 * ms, and waits for the requests sent in each step.
 */
export function useFakeTime() {
  beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] }))
  afterEach(() => void vi.useRealTimers())

  return async ({ settled }: ReturnType<typeof connect>, milliseconds: number) => {
    for (let elapsed = 0; elapsed < milliseconds; elapsed += 100) {
      await settled()
      await vi.advanceTimersByTimeAsync(100)
    }
    await settled()
  }
}

/** Simulates switching to another app and back. */
export async function returnToApp({ settled }: ReturnType<typeof connect>) {
  for (const hidden of [true, false]) {
    vi.spyOn(document, 'hidden', 'get').mockReturnValue(hidden)
    document.dispatchEvent(new Event('visibilitychange'))
    await settled()
  }
}
