import { onBeforeUnmount, onMounted, reactive } from 'vue'

/** Keeps the focused field visible on phones where the on-screen keyboard shrinks the window. */
export function followKeyboard() {
  window.addEventListener('resize', () => {
    const field = document.activeElement
    if (field?.matches('input, textarea, [contenteditable]')) field.scrollIntoView({ block: 'nearest' })
  })
}

/**
 * The part of the window that is visible on phones where the on-screen keyboard overlays the page: its height, and how
 * many pixels the keyboard covers.
 */
export function useVisibleWindow() {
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
