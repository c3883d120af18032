import { computed, watch } from 'vue'
import { closeLayer, layerCount } from './layers'
import { front, goBack, linkTo, openedPages, reLaunchTo, type Page } from './pages'
import { tabs } from './pageTable'

/** What the app notes with each entry of the browser's history. A link from outside has none. */
interface Entry extends Pick<Page, 'isLink'> {
  depth: number
}

const entry = () => history.state as Entry | null
const entryDepth = () => entry()?.depth ?? 0
const depth = computed(() => openedPages.length + layerCount.value)

function note(way: 'pushState' | 'replaceState', at: number, { route, query, isLink }: Page) {
  const made: Entry = { depth: at, isLink }
  history[way](made, '', linkTo(route, query))
}

/** What the browser's own back key asks for: away with what came last, be it a sheet or a page. A page may ask first. */
function cutTo(length: number) {
  for (let steps = depth.value - length; steps > 0 && depth.value > length; steps--) if (!closeLayer()) goBack()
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
    for (let at = entryDepth(); at < length; at++) note('pushState', at + 1, openedPages[at] ?? front.value!)
    note('replaceState', length, front.value!)
    if (front.value!.isOver) location.reload()
  }
  function arrived() {
    clearTimeout(travelling)
    travelling = undefined
    follow()
  }
  function openLink() {
    const link = location.hash.slice(2)
    const known = entry() // after a reload
    const isLink = known ? known.isLink : true
    history.replaceState({ depth: 0 }, '')
    reLaunchTo(tabs[0].route)
    reLaunchTo(link)
    front.value!.isLink = isLink
  }

  addEventListener('popstate', ({ state }: PopStateEvent) => {
    const reached = state as Entry | null
    if (!reached) openLink() // typed or pasted while the app is open
    else if (!travelling) cutTo(reached.depth)
    arrived()
  })
  openLink()
  // Once a step is complete: a sheet often closes as a page opens.
  watch([depth, front, () => front.value?.isOver], follow, { immediate: true, flush: 'post' })
}
