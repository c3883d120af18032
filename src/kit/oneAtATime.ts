import { ref } from 'vue'
import { dialogs } from './dialogs'

/**
 * Wraps an action so that further calls are ignored while it is running, e.g. when the user taps "submit" again on a
 * slow connection. The button shows this state with `:aria-busy="submit.isRunning()"`.
 */
export function oneAtATime<Args extends unknown[]>(action: (...args: Args) => Promise<void>) {
  const isRunning = ref(false)
  async function run(...args: Args): Promise<void> {
    if (isRunning.value) return
    isRunning.value = true
    try {
      await action(...args)
    } finally {
      isRunning.value = false
    }
  }
  // While a dialog is open the app waits for the user, so the button isn't busy.
  return Object.assign(run, { isRunning: () => isRunning.value && !dialogs.length })
}
