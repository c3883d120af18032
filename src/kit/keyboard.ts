import { onBeforeUnmount, onMounted, reactive } from 'vue'

/** On many phones the keyboard makes the window smaller: the field in which the user writes then comes back into view. */
export function followKeyboard() {
  window.addEventListener('resize', () => {
    const field = document.activeElement
    if (field?.matches('input, textarea, [contenteditable]')) field.scrollIntoView({ block: 'nearest' })
  })
}

/** What the user sees of the window: on other phones the keyboard lies over its lower part, and covers so many pixels. */
export function useSeenWindow() {
  const seen = reactive({ height: 0, covered: 0 })
  const { visualViewport: part } = window
  function look() {
    if (!part) return
    seen.height = part.height
    seen.covered = Math.max(
      0,
      Math.round(document.documentElement.clientHeight - part.offsetTop - part.height * part.scale),
    )
  }
  onMounted(() => ['resize', 'scroll'].forEach((type) => part?.addEventListener(type, look)))
  onBeforeUnmount(() => ['resize', 'scroll'].forEach((type) => part?.removeEventListener(type, look)))
  return seen
}
