import { afterEach, beforeEach, vi } from 'vitest'
import type { connect } from './app'

/** In this file's tests time stands still, until the function lets some go by: in small steps, each with its requests answered. */
export function holdTime() {
  beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] }))
  afterEach(() => void vi.useRealTimers())

  return async ({ settled }: ReturnType<typeof connect>, milliseconds: number) => {
    for (let passed = 0; passed < milliseconds; passed += 100) {
      await settled()
      await vi.advanceTimersByTimeAsync(100)
    }
    await settled()
  }
}

/** The user turns to another app and comes back. */
export async function wake({ settled }: ReturnType<typeof connect>) {
  for (const hidden of [true, false]) {
    vi.spyOn(document, 'hidden', 'get').mockReturnValue(hidden)
    document.dispatchEvent(new Event('visibilitychange'))
    await settled()
  }
}
