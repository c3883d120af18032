/**
 * Layers: everything that back navigation closes before it closes the page, such as sheets, dialogs, full-screen
 * pictures and the steps of a form.
 */
import { computed, shallowReactive, watch } from 'vue'
import { activePage, pageStack, usePage, type Page } from './pages'

interface Layer {
  page?: Page
  close: () => void
}
const layers = shallowReactive<Layer[]>([])
/** Number of layers on the current tab and the pages above it. Those of other tabs stay open, but don't count. */
export const layerCount = computed(() => layers.filter(({ page }) => pageStack.value.includes(page)).length)

/** Registers a layer. Returns a function that removes it, to be called when the layer has closed by itself. */
export function addLayer(close: () => void, page = activePage.value): () => void {
  const layer = { page, close }
  layers.push(layer)
  return () => remove(layer)
}
function remove(layer: Layer) {
  const index = layers.indexOf(layer)
  if (index >= 0) layers.splice(index, 1)
}

/** Registers a layer on the calling component's page for as long as `isOpen` returns true. */
export function useLayer(isOpen: () => boolean, close: () => void) {
  const { page } = usePage()
  function updateLayer(isOpenNow: boolean, _: unknown, onCleanup: (removeLayer: () => void) => void) {
    if (isOpenNow) onCleanup(addLayer(close, page))
  }
  watch(isOpen, updateLayer, { immediate: true })
}

const topLayer = () => layers.filter((it) => it.page === activePage.value).at(-1)
export const hasLayer = () => topLayer() !== undefined
/** Closes the top layer of the active page. Returns false if there is none. */
export function closeLayer(): boolean {
  const layer = topLayer()
  if (!layer) return false
  remove(layer)
  layer.close()
  return true
}
