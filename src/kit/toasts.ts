import { computed, ref, shallowReactive, watch } from 'vue'

/** Message for a request that failed without a response. */
export const NETWORK_ERROR = '网络异常，请稍后重试'

/**
 * Texts of the loading indicator, one for each operation in progress. The indicator stays until the last of them has
 * finished.
 */
const loadingTitles = shallowReactive(new Map<symbol, string>())
const toastText = ref('')
let toastTimer: ReturnType<typeof setTimeout> | undefined

/** What AppToast.vue shows: the toast or, if there is none, the loading indicator. */
export const toast = computed(() => {
  if (toastText.value) return { type: 'text', message: toastText.value } as const
  const title = [...loadingTitles.values()].pop()
  return title === undefined ? undefined : ({ type: 'loading', message: title } as const)
})

/** Shows the loading indicator. Returns the function that hides it. */
export function loadIng(title = '加载中'): () => void {
  const operation = Symbol(title)
  loadingTitles.set(operation, title)
  return () => void loadingTitles.delete(operation)
}

/** Hides the toast after two seconds, which start anew when the app returns from the background. */
function restartToastTimer() {
  clearTimeout(toastTimer)
  if (!document.hidden) toastTimer = setTimeout(() => (toastText.value = ''), 2000)
}
document.addEventListener('visibilitychange', restartToastTimer)

/**
 * Shows a toast and runs `then` immediately, without waiting for the toast to close. Does nothing for an empty text.
 */
export function msg(text?: string | null, then?: () => void): false {
  if (!text) return false
  toastText.value = text
  restartToastTimer()
  then?.()
  return false
}

/** For dialogs that open by themselves, perhaps while the user is reading a toast. */
export async function waitForToastToClose(): Promise<void> {
  while (toastText.value) await new Promise((resolve) => watch(toastText, resolve, { once: true }))
}
