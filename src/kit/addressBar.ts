import { computed, watch } from 'vue'
import { closeLayer, layerCount } from './layers'
import { front, goBack, linkTo, openedPages, reLaunchTo, type Page } from './pages'
import { tabs } from './pageTable'

const address = ({ route, query }: Page) => linkTo(route, query)
const entryDepth = () => (history.state as { depth?: number } | null)?.depth ?? 0
const depth = computed(() => openedPages.length + layerCount.value)

/** What the browser's own back key asks for: away with what came last, be it a sheet or a page. */
function cutTo(length: number) {
  while (depth.value > length) if (!closeLayer()) goBack()
}

/**
 * The address bar follows the stack, one history entry for each opened page and for each sheet over one, so that the back
 * key, a reload and a link to any page work as everywhere in a browser.
 */
export function followAddressBar() {
  let travelling: ReturnType<typeof setTimeout> | undefined

  function follow() {
    if (travelling) return
    const length = depth.value
    if (entryDepth() > length) {
      // Pages inside a web view leave entries of their own, for which no popstate comes: go on until the depth is right.
      travelling = setTimeout(arrived, 400)
      history.go(length - entryDepth())
      return
    }
    for (let at = entryDepth(); at < length; at++)
      history.pushState({ depth: at + 1 }, '', address(openedPages[at] ?? front.value!))
    history.replaceState({ depth: length }, '', address(front.value!))
  }
  function arrived() {
    clearTimeout(travelling)
    travelling = undefined
    follow()
  }
  function openLink() {
    const link = location.hash.slice(2)
    history.replaceState({ depth: 0 }, '')
    reLaunchTo(tabs[0].route)
    reLaunchTo(link)
  }

  addEventListener('popstate', ({ state }: PopStateEvent) => {
    const entry = state as { depth: number } | null
    if (!entry) openLink() // typed or pasted while the app is open
    else if (!travelling) cutTo(entry.depth)
    arrived()
  })
  openLink()
  // Once a step is complete: a sheet often closes as a page opens.
  watch([depth, front], follow, { immediate: true, flush: 'post' })
}
