import { ref } from 'vue'
import { dialogs } from './dialogs'

/**
 * An action that can't run twice at a time: on a slow connection people tap again. Such a tap does nothing. Its button
 * shows that it is busy by `:aria-busy="submit.isRunning()"`.
 */
export function oneAtATime<Args extends unknown[]>(action: (...args: Args) => Promise<void>) {
  const running = ref(false)
  async function run(...args: Args): Promise<void> {
    if (running.value) return
    running.value = true
    try {
      await action(...args)
    } finally {
      running.value = false
    }
  }
  // As long as it asks the user something, they aren't the one who waits.
  return Object.assign(run, { isRunning: () => running.value && !dialogs.length })
}
