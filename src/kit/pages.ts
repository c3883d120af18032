/**
 * The page stack: five tabs, and the pages opened on top of them. Covered pages stay mounted, up to
 * `MAX_MOUNTED_PAGES`, so that the user finds them unchanged when going back.
 */
import { computed, inject, markRaw, shallowReactive, shallowRef, watch, type Component, type InjectionKey } from 'vue'
import type { ShareChannel } from '@/types/payment'
import { msg } from './toasts'
import { navigationBarOf, isTab, tabs } from './pageTable'
import { plugins } from './phone/plugins'

export type Query = Record<string, string | number | boolean | null | undefined>

/**
 * Data from the tapped row that the opened page shows until its own request has finished. Missing after a reload and
 * when a link opens the page, as it isn't part of the URL.
 */
interface Preview {
  title?: string
  /** Names in other languages. */
  otherNames?: string[]
  /** URL of the picture in the row, which the browser has cached. */
  picture?: string
  price?: number | string
  /** The row itself, for pages that need no other data to start with. */
  row?: unknown
}

/** Target of a row, button or card. Its fields are props of `<PageLink>`. */
export interface Link {
  to: string
  query?: Query
  preview?: Preview
  /** Requires a signed-in user; others are sent to the sign-in page. */
  requiresSignIn?: boolean
}

/** Message with a link to a page, which the user sends to a chat or the timeline. */
interface ShareCard {
  title: string
  /** Route that the shared link opens. Defaults to the page itself. */
  route?: string
  query: Query
  picture?: string
}
export type CreateShareCard = (channel: ShareChannel) => ShareCard

export interface Page {
  readonly key: number
  readonly route: string
  /** Parameters that the page was opened with, all as text. */
  readonly query: Record<string, string>
  /** Whether an external link has opened the page. Anybody may have written its parameters then. */
  isFromLink?: boolean
  readonly preview?: Preview
  /** Text of the navigation bar. */
  title: string
  /** Whether the page may contain data of an account, because a user was signed in while it was active. */
  mayHaveUserData?: boolean
  /** The page is mounted only when the user gets back to it. */
  mountsOnReturn?: boolean
  /** Whether the page contains a form with a submit button. Set by `useSubmit`. */
  isForm?: boolean
  scrollContainer?: HTMLElement
  /** What the page exposes with `defineExpose`, for the pages above it. Undefined until the page is mounted. */
  exposed?: Record<string, unknown>
  createShareCard?: CreateShareCard
}

let pageFiles: typeof import('./pageFiles') | undefined
export const loadPageFiles = async () => void (pageFiles ??= await import('./pageFiles'))
const findLoader = (route: string) => plugins[route]?.load ?? pageFiles?.findPageLoader(route)
const components = new Map<string, Component>()

/** Returns the component of a route, loaded on first use. Undefined if the page isn't implemented yet. */
export async function loadPageComponent(route: string): Promise<Component | undefined> {
  const loadedComponent = components.get(route)
  if (loadedComponent) return loadedComponent
  await loadPageFiles()
  const load = findLoader(route)
  if (!load) return undefined
  // The shared styles are requested first, so that those of the page can override them.
  const [, pageModule] = await Promise.all([import('../styles/pageParts.css'), load()])
  return registerPage(route, pageModule.default)
}
/** Stores the component of a route. Called directly for the home page, which is part of the main bundle. */
export function registerPage(route: string, page: Component): Component {
  // Query parameters that aren't props must not become HTML attributes: a link could inject `innerHTML` or `onclick`.
  const component = markRaw({ ...page, inheritAttrs: false })
  components.set(route, component)
  return component
}
export const findLoadedComponent = (route: string) => components.get(route)
/** Whether a route has a component. Also true for every route until the list of page files has loaded. */
export const isImplemented = (route: string) => !pageFiles || components.has(route) || findLoader(route) !== undefined

/** Loads the code of pages that the user may open next. Waits, so that the current page can load its data first. */
export function preloadPages(...routes: string[]) {
  setTimeout(() => routes.forEach((route) => void loadPageComponent(route).catch(() => {})), 2000)
}

const tabPages = shallowReactive<Page[]>([])
const writablePagesAboveTab = shallowReactive<Page[]>([])
const activeTab = shallowRef<Page>()

/** Pages further down the stack are unmounted to save memory, and mounted again when the user gets back to them. */
const MAX_MOUNTED_PAGES = 20
export const activePage = computed(() => writablePagesAboveTab[writablePagesAboveTab.length - 1] ?? activeTab.value)
export const mountedPages = computed(() =>
  [...tabPages, ...writablePagesAboveTab.slice(-MAX_MOUNTED_PAGES)].filter(
    (page) => !page.mountsOnReturn || page === activePage.value,
  ),
)
export const currentTabRoute = computed(() => activeTab.value?.route)
/** The current tab and the pages opened on top of it, the active one last. */
export const pageStack = computed(() => [activeTab.value, ...writablePagesAboveTab])
/** Read-only: pages are opened and closed only by the functions below. */
export const pagesAboveTab: readonly Page[] = writablePagesAboveTab

export const showNotAvailable = () => void msg('该页面尚未开放')

let lastKey = 0
/** Returns undefined if the route doesn't exist or isn't implemented. In the latter case, shows a message. */
function createPage(path: string, query: Query = {}, preview?: Preview): Page | undefined {
  const [route = '', search] = path.replace(/^\//, '').split('?')
  const navigationBar = navigationBarOf(route) ?? plugins[route]
  if (!navigationBar) return undefined
  if (!isImplemented(route) && !isTab(route)) {
    showNotAvailable()
    return undefined
  }
  const values = Object.fromEntries(new URLSearchParams(search))
  for (const [name, value] of Object.entries(query)) if (value != null) values[name] = String(value)
  return shallowReactive({ key: ++lastKey, route, query: values, preview, title: navigationBar.title })
}

/**
 * Returns a route with its parameters, in the format used by chat cards and the server: "/library/detail/index?id=1".
 */
export function pathTo(route: string, query: Query = {}): string {
  const values = new URLSearchParams()
  for (const [name, value] of Object.entries(query)) if (value != null) values.append(name, String(value))
  return `/${route}${[...values].length > 0 ? `?${values}` : ''}`
}

/** Returns the URL of a page in the app, e.g. "#/library/detail/index?id=1". */
export const linkTo = (route: string, query?: Query) => `#${pathTo(route, query)}`

/** Opens a page on top of the current one. Does nothing for tabs and unknown paths. */
export function openPage(path: string, query?: Query, preview?: Preview) {
  const page = createPage(path, query, preview)
  if (page && !isTab(page.route)) writablePagesAboveTab.push(page)
}

/** Closes the active page and opens another one in its place. */
export function redirectTab(path: string, query?: Query) {
  const page = createPage(path, query)
  if (page && !isTab(page.route)) writablePagesAboveTab.splice(-1, 1, page)
}

export function goBack(count = 1) {
  writablePagesAboveTab.splice(-count, count)
}

/**
 * Closes all pages above the current tab and shows another tab. If the user has been there before, it is still as they
 * left it, and `query` is ignored.
 */
export function switchTab(path: string, query?: Query) {
  const requestedPage = createPage(path, query)
  if (!requestedPage || !isTab(requestedPage.route)) return
  const page = tabPages.find((it) => it.route === requestedPage.route) ?? requestedPage
  if (!tabPages.includes(page)) tabPages.push(page)
  activeTab.value = page
  writablePagesAboveTab.splice(0)
}

/** Closes all pages and tabs and opens a page: a tab, or a page on top of the home tab. */
export function reLaunchTo(path: string, query?: Query, preview?: Preview) {
  const page = createPage(path, query, preview)
  if (!page) return
  tabPages.splice(0)
  writablePagesAboveTab.splice(0)
  if (isTab(page.route)) return switchTab(path, query)
  switchTab(tabs[0].route)
  writablePagesAboveTab.push(page)
}

/** Query parameters with text typed by the user, which the next user must not see. */
const TYPED_PARAMETERS = ['searchTitle', 'searchValue']
export const withoutTypedText = (query: Page['query']): Page['query'] =>
  Object.fromEntries(Object.entries(query).filter(([name]) => !TYPED_PARAMETERS.includes(name)))

/** Replaces open pages by new ones, so that nothing is left of what they have loaded or the user has typed there. */
export function renewPages(mustRenew: (page: Page) => boolean | undefined) {
  const activeTabIndex = tabPages.findIndex((it) => it === activeTab.value)
  for (const pages of [tabPages, writablePagesAboveTab])
    pages.forEach((page, index) => {
      const newPage = mustRenew(page) && createPage(page.route, withoutTypedText(page.query))
      if (newPage) pages[index] = Object.assign(newPage, { isFromLink: page.isFromLink, mountsOnReturn: true })
    })
  activeTab.value = tabPages[activeTabIndex]
}

/**
 * Returns a function that checks whether the page that is active now still is. Prevents a late response from opening a
 * page or dialog on top of another page.
 */
export function createActivePageCheck(): () => boolean {
  const page = activePage.value
  return () => activePage.value === page
}

export const pageInjectionKey: InjectionKey<Page> = Symbol('page')

/** Returns the page that contains the calling component, and functions to leave it. */
export function usePage() {
  const page = inject(pageInjectionKey)
  if (!page) throw new Error('usePage() works inside a page only')
  /** Runs the callback now or, if another page covers this one, when the user returns to it. */
  function whenActive(run: () => void) {
    if (activePage.value === page) return run()
    const stop = watch(pageStack, (pagesNow) => {
      if (activePage.value !== page && pagesNow.includes(page)) return
      stop()
      if (activePage.value === page) run()
    })
  }
  const leave = (count = 1) => whenActive(() => goBack(count))
  return {
    page,
    isActive: computed(() => activePage.value === page),
    /**
     * Returns a text from the query, or undefined if a link has opened the page: anybody could have forged the text.
     */
    textUnlessFromLink: (text?: string) => (page.isFromLink ? undefined : text),
    whenActive,
    /**
     * Closes this page and `count - 1` pages below it. If another page covers this one, waits until the user returns.
     */
    leave,
    /** Like `leave`, but opens another page in place of this one. */
    replace: (path: string, query?: Query) => whenActive(() => redirectTab(path, query)),
    /**
     * Shows a message, if there is one, and leaves when the user has had time to read it. Submit actions await this, so
     * that their button stays locked until the page has closed.
     */
    async leaveAfter(message?: string, readingMs = 1500) {
      if (message) msg(message)
      await new Promise((resolve) => setTimeout(resolve, readingMs))
      leave()
    },
  }
}

/** Returns the fields exposed by the page that is `depth` pages below the calling component's page. */
export function useFieldsBelow<Fields extends object>(depth = 1): Partial<Fields> | undefined {
  return pageStack.value[pageStack.value.indexOf(usePage().page) - depth]?.exposed as Partial<Fields> | undefined
}
