import { ref } from 'vue'
import { dialogs } from './dialogs'

/**
 * Wraps an action so that it ignores calls while it is running. Prevents duplicate submissions when users tap again on
 * a slow connection. The button shows the state with `:aria-busy="submit.isRunning()"`.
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
  // While a dialog is open the app is waiting for the user, so the button isn't shown as busy.
  return Object.assign(run, { isRunning: () => isRunning.value && !dialogs.length })
}
