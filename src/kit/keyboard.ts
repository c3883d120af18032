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
  const visibleArea = reactive({ height: 0, covered: 0 })
  const { visualViewport: viewport } = window
  function updateArea() {
    if (!viewport) return
    visibleArea.height = viewport.height
    visibleArea.covered = Math.max(
      0,
      Math.round(document.documentElement.clientHeight - viewport.offsetTop - viewport.height * viewport.scale),
    )
  }
  onMounted(() => ['resize', 'scroll'].forEach((type) => viewport?.addEventListener(type, updateArea)))
  onBeforeUnmount(() => ['resize', 'scroll'].forEach((type) => viewport?.removeEventListener(type, updateArea)))
  return visibleArea
}
