/** Lifecycle events of a page: it becomes active, is hidden, or is scrolled to its end. */
import { computed, onBeforeUnmount, onMounted, ref, watch } from 'vue'
import { activePage, mountedPages, usePage } from './pages'

const isAppVisible = ref(true)
document.addEventListener('visibilitychange', () => (isAppVisible.value = !document.hidden))

function useShown() {
  const { isActive } = usePage()
  return computed(() => isAppVisible.value && isActive.value)
}

/** Number of changes that have finished after their page was closed. */
const lateChanges = ref(0)

/**
 * Runs each time the page becomes active: when it opens, when the page above it closes and when the app returns from
 * the background. Also runs when a change sent from a page that is already closed has finished (see `sendAndRefresh`).
 */
export function onShow(run: () => void) {
  const shown = useShown()
  onMounted(() => watch([shown, lateChanges], ([is]) => is && run(), { immediate: true, flush: 'post' }))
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
    if (page && !mountedPages.value.includes(page)) lateChanges.value++
  }
}

/** Runs each time the page stops being active, and when it closes. */
export function onHide(run: () => void) {
  const shown = useShown()
  let wasShown = shown.value
  watch(shown, (is) => ((wasShown = is), is || run()), { flush: 'post' })
  // The watcher doesn't run any more when the page closes.
  onBeforeUnmount(() => wasShown && run())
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
