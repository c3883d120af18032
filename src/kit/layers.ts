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
/**
 * Number of overlays on the current tab and the pages above it. Other tabs may also have been left with an open sheet.
 */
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
  const index = layers.indexOf(layer)
  if (index >= 0) layers.splice(index, 1)
}

/** Registers an overlay of the calling component's page for as long as `isOpen` returns true. */
export function useLayer(isOpen: () => boolean, close: () => void) {
  const { page } = usePage()
  watch(isOpen, (isLayerOpen, _, onCleanup) => void (isLayerOpen && onCleanup(addLayer(close, page))), {
    immediate: true,
  })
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
