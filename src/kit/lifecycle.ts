/** Lifecycle hooks of a page. Each takes a callback. */
import { computed, onBeforeUnmount, onMounted, ref, watch } from 'vue'
import { activePage, mountedPages, usePage } from './pages'

const isAppVisible = ref(true)
document.addEventListener('visibilitychange', () => (isAppVisible.value = !document.hidden))

function useIsVisible() {
  const { isActive } = usePage()
  return computed(() => isAppVisible.value && isActive.value)
}

/** Number of requests sent by `sendAndRefresh` that have finished after their page was closed. */
const lateRequestCount = ref(0)

/**
 * Runs each time the page becomes active: when it opens, when the page above it closes and when the app returns from
 * the background. If a page that was closed before has sent a change with `sendAndRefresh`, also runs when that request
 * has finished.
 */
export function onShow(run: () => void) {
  const isVisible = useIsVisible()
  onMounted(() =>
    watch([isVisible, lateRequestCount], ([isNowVisible]) => isNowVisible && run(), { immediate: true, flush: 'post' }),
  )
}

/**
 * Sends a change. If its page closes before the response arrives, the page below has already loaded stale data: its
 * `onShow` then runs once more.
 */
export async function sendAndRefresh<Result>(send: () => Promise<Result>): Promise<Result> {
  const page = activePage.value
  try {
    return await send()
  } finally {
    if (page && !mountedPages.value.includes(page)) lateRequestCount.value++
  }
}

/**
 * Runs each time the page stops being active: when another page covers it, the app goes to the background or it closes.
 */
export function onHide(run: () => void) {
  const isVisible = useIsVisible()
  let wasVisible = isVisible.value
  watch(isVisible, (is) => ((wasVisible = is), is || run()), { flush: 'post' })
  // The watcher above doesn't run when the page closes.
  onBeforeUnmount(() => wasVisible && run())
}

/** Distance from the end of the page, in pixels, at which `onReachBottom` fires. */
export const BOTTOM_DISTANCE_PX = 300

/** Runs whenever the user scrolls near the end of the page. */
export function onReachBottom(run: () => void) {
  const { page, isActive } = usePage()
  function checkScrollPosition() {
    const { scrollHeight = 0, scrollTop = 0, clientHeight = 0 } = page.scrollContainer ?? {}
    if (isActive.value && scrollHeight - scrollTop - clientHeight <= BOTTOM_DISTANCE_PX) run()
  }
  onMounted(() => page.scrollContainer?.addEventListener('scroll', checkScrollPosition, { passive: true }))
  onBeforeUnmount(() => page.scrollContainer?.removeEventListener('scroll', checkScrollPosition))
}
