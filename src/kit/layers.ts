/** What lies over a page: sheets, questions, pictures in full size. The back key takes it away before it closes the page. */
import { computed, shallowReactive, watch } from 'vue'
import { front, stack, usePage, type Page } from './pages'

interface Layer {
  page?: Page
  close: () => void
}
const layers = shallowReactive<Layer[]>([])
/** A sheet may be left open on a tab that isn't on show. */
export const layerCount = computed(() => layers.filter(({ page }) => stack.value.includes(page)).length)

/** Lays something over the page in front; the answer takes it off again, for when it has closed. */
export function addLayer(close: () => void, page = front.value): () => void {
  const layer = { page, close }
  layers.push(layer)
  return () => remove(layer)
}
function remove(layer: Layer) {
  const at = layers.indexOf(layer)
  if (at >= 0) layers.splice(at, 1)
}

/** The same for something that a component opens and closes. */
export function useLayer(isOpen: () => boolean, close: () => void) {
  const { page } = usePage()
  watch(isOpen, (is, _, onCleanup) => void (is && onCleanup(addLayer(close, page))), { immediate: true })
}

const topLayer = () => layers.filter((it) => it.page === front.value).at(-1)
/** Whether something lies over the page in front. */
export const hasLayer = () => topLayer() !== undefined
/** Closes what lies on top of the page in front; false when nothing does. */
export function closeLayer(): boolean {
  const layer = topLayer()
  if (!layer) return false
  remove(layer)
  layer.close()
  return true
}
