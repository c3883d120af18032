import { computed, watch } from 'vue'
import { closeLayer, layerCount } from './layers'
import { isRestarting } from './owner'
import { activePage, goBack, linkTo, pagesAboveTab, openPage, reLaunchTo, pageStack, type Page } from './pages'
import { tabs } from './pageTable'
import { SIGN_IN_ROUTE, suppressSignInPage } from './signIn'

/** State stored with each entry of the browser history. The entry of a link from outside the app has none. */
interface Entry extends Pick<Page, 'isFromLink'> {
  depth: number
  /**
   * Link to the page below. Stored where the app may be reloaded, so that back navigation still works there: while the
   * user signs in or binds a phone number, and before a restart (kit/owner).
   */
  linkBelow?: string
  isPageBelowFromLink?: boolean
}

const currentEntry = () => history.state as Entry | null
/**
 * Depth of the current history entry. `history.state` is not reliable: after an iframe has added entries of its own,
 * iPhones keep returning the state of the page that contained the iframe, even when that page is closed.
 */
let currentDepth = 0
/** Depth of the entry written last. After a step back that entry still exists, ahead of the current one. */
let lastWrittenDepth = -1

/** Browsers keep 50 history entries and drop the oldest ones. Pages above this depth share the last entry. */
const MAX_ENTRIES = 40
/** Number of open pages and overlays above the tab. */
const openCount = computed(() => pagesAboveTab.length + layerCount.value)
const entryCount = computed(() => Math.min(openCount.value, MAX_ENTRIES))

/**
 * Query parameters that contain text typed by the user. They are left out of links that another user may open: the
 * stored links to pages below, and the address before a restart.
 */
const TYPED_PARAMETERS = ['searchTitle', 'searchValue']
function linkWithoutTypedText({ route, query }: Page): string {
  return linkTo(route, Object.fromEntries(Object.entries(query).filter(([name]) => !TYPED_PARAMETERS.includes(name))))
}
const toFieldsOfPageBelow = (page?: Page): Pick<Entry, 'linkBelow' | 'isPageBelowFromLink'> => ({
  linkBelow: page && linkWithoutTypedText(page),
  isPageBelowFromLink: page?.isFromLink,
})

/**
 * Pages on which the user leaves the app to look up a verification code. The phone may unload the app meanwhile, so
 * their history entries also store the page below.
 */
const ROUTES_WITH_CODE = [SIGN_IN_ROUTE, 'topic/bind/index']
/**
 * Target of back navigation after a reload. Skips pages that only request a sign-in or a phone number, as the user has
 * provided it by then.
 */
const findPageBelow = (page: Page) =>
  pageStack.value
    .slice(0, pageStack.value.indexOf(page))
    .filter((it) => it && ![SIGN_IN_ROUTE, 'pages/authorize/authorize'].includes(it.route))
    .at(-1)
function writeEntry(method: 'pushState' | 'replaceState', entryDepth: number, page: Page) {
  const { route, query, isFromLink } = page
  const newEntry: Entry = {
    depth: entryDepth,
    isFromLink,
    ...(ROUTES_WITH_CODE.includes(route) && toFieldsOfPageBelow(findPageBelow(page))),
  }
  history[method](newEntry, '', linkTo(route, query))
  currentDepth = lastWrittenDepth = entryDepth
}
function reloadApp() {
  const page = activePage.value!
  history.replaceState(
    { ...currentEntry(), ...toFieldsOfPageBelow(findPageBelow(page)) },
    '',
    linkWithoutTypedText(page),
  )
  location.reload()
}

/**
 * Handles the browser's back button: closes the top overlay or, without one, the active page, which may ask for
 * confirmation first. Closes only one of them per press, however many entries the browser has moved: iPhones go back
 * two entries at once if the last one was created more than ten seconds after the last tap.
 */
function stepBack() {
  if (currentDepth < entryCount.value && !closeLayer()) goBack()
}

/**
 * Keeps the browser history in line with the page stack: one entry for each opened page and each overlay. Without this
 * the back button would leave the app, a reload would lose the current page, and pages could not be linked to.
 */
export function syncBrowserHistory() {
  let navigationTimer: ReturnType<typeof setTimeout> | undefined
  /** Number of history steps requested since the depth last matched. */
  let requestedSteps = 0

  function syncDepth() {
    if (navigationTimer) return
    const targetDepth = entryCount.value
    const steps = currentDepth - targetDepth
    // An iframe adds history entries of its own, and going back over them triggers no `popstate` event. So one step
    // back may not be enough: repeat until the depth matches or every entry has been tried. Also goes forward again if
    // an iPhone has gone back too far.
    if ((steps > 0 || (steps < 0 && lastWrittenDepth >= targetDepth)) && requestedSteps < history.length) {
      requestedSteps += Math.abs(steps)
      navigationTimer = setTimeout(onNavigated, 400)
      history.go(-steps)
      return
    }
    requestedSteps = 0
    for (let entryDepth = currentDepth; entryDepth < targetDepth; entryDepth++)
      writeEntry('pushState', entryDepth + 1, pagesAboveTab[entryDepth] ?? activePage.value!)
    writeEntry('replaceState', targetDepth, activePage.value!)
    if (isRestarting.value) reloadApp()
  }
  function onNavigated() {
    clearTimeout(navigationTimer)
    navigationTimer = undefined
    syncDepth()
  }
  function openLink() {
    const link = location.hash.slice(2)
    const savedEntry = currentEntry() // Set after a reload only.
    const isFromLink = savedEntry ? savedEntry.isFromLink : true
    // A URL typed while the app is open gets a new entry above the last one written.
    currentDepth = savedEntry?.depth ?? lastWrittenDepth + 1
    history.replaceState({ depth: currentDepth }, '')
    reLaunchTo(tabs[0].route)
    if (savedEntry?.linkBelow) {
      reLaunchTo(savedEntry.linkBelow.slice(2))
      activePage.value!.isFromLink = savedEntry.isPageBelowFromLink
      // Prevents the page below from opening the sign-in page once more.
      suppressSignInPage()
      openPage(link)
    } else reLaunchTo(link)
    activePage.value!.isFromLink = isFromLink
  }

  addEventListener('popstate', ({ state }: PopStateEvent) => {
    const savedEntry = state as Entry | null
    if (savedEntry) currentDepth = savedEntry.depth
    if (!savedEntry) openLink() // A URL typed or pasted while the app is open.
    else if (!navigationTimer) stepBack()
    onNavigated()
  })
  openLink()
  // `post` waits until the whole change is applied: an overlay often closes in the same step in which a page opens.
  watch([openCount, activePage, isRestarting], syncDepth, { immediate: true, flush: 'post' })
}
