/**
 * The page stack: five tabs, and the pages opened on top of them. Covered pages stay mounted, so that the user finds
 * them unchanged when going back.
 */
import { computed, inject, markRaw, shallowReactive, shallowRef, watch, type Component, type InjectionKey } from 'vue'
import type { ShareChannel } from '@/types/payment'
import { msg } from './toasts'
import { navigationBarOf, isTab, tabs } from './pageTable'
import { plugins } from './phone/plugins'

export type Query = Record<string, string | number | boolean | null | undefined>

/**
 * Preview data from the tapped row. The opened page shows it while its own request is in flight. It isn't part of the
 * URL, so it is missing after a reload and when a link opens the page.
 */
interface Preview {
  title?: string
  /** Names in other languages. */
  otherNames?: string[]
  /** URL of the picture as the row has loaded it, so that it comes from the cache. */
  picture?: string
  price?: number | string
  /** The row itself, for pages that need no other data to start with. */
  row?: unknown
}

/** Target of a row, button or card. `<PageLink>` accepts it as it is. */
export interface Link {
  to: string
  query?: Query
  preview?: Preview
  /** Requires a signed-in user; others are sent to the sign-in page. */
  requiresSignIn?: boolean
}

interface ShareCard {
  title: string
  /** Route that the shared link opens. Defaults to the page itself. */
  route?: string
  query: Query
  picture?: string
}
/** Pages may provide different cards for a chat and for the timeline. */
export type CreateShareCard = (channel: ShareChannel) => ShareCard

export interface Page {
  readonly key: number
  readonly route: string
  /** Parameters that the page was opened with, all as text. */
  readonly query: Record<string, string>
  /** Opened by a URL from outside the app, so anybody may have written its parameters. */
  isFromLink?: boolean
  readonly preview?: Preview
  /** Text of the navigation bar. */
  title: string
  /** Set by `useSubmit`: the page contains a form with a submit button. */
  isForm?: boolean
  /** Scroll container of the page. */
  scrollContainer?: HTMLElement
  /** Fields that the page exposes to the pages above it with `defineExpose`. */
  exposed?: Record<string, unknown>
  /** Creates the card when the user shares the page. */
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
  // The shared styles are requested first, so that they precede those of the page in the cascade.
  const [, file] = await Promise.all([import('../styles/pageParts.css'), load()])
  return registerPage(route, file.default)
}
/**
 * Registers the component of a route. Used directly for the entry page, which is part of the main bundle and needs no
 * request.
 */
export function registerPage(route: string, page: Component): Component {
  // Parameters that the page doesn't declare as props must not become attributes of its HTML: a link could inject
  // `innerHTML` or `onclick`.
  const component = markRaw({ ...page, inheritAttrs: false })
  components.set(route, component)
  return component
}
export const findLoadedComponent = (route: string) => components.get(route)
/** Whether a page has a component. Returns true for every route until the list of page files has loaded. */
export const isImplemented = (route: string) => !pageFiles || components.has(route) || findLoader(route) !== undefined

/**
 * Prefetches pages that the user is likely to open next. Waits two seconds, so that the current page can load its own
 * data first.
 */
export function preloadPages(...routes: string[]) {
  setTimeout(() => routes.forEach((route) => void loadPageComponent(route).catch(() => {})), 2000)
}

const tabPages = shallowReactive<Page[]>([])
const writablePagesAboveTab = shallowReactive<Page[]>([])
const activeTab = shallowRef<Page>()

/**
 * Maximum number of opened pages that stay mounted, to limit memory use. Those below are unmounted, and mounted again
 * when the user gets back to them.
 */
const MAX_MOUNTED_PAGES = 20
export const mountedPages = computed(() => [...tabPages, ...writablePagesAboveTab.slice(-MAX_MOUNTED_PAGES)])
export const activePage = computed(() => writablePagesAboveTab[writablePagesAboveTab.length - 1] ?? activeTab.value)
export const currentTabRoute = computed(() => activeTab.value?.route)
/** The current tab and the pages opened on top of it, the active one last. */
export const pageStack = computed(() => [activeTab.value, ...writablePagesAboveTab])
/** The opened pages, read-only. Use the functions below to change them. */
export const pagesAboveTab: readonly Page[] = writablePagesAboveTab

export const showNotAvailable = () => void msg('该页面尚未开放')

let lastKey = 0
function createPage(path: string, query: Query = {}, preview?: Preview): Page | undefined {
  const [route = '', search] = path.replace(/^\//, '').split('?')
  const bar = navigationBarOf(route) ?? plugins[route]
  if (!bar) return undefined
  if (!isImplemented(route) && !isTab(route)) {
    showNotAvailable()
    return undefined
  }
  const values = Object.fromEntries(new URLSearchParams(search))
  for (const [name, value] of Object.entries(query)) if (value != null) values[name] = String(value)
  return shallowReactive({ key: ++lastKey, route, query: values, preview, title: bar.title })
}

/**
 * Returns a route with its parameters, in the format used by chat cards and the server: "/library/detail/index?id=1".
 */
export function pathTo(route: string, query: Query = {}): string {
  const values = new URLSearchParams()
  for (const [name, value] of Object.entries(query)) if (value != null) values.append(name, String(value))
  return `/${route}${[...values].length > 0 ? `?${values}` : ''}`
}

/** Returns the URL of a page, for links and the address bar. */
export const linkTo = (route: string, query?: Query) => `#${pathTo(route, query)}`

/**
 * Opens a page on top of the current one. Pass the values of `query` unencoded; they are encoded here. Does nothing for
 * a path that isn't in the page table. Plugin addresses ("plugin-private:…") open the plugin's page.
 */
export function openPage(path: string, query?: Query, preview?: Preview) {
  const page = createPage(path, query, preview)
  if (page && !isTab(page.route)) writablePagesAboveTab.push(page)
}

/** Replaces the current page with another one. */
export function redirectTab(path: string, query?: Query) {
  const page = createPage(path, query)
  if (page && !isTab(page.route)) writablePagesAboveTab.splice(-1, 1, page)
}

export function goBack(count = 1) {
  writablePagesAboveTab.splice(-count, count)
}

/** Switches to a tab, which is still as the user left it, and closes all opened pages. */
export function switchTab(path: string, query?: Query) {
  const requestedPage = createPage(path, query)
  if (!requestedPage || !isTab(requestedPage.route)) return
  const page = tabPages.find((it) => it.route === requestedPage.route) ?? requestedPage
  if (!tabPages.includes(page)) tabPages.push(page)
  activeTab.value = page
  writablePagesAboveTab.splice(0)
}

/** Closes all pages, including the tabs, and opens one. If it isn't a tab, the home tab is placed below it. */
export function reLaunchTo(path: string, query?: Query, preview?: Preview) {
  const page = createPage(path, query, preview)
  if (!page) return
  tabPages.splice(0)
  writablePagesAboveTab.splice(0)
  if (isTab(page.route)) return switchTab(path, query)
  switchTab(tabs[0].route)
  writablePagesAboveTab.push(page)
}

/**
 * Remembers the active page and returns a function that checks whether it is still active. Prevents a late response
 * from opening a page or dialog on top of something else.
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
  /**
   * Runs the callback when this page is active: immediately, or as soon as the user returns to it. Never runs it if the
   * page closes first.
   */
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
     * Returns a text from the query that another page has passed, or undefined if a link has opened this page:
     * otherwise anybody could make the page show a forged text.
     */
    textUnlessFromLink: (text?: string) => (page.isFromLink ? undefined : text),
    whenActive,
    /**
     * Goes back from this page. If others are open above it, waits until the user returns, so that it never closes
     * another page.
     */
    leave,
    /** Like `leave`, but opens another page in place of this one. */
    replace: (path: string, query?: Query) => whenActive(() => redirectTab(path, query)),
    /**
     * Like `leave`, after the user has had time to read a message. Leave out `text` if the message is visible already.
     * An action that awaits this stays locked until the page has closed, which prevents a second submission.
     */
    async leaveAfter(text?: string, readingMs = 1500) {
      if (text) msg(text)
      await new Promise((resolve) => setTimeout(resolve, readingMs))
      leave()
    },
  }
}

/**
 * Returns the fields exposed by the page `depth` pages below the calling component's page. A page can read them, or
 * write the user's choice to them before going back.
 */
export function useFieldsBelow<Fields extends object>(depth = 1): Partial<Fields> | undefined {
  return pageStack.value[pageStack.value.indexOf(usePage().page) - depth]?.exposed as Partial<Fields> | undefined
}
