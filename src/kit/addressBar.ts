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
import { BIND_ROUTE, SIGN_IN_ROUTE, signedInUserId, suppressSignInPage } from './signIn'

/** State stored with each history entry. The entry of a link opened from outside the app has none. */
interface Entry {
  /** Number of pages and layers open above the tab, at most `MAX_DEPTH`. */
  depth: number
  /**
   * The pages that a reload restores: first the tab, last the page of this entry. Only that page if a link from outside
   * the app has just opened it.
   */
  pages: (Pick<Page, 'isFromLink'> & { link: string })[]
}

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

/**
 * Pages that require a verification code. While the user looks it up in another app, the phone may unload this one.
 * After a reload, these pages therefore lead back to the page below, and all others to the tab.
 */
const ROUTES_REQUIRING_CODE = [SIGN_IN_ROUTE, BIND_ROUTE]
/** Returns the page below, skipping pages that request a sign-in or phone number: the user doesn't return to these. */
const findPageBelow = (page: Page) =>
  pageStack.value
    .slice(0, pageStack.value.indexOf(page))
    .filter((it) => it && ![...ROUTES_REQUIRING_CODE, 'pages/authorize/authorize'].includes(it.route))
    .at(-1)
function findPagesToRestore(page: Page): Entry['pages'] {
  // A restart isn't the user's choice, so the page below stays as well.
  const keepsPageBelow = isRestarting.value || ROUTES_REQUIRING_CODE.includes(page.route)
  const pageBelow = keepsPageBelow ? findPageBelow(page) : undefined
  // In a set, as the same page can be several of these.
  const pages = new Set([pageStack.value[0]!, pageBelow ?? page, page])
  return [...pages].map((it) => {
    // The next user must not see what this one has typed.
    const query = it === page && !isRestarting.value ? it.query : withoutTypedText(it.query)
    return { link: linkTo(it.route, query), isFromLink: it.isFromLink }
  })
}
function writeEntry(method: 'pushState' | 'replaceState', depth: number, page: Page) {
  const pages = findPagesToRestore(page)
  history[method]({ depth, pages } satisfies Entry, '', pages.at(-1)!.link)
  currentDepth = lastWrittenDepth = depth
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
    if (isRestarting.value) location.reload()
  }
  function onNavigated() {
    clearTimeout(navigationTimeout)
    navigationTimeout = undefined
    syncDepth()
  }
  function openCurrentUrl() {
    const savedEntry = history.state as Partial<Entry> | null
    // Without a state, the browser has added an entry for a URL typed while the app is open.
    currentDepth = savedEntry?.depth ?? lastWrittenDepth + 1
    let pages: Entry['pages'] = [{ link: location.hash, isFromLink: true }]
    // If a link from outside the app replaces only the hash of the URL, Safari keeps the state of the previous page.
    if (savedEntry?.pages?.at(-1)?.link === location.hash) pages = savedEntry.pages
    history.replaceState({ depth: currentDepth, pages } satisfies Entry, '')
    reLaunchTo(tabs[0].route)
    pages.forEach(({ link, isFromLink }, index) => {
      const path = link.slice('#/'.length)
      // A user who doesn't sign in goes back to the page below, which must not open the sign-in page again.
      if (index > 0 && !signedInUserId()) suppressSignInPage()
      if (index > 0) openPage(path)
      else reLaunchTo(path)
      // The pages below are mounted later, so that they load current data.
      Object.assign(activePage.value!, { isFromLink, mountsOnReturn: true })
    })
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
