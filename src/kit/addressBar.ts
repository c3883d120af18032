import { computed, watch } from 'vue'
import { closeLayer, layerCount } from './layers'
import { isRestarting } from './owner'
import { front, goBack, linkTo, openedPages, openPage, reLaunchTo, stack, type Page } from './pages'
import { tabs } from './pageTable'
import { SIGN_IN, stayHere } from './signIn'

/** State stored with each entry of the browser history. The entry of a link from outside the app has none. */
interface Entry extends Pick<Page, 'isLink'> {
  depth: number
  /**
   * Link to the page below. Stored where the app may be reloaded, so that back navigation still works there: while the
   * user signs in or binds a phone number, and before a restart (kit/owner).
   */
  below?: string
  isBelowLink?: boolean
}

const entry = () => history.state as Entry | null
/**
 * Depth of the current history entry. `history.state` is not reliable: after an iframe has added entries of its own,
 * iPhones keep returning the state of the page that contained the iframe, even when that page is closed.
 */
let reached = 0
/** Depth of the entry written last. After a step back that entry still exists, ahead of the current one. */
let written = -1

/** Browsers keep 50 history entries and drop the oldest ones. Pages above this depth share the last entry. */
const MAX = 40
const depth = computed(() => openedPages.length + layerCount.value)
const entries = computed(() => Math.min(depth.value, MAX))

/**
 * Query parameters that contain text typed by the user. They are left out of links that another user may open: the
 * stored links to pages below, and the address before a restart.
 */
const TYPED = ['searchTitle', 'searchValue']
function untyped({ route, query }: Page): string {
  return linkTo(route, Object.fromEntries(Object.entries(query).filter(([name]) => !TYPED.includes(name))))
}
const noteBelow = (page?: Page) => ({ below: page && untyped(page), isBelowLink: page?.isLink })

/**
 * Pages on which the user leaves the app to look up a verification code. The phone may unload the app meanwhile, so
 * their history entries also store the page below.
 */
const SIGNING_IN = [SIGN_IN, 'topic/bind/index']
/**
 * Target of back navigation after a reload. Skips pages that only request a sign-in or a phone number, as the user has
 * provided it by then.
 */
const belowOf = (page: Page) =>
  stack.value
    .slice(0, stack.value.indexOf(page))
    .filter((it) => it && ![SIGN_IN, 'pages/authorize/authorize'].includes(it.route))
    .at(-1)
function note(way: 'pushState' | 'replaceState', at: number, page: Page) {
  const { route, query, isLink } = page
  const made: Entry = { depth: at, isLink, ...(SIGNING_IN.includes(route) && noteBelow(belowOf(page))) }
  history[way](made, '', linkTo(route, query))
  reached = written = at
}
function startAnew() {
  const page = front.value!
  history.replaceState({ ...entry(), ...noteBelow(belowOf(page)) }, '', untyped(page))
  location.reload()
}

/**
 * Handles the browser's back button: closes the top overlay or, without one, the active page, which may ask for
 * confirmation first. Closes only one of them per press, however many entries the browser has moved: iPhones go back
 * two entries at once if the last one was created more than ten seconds after the last tap.
 */
function stepBack() {
  if (reached < entries.value && !closeLayer()) goBack()
}

/**
 * Keeps the browser history in line with the page stack: one entry for each opened page and each overlay. Without this
 * the back button would leave the app, a reload would lose the current page, and pages could not be linked to.
 */
export function followAddressBar() {
  let travelling: ReturnType<typeof setTimeout> | undefined
  /** Number of history steps requested since the depth last matched. */
  let tried = 0

  function follow() {
    if (travelling) return
    const length = entries.value
    const steps = reached - length
    // An iframe adds history entries of its own, and going back over them triggers no `popstate` event. So one step
    // back may not be enough: repeat until the depth matches or every entry has been tried. If iPhones have gone back
    // too far, this goes forward again.
    if ((steps > 0 || (steps < 0 && written >= length)) && tried < history.length) {
      tried += Math.abs(steps)
      travelling = setTimeout(arrived, 400)
      history.go(-steps)
      return
    }
    tried = 0
    for (let at = reached; at < length; at++) note('pushState', at + 1, openedPages[at] ?? front.value!)
    note('replaceState', length, front.value!)
    if (isRestarting.value) startAnew()
  }
  function arrived() {
    clearTimeout(travelling)
    travelling = undefined
    follow()
  }
  function openLink() {
    const link = location.hash.slice(2)
    const known = entry() // Set after a reload only.
    const isLink = known ? known.isLink : true
    // A URL typed while the app is open gets a new entry above the last one written.
    reached = known?.depth ?? written + 1
    history.replaceState({ depth: reached }, '')
    reLaunchTo(tabs[0].route)
    if (known?.below) {
      reLaunchTo(known.below.slice(2))
      front.value!.isLink = known.isBelowLink
      // Prevents the page below from opening the sign-in page once more.
      stayHere()
      openPage(link)
    } else reLaunchTo(link)
    front.value!.isLink = isLink
  }

  addEventListener('popstate', ({ state }: PopStateEvent) => {
    const known = state as Entry | null
    if (known) reached = known.depth
    if (!known) openLink() // A URL typed or pasted while the app is open.
    else if (!travelling) stepBack()
    arrived()
  })
  openLink()
  // `post` waits until the whole change is applied: an overlay often closes in the same step in which a page opens.
  watch([depth, front, isRestarting], follow, { immediate: true, flush: 'post' })
}
