import { onBeforeUnmount, onMounted, reactive } from 'vue'

/** Scrolls to the focused field when the on-screen keyboard shrinks the window. */
export function keepFocusedFieldVisible() {
  window.addEventListener('resize', () => {
    const field = document.activeElement
    if (field?.matches('input, textarea, [contenteditable]')) field.scrollIntoView({ block: 'nearest' })
  })
}

/**
 * For phones where the on-screen keyboard covers part of the window instead of shrinking it: returns the heights of the
 * visible and of the covered part in pixels. Both are 0 until the visual viewport first changes.
 */
export function useVisibleWindow() {
  const visibleWindow = reactive({ height: 0, coveredHeight: 0 })
  const { visualViewport: viewport } = window
  function updateHeights() {
    if (!viewport) return
    visibleWindow.height = viewport.height
    visibleWindow.coveredHeight = Math.max(
      0,
      Math.round(document.documentElement.clientHeight - viewport.offsetTop - viewport.height * viewport.scale),
    )
  }
  onMounted(() => ['resize', 'scroll'].forEach((type) => viewport?.addEventListener(type, updateHeights)))
  onBeforeUnmount(() => ['resize', 'scroll'].forEach((type) => viewport?.removeEventListener(type, updateHeights)))
  return visibleWindow
}
