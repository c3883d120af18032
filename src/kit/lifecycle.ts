/** What happens to a page: it comes to the front, leaves it, is scrolled to its end. */
import { computed, onBeforeUnmount, onMounted, ref, watch } from 'vue'
import { front, pages, usePage } from './pages'

const awake = ref(true)
document.addEventListener('visibilitychange', () => (awake.value = !document.hidden))

function useShown() {
  const { isFront } = usePage()
  return computed(() => awake.value && isFront.value)
}

/** How many changes have ended after their page was closed. */
const late = ref(0)

/**
 * Runs each time the page comes to the front: when it opens, when the page above it closes, when the app wakes. Also when a
 * change that was sent from there ends only then.
 */
export function onShow(run: () => void) {
  const shown = useShown()
  onMounted(() => watch([shown, late], ([is]) => is && run(), { immediate: true, flush: 'post' }))
}

/**
 * Sends a change. If its page is closed before it has ended, the page below still shows how things were: its `onShow` then runs
 * once more at the end.
 */
export async function thenShow<Result>(send: () => Promise<Result>): Promise<Result> {
  const page = front.value
  try {
    return await send()
  } finally {
    if (page && !pages.value.includes(page)) late.value++
  }
}

/** Runs each time the page leaves the front, and when it closes. */
export function onHide(run: () => void) {
  const shown = useShown()
  let was = shown.value
  watch(shown, (is) => ((was = is), is || run()), { flush: 'post' })
  // A page that closes isn't in front any more by now, and its watcher doesn't run again.
  onBeforeUnmount(() => was && run())
}

/** How many pixels above it the end of a page begins. */
export const END = 300

/** Runs each time the user scrolls near the page's end. */
export function onReachBottom(run: () => void) {
  const { page, isFront } = usePage()
  function look() {
    const { scrollHeight = 0, scrollTop = 0, clientHeight = 0 } = page.box ?? {}
    if (isFront.value && scrollHeight - scrollTop - clientHeight <= END) run()
  }
  onMounted(() => page.box?.addEventListener('scroll', look, { passive: true }))
  onBeforeUnmount(() => page.box?.removeEventListener('scroll', look))
}
