import { computed, ref, shallowReactive, watch } from 'vue'

/** What the user reads when nothing was done because no answer came. */
export const BAD_LINE = '网络异常，请稍后重试'

/** Titles of the work under way. The indicator stays while anybody's is left, so parallel requests don't hide each other's. */
const working = shallowReactive(new Map<symbol, string>())
const toast = ref('')
let toastTimer: ReturnType<typeof setTimeout> | undefined

/** What App.vue shows in the middle of the screen. A toast takes the indicator's place for as long as it lasts. */
export const notice = computed(() => {
  if (toast.value) return { type: 'text', message: toast.value } as const
  const title = [...working.values()].pop()
  return title === undefined ? undefined : ({ type: 'loading', message: title } as const)
})

/** Shows the loading indicator; the function it gives back takes it away again. */
export function loadIng(title = '加载中'): () => void {
  const owner = Symbol(title)
  working.set(owner, title)
  return () => void working.delete(owner)
}

/** Two seconds to read it, from when the user sees the app. */
function letRead() {
  clearTimeout(toastTimer)
  if (!document.hidden) toastTimer = setTimeout(() => (toast.value = ''), 2000)
}
document.addEventListener('visibilitychange', letRead)

/** A plain toast; nothing for an empty text. `then` runs as soon as the toast is there, not when it closes. */
export function msg(text?: string | null, then?: () => void): false {
  if (!text) return false
  toast.value = text
  letRead()
  then?.()
  return false
}

/** For a dialog that nobody has asked for: it would lie below what the user is just reading. */
export async function toastGone(): Promise<void> {
  while (toast.value) await new Promise((resolve) => watch(toast, resolve, { once: true }))
}
