import { computed, watch } from 'vue'
import { closeLayer, layerCount } from './layers'
import { isAppOver } from './owner'
import { front, goBack, linkTo, openedPages, openPage, reLaunchTo, stack, type Page } from './pages'
import { tabs } from './pageTable'
import { SIGN_IN, stayHere } from './signIn'

/** What the app notes with each entry of the browser's history. A link from outside has none. */
interface Entry extends Pick<Page, 'isLink'> {
  depth: number
  /** The page below, where the app may start anew on the one in front and lead back: from signing in, or binding a number. */
  below?: string
  isBelowLink?: boolean
}

const entry = () => history.state as Entry | null
/**
 * The depth of the entry on which the browser is. Where a web page inside the app has left entries of its own, iPhones go on
 * giving the `history.state` of the page that has closed.
 */
let reached = 0

/** The browser keeps fifty entries and forgets the first of them: pages further up share the last of these. */
const MOST = 40
const depth = computed(() => openedPages.length + layerCount.value)
const entries = computed(() => Math.min(depth.value, MOST))

/** The parameters that hold what the user has typed. Whoever uses the phone next must not find it. */
const TYPED = ['searchTitle', 'searchValue']
function untyped({ route, query }: Page): string {
  return linkTo(route, Object.fromEntries(Object.entries(query).filter(([name]) => !TYPED.includes(name))))
}
const noteBelow = (page?: Page) => ({ below: page && untyped(page), isBelowLink: page?.isLink })

/** On these people look for a code in their messages, and phones may drop the app meanwhile. */
const SIGNING_IN = [SIGN_IN, 'topic/bind/index']
/** Where the way back leads. Pages that only ask for a sign-in or a number are left out: who comes back has it. */
const belowOf = (page: Page) =>
  stack.value
    .slice(0, stack.value.indexOf(page))
    .filter((it) => it && ![SIGN_IN, 'pages/authorize/authorize'].includes(it.route))
    .at(-1)
/** The depth of the entry on which the user is, as noted last. */
let noted = -1
function note(way: 'pushState' | 'replaceState', at: number, page: Page) {
  const { route, query, isLink } = page
  const made: Entry = { depth: at, isLink, ...(SIGNING_IN.includes(route) && noteBelow(belowOf(page))) }
  history[way](made, '', linkTo(route, query))
  reached = noted = at
}
function startAnew() {
  const page = front.value!
  history.replaceState({ ...entry(), ...noteBelow(belowOf(page)) }, '', untyped(page))
  location.reload()
}

/**
 * What the browser's own back key asks for: away with what came last, be it a sheet or a page. A page may ask first. One press
 * takes one thing: iPhones go two entries back from one that was made more than ten seconds after the last tap.
 */
function stepBack() {
  if (reached < entries.value && !closeLayer()) goBack()
}

/**
 * The address bar follows the stack, one history entry for each opened page and for each sheet over one, so that the back
 * key, a reload and a link to any page work as everywhere in a browser.
 */
export function followAddressBar() {
  let travelling: ReturnType<typeof setTimeout> | undefined
  /** How many steps back have been asked for since the depth was right. */
  let tried = 0

  function follow() {
    if (travelling) return
    const length = entries.value
    const steps = reached - length
    // Pages inside a web view leave entries of their own, for which no popstate comes: go on until the depth is right, or
    // nothing can be left to go back to.
    // Who has come too far back finds the entry ahead.
    if ((steps > 0 || (steps < 0 && noted >= length)) && tried < history.length) {
      tried += Math.abs(steps)
      travelling = setTimeout(arrived, 400)
      history.go(-steps)
      return
    }
    tried = 0
    for (let at = reached; at < length; at++) note('pushState', at + 1, openedPages[at] ?? front.value!)
    note('replaceState', length, front.value!)
    if (isAppOver.value) startAnew()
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
    // What is typed while the app is open lies on the entry of the page before.
    reached = known?.depth ?? noted + 1
    history.replaceState({ depth: reached }, '')
    reLaunchTo(tabs[0].route)
    if (known?.below) {
      reLaunchTo(known.below.slice(2))
      front.value!.isLink = known.isBelowLink
      // It has led to the page above already.
      stayHere()
      openPage(link)
    } else reLaunchTo(link)
    front.value!.isLink = isLink
  }

  addEventListener('popstate', ({ state }: PopStateEvent) => {
    const known = state as Entry | null
    if (known) reached = known.depth
    if (!known) openLink() // typed or pasted while the app is open
    else if (!travelling) stepBack()
    arrived()
  })
  openLink()
  // Once a step is complete: a sheet often closes as a page opens.
  watch([depth, front, isAppOver], follow, { immediate: true, flush: 'post' })
}
