import { computed, ref, shallowReactive, watch } from 'vue'

/** Message for a request that failed without a response. */
export const NETWORK_ERROR = '网络异常，请稍后重试'

/**
 * Titles of the operations in progress. The loading indicator stays until the last operation has finished, so that a
 * request doesn't hide the indicator of another one.
 */
const activeOperations = shallowReactive(new Map<symbol, string>())
const toastText = ref('')
let toastTimer: ReturnType<typeof setTimeout> | undefined

/** Toast or loading indicator rendered by AppToast.vue. A toast temporarily replaces the loading indicator. */
export const toast = computed(() => {
  if (toastText.value) return { type: 'text', message: toastText.value } as const
  const title = [...activeOperations.values()].pop()
  return title === undefined ? undefined : ({ type: 'loading', message: title } as const)
})

/** Shows the loading indicator. Returns the function that hides it. */
export function loadIng(title = '加载中'): () => void {
  const operation = Symbol(title)
  activeOperations.set(operation, title)
  return () => void activeOperations.delete(operation)
}

/**
 * Hides the toast after two seconds. The time starts anew when the app returns from the background, so that the user
 * doesn't miss the message.
 */
function restartToastTimer() {
  clearTimeout(toastTimer)
  if (!document.hidden) toastTimer = setTimeout(() => (toastText.value = ''), 2000)
}
document.addEventListener('visibilitychange', restartToastTimer)

/** Shows a toast; does nothing if the text is empty. `then` runs immediately, not when the toast closes. */
export function msg(text?: string | null, then?: () => void): false {
  if (!text) return false
  toastText.value = text
  restartToastTimer()
  then?.()
  return false
}

/**
 * Resolves when no toast is visible. For dialogs that open by themselves, which would appear behind the toast that the
 * user is reading.
 */
export async function waitForToastToClose(): Promise<void> {
  while (toastText.value) await new Promise((resolve) => watch(toastText, resolve, { once: true }))
}
