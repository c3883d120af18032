/**
 * Overlays on top of pages: sheets, dialogs and full-screen pictures. Makes back navigation close the top overlay
 * first; otherwise it would close the page below the overlay.
 */
import { computed, shallowReactive, watch } from 'vue'
import { activePage, pageStack, usePage, type Page } from './pages'

interface Layer {
  page?: Page
  close: () => void
}
const layers = shallowReactive<Layer[]>([])
/** Counts the overlays of the current stack only: a sheet may have been left open on a tab in the background. */
export const layerCount = computed(() => layers.filter(({ page }) => pageStack.value.includes(page)).length)

/**
 * Registers an overlay of the active page. Returns the function that removes it, to be called when the overlay has
 * closed.
 */
export function addLayer(close: () => void, page = activePage.value): () => void {
  const layer = { page, close }
  layers.push(layer)
  return () => remove(layer)
}
function remove(layer: Layer) {
  const at = layers.indexOf(layer)
  if (at >= 0) layers.splice(at, 1)
}

/** Registers an overlay for as long as `isOpen` returns true. */
export function useLayer(isOpen: () => boolean, close: () => void) {
  const { page } = usePage()
  watch(isOpen, (is, _, onCleanup) => void (is && onCleanup(addLayer(close, page))), { immediate: true })
}

const topLayer = () => layers.filter((it) => it.page === activePage.value).at(-1)
export const hasLayer = () => topLayer() !== undefined
/** Closes the top overlay of the active page. Returns false if there is none. */
export function closeLayer(): boolean {
  const layer = topLayer()
  if (!layer) return false
  remove(layer)
  layer.close()
  return true
}
