import { onBeforeUnmount, onMounted, reactive } from 'vue'

/** Keeps the focused field visible on phones where the on-screen keyboard shrinks the window. */
export function keepFocusedFieldVisible() {
  window.addEventListener('resize', () => {
    const field = document.activeElement
    if (field?.matches('input, textarea, [contenteditable]')) field.scrollIntoView({ block: 'nearest' })
  })
}

/**
 * Returns the height in pixels of the visible part of the window, and of the part that the on-screen keyboard covers.
 * For phones where the keyboard overlays the page instead of shrinking the window. Both are 0 until the keyboard opens.
 */
export function useVisibleWindow() {
  const visibleArea = reactive({ height: 0, coveredHeight: 0 })
  const { visualViewport: viewport } = window
  function updateArea() {
    if (!viewport) return
    visibleArea.height = viewport.height
    visibleArea.coveredHeight = Math.max(
      0,
      Math.round(document.documentElement.clientHeight - viewport.offsetTop - viewport.height * viewport.scale),
    )
  }
  onMounted(() => ['resize', 'scroll'].forEach((type) => viewport?.addEventListener(type, updateArea)))
  onBeforeUnmount(() => ['resize', 'scroll'].forEach((type) => viewport?.removeEventListener(type, updateArea)))
  return visibleArea
}
