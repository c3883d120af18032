/**
 * Keeps the browser history in line with the page stack: one entry for each opened page and each layer (kit/layers).
 * Without this the back button would leave the app, a reload would lose the current page, and pages could not be linked
 * to.
 */
import { computed, watch } from 'vue'
import { closeLayer, layerCount } from './layers'
import { isRestarting } from './owner'
import {
  activePage,
  goBack,
  linkTo,
  pagesAboveTab,
  openPage,
  reLaunchTo,
  pageStack,
  withoutTypedText,
  type Page,
} from './pages'
import { tabs } from './pageTable'
import { BIND_ROUTE, SIGN_IN_ROUTE, suppressSignInPage } from './signIn'

/** State stored with each history entry. The entry of a link opened from outside the app has none. */
interface Entry extends Pick<Page, 'isFromLink'> {
  /** Number of pages and layers open above the tab, at most `MAX_DEPTH`. */
  depth: number
  /** Link to the page that will be below this one after a reload. Absent for tabs. */
  linkBelow?: string
  isPageBelowFromLink?: boolean
}

/** Removes the leading `#/` from a link, for the functions that open pages. */
const withoutHash = (link: string) => link.slice(2)
const currentEntry = () => history.state as Entry | null
/**
 * Depth of the current history entry. Not read from `history.state`, which is wrong on iPhones after a page with an
 * iframe has closed: it still returns the state of that page.
 */
let currentDepth = 0
/**
 * Depth of the entry written last. After back navigation, the entries up to this depth can still be reached forwards.
 */
let lastWrittenDepth = -1

/** Browsers drop the oldest entries when there are more than 50. Pages above this depth therefore share one entry. */
const MAX_DEPTH = 40
const stackDepth = computed(() => pagesAboveTab.length + layerCount.value)
/** Depth that the current history entry should have. */
const requiredDepth = computed(() => Math.min(stackDepth.value, MAX_DEPTH))

/** For links that are still stored when the next user signs in. */
const linkWithoutTypedText = ({ route, query }: Page) => linkTo(route, withoutTypedText(query))
const fieldsOfPageBelow = (page?: Page): Pick<Entry, 'linkBelow' | 'isPageBelowFromLink'> => ({
  linkBelow: page && linkWithoutTypedText(page),
  isPageBelowFromLink: page?.isFromLink,
})

/**
 * Pages that require a verification code. While the user looks it up in another app, the phone may unload this one.
 * After a reload, these pages therefore lead back to the page below, and all others to the tab.
 */
const ROUTES_REQUIRING_CODE = [SIGN_IN_ROUTE, BIND_ROUTE]
/** Returns the page below, skipping pages that request a sign-in or phone number: the user doesn't return to these. */
const findPageBelow = (page: Page) =>
  pageStack.value
    .slice(0, pageStack.value.indexOf(page))
    .filter((it) => it && ![SIGN_IN_ROUTE, 'pages/authorize/authorize'].includes(it.route))
    .at(-1)
function writeEntry(method: 'pushState' | 'replaceState', entryDepth: number, page: Page) {
  const { route, query, isFromLink } = page
  const pageBelow = ROUTES_REQUIRING_CODE.includes(route) ? findPageBelow(page) : pageStack.value[0]
  const newEntry: Entry = { depth: entryDepth, isFromLink, ...(page !== pageBelow && fieldsOfPageBelow(pageBelow)) }
  history[method](newEntry, '', linkTo(route, query))
  currentDepth = lastWrittenDepth = entryDepth
}
function reloadApp() {
  const page = activePage.value!
  history.replaceState({ ...currentEntry(), ...fieldsOfPageBelow(findPageBelow(page)) }, '', linkWithoutTypedText(page))
  location.reload()
}

/**
 * Handles the browser's back button: closes the top layer or, without one, the active page. Never closes more than one,
 * although iPhones go back two entries if the last one was created more than ten seconds after the last tap.
 */
function closeOneAfterBackPress() {
  if (currentDepth < requiredDepth.value && !closeLayer()) goBack()
}

/** Opens the page of the current URL, then starts to synchronise the history and the page stack. */
export function syncBrowserHistory() {
  /** Set while the browser navigates to another history entry because the app has requested it. */
  let navigationTimeout: ReturnType<typeof setTimeout> | undefined
  /** Number of steps requested since the history last had the required depth. Limits the attempts. */
  let requestedSteps = 0

  function syncDepth() {
    if (navigationTimeout) return
    const targetDepth = requiredDepth.value
    const mustGoBack = targetDepth < currentDepth
    // Necessary if an iPhone has gone back too far.
    const canGoForward = targetDepth > currentDepth && targetDepth <= lastWrittenDepth
    // Entries that an iframe has added aren't counted in `currentDepth`, so several attempts may be necessary. Going back
    // over them triggers no `popstate` event either, hence the timeout.
    if ((mustGoBack || canGoForward) && requestedSteps < history.length) {
      requestedSteps += Math.abs(targetDepth - currentDepth)
      navigationTimeout = setTimeout(onNavigated, 400)
      history.go(targetDepth - currentDepth)
      return
    }
    requestedSteps = 0
    // The entries of layers have the URL of the active page.
    for (let entryDepth = currentDepth; entryDepth < targetDepth; entryDepth++)
      writeEntry('pushState', entryDepth + 1, pagesAboveTab[entryDepth] ?? activePage.value!)
    writeEntry('replaceState', targetDepth, activePage.value!)
    if (isRestarting.value) reloadApp()
  }
  function onNavigated() {
    clearTimeout(navigationTimeout)
    navigationTimeout = undefined
    syncDepth()
  }
  function openCurrentUrl() {
    const path = withoutHash(location.hash)
    const savedEntry = currentEntry() // Set after a reload only.
    const isFromLink = savedEntry ? savedEntry.isFromLink : true
    // The browser has added an entry for a URL typed while the app is open.
    currentDepth = savedEntry?.depth ?? lastWrittenDepth + 1
    history.replaceState({ depth: currentDepth }, '')
    reLaunchTo(tabs[0].route)
    if (savedEntry?.linkBelow) {
      reLaunchTo(withoutHash(savedEntry.linkBelow))
      activePage.value!.isFromLink = savedEntry.isPageBelowFromLink
      // The page below would otherwise open the sign-in page on top of the page that the user was on.
      suppressSignInPage()
      openPage(path)
    } else reLaunchTo(path)
    activePage.value!.isFromLink = isFromLink
  }

  addEventListener('popstate', ({ state }: PopStateEvent) => {
    const savedEntry = state as Entry | null
    if (savedEntry) currentDepth = savedEntry.depth
    if (!savedEntry) openCurrentUrl() // A URL typed or pasted while the app is open.
    else if (!navigationTimeout) closeOneAfterBackPress()
    onNavigated()
  })
  openCurrentUrl()
  // `post` waits until the whole change is applied: a layer often closes in the same step in which a page opens.
  watch([stackDepth, activePage, isRestarting], syncDepth, { immediate: true, flush: 'post' })
}
