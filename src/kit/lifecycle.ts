import { computed, onBeforeUnmount, onMounted, ref, watch } from 'vue'
import { activePage, mountedPages, usePage } from './pages'

const isAppVisible = ref(true)
document.addEventListener('visibilitychange', () => (isAppVisible.value = !document.hidden))

/** Whether the calling component's page is active and the app is in the foreground. */
function useIsVisible() {
  const { isActive } = usePage()
  return computed(() => isAppVisible.value && isActive.value)
}

/** Number of changes whose response has arrived after the page that sent them was closed (`sendAndRefresh`). */
const lateResponseCount = ref(0)

/**
 * Runs each time the page becomes active: when it opens, and when the user returns to it from another page or from
 * another app. Also runs on the active page when `sendAndRefresh` has finished late.
 */
export function onShow(run: () => void) {
  const isVisible = useIsVisible()
  const runIfVisible = () => void (isVisible.value && run())
  onMounted(() => watch([isVisible, lateResponseCount], runIfVisible, { immediate: true, flush: 'post' }))
}

/**
 * Sends a change. If the page closes before the response arrives, the page below may have loaded data without the
 * change. Its `onShow` then runs again, to reload them.
 */
export async function sendAndRefresh<Result>(send: () => Promise<Result>): Promise<Result> {
  const page = activePage.value
  try {
    return await send()
  } finally {
    if (page && !mountedPages.value.includes(page)) lateResponseCount.value++
  }
}

/** Runs each time the page closes, another page becomes active or the app goes to the background. */
export function onHide(run: () => void) {
  const isVisible = useIsVisible()
  let wasVisible = isVisible.value
  function runIfHidden(isNowVisible: boolean) {
    wasVisible = isNowVisible
    if (!isNowVisible) run()
  }
  watch(isVisible, runIfHidden, { flush: 'post' })
  // The watcher doesn't run when the page closes.
  onBeforeUnmount(() => wasVisible && run())
}

/** Distance from the end of the page at which `onReachBottom` runs. */
export const BOTTOM_DISTANCE_PX = 300

/** Runs on each scroll event near the end of the page. */
export function onReachBottom(run: () => void) {
  const { page, isActive } = usePage()
  function checkScrollPosition() {
    const { scrollHeight = 0, scrollTop = 0, clientHeight = 0 } = page.scrollContainer ?? {}
    if (isActive.value && scrollHeight - scrollTop - clientHeight <= BOTTOM_DISTANCE_PX) run()
  }
  onMounted(() => page.scrollContainer?.addEventListener('scroll', checkScrollPosition, { passive: true }))
  onBeforeUnmount(() => page.scrollContainer?.removeEventListener('scroll', checkScrollPosition))
}
