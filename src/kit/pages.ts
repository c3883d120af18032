/** The page stack: five tabs that stay alive, and the pages opened on top of them, each mounted until it is closed. */
import { computed, inject, markRaw, shallowReactive, shallowRef, watch, type Component, type InjectionKey } from 'vue'
import type { ShareChannel } from '@/types/payment'
import { msg } from './notices'
import { barOf, isTab, tabs } from './pageTable'
import { plugins } from './phone/plugins'

export type Query = Record<string, string | number | boolean | null | undefined>

/**
 * What the tapped row has shown already: the opened page shows it at once, while the rest is on its way. It travels beside
 * the address, so after a reload or from a link there is none.
 */
interface Glimpse {
  title?: string
  /** Further names. */
  others?: string[]
  /** The address of the picture as the row has loaded it. */
  picture?: string
  price?: number | string
  /** The row itself, for a page that needs no more than this to begin with. */
  row?: unknown
}

/** Where a row, a button or a card leads; `<PageLink>` takes it whole. */
export interface Link {
  /** The route. */
  to: string
  query?: Query
  glimpse?: Glimpse
  /** Opens for signed-in users only; others are asked to sign in. */
  signIn?: boolean
}

/** What a page hands out when it is shared. */
interface ShareCard {
  title: string
  /** The page to which the link leads, if not this one. */
  route?: string
  query: Query
  picture?: string
}
/** Pages may say something else to a chat than to the timeline. */
export type GiveCard = (channel: ShareChannel) => ShareCard

export interface Page {
  readonly key: number
  readonly route: string
  /** The parameters it was opened with, all of them text. */
  readonly query: Record<string, string>
  /** Opened by an address from outside: anybody may have written its parameters. */
  isLink?: boolean
  readonly glimpse?: Glimpse
  /** The text of its navigation bar. */
  title: string
  /** Something is filled in on it, and sent by its own button (sending/submit). */
  isForm?: boolean
  /** The box in which it scrolls. */
  box?: HTMLElement
  /** What it offers to the pages above it (defineExpose). */
  fields?: Record<string, unknown>
  /** The card it gives when the user shares it. */
  share?: GiveCard
}

let files: typeof import('./pageFiles') | undefined
export const loadFiles = async () => void (files ??= await import('./pageFiles'))
const fileOf = (route: string) => plugins[route]?.load ?? files?.fileOf(route)
const loaded = new Map<string, Component>()

/** The component of a route, loaded at its first use; nothing where a page is still to come. */
export async function loadPage(route: string): Promise<Component | undefined> {
  const known = loaded.get(route)
  if (known) return known
  await loadFiles()
  const load = fileOf(route)
  if (!load) return undefined
  // Their shared styles are asked for first, and so stand before those of the page itself.
  const [, file] = await Promise.all([import('../styles/pageParts.css'), load()])
  return keepPage(route, file.default)
}
/** Makes a component known as the page of a route. The entry page comes with the app itself, without a second request. */
export function keepPage(route: string, page: Component): Component {
  // A parameter that a page doesn't declare must never reach its HTML: a link could carry `innerHTML` or `onclick`.
  const component = markRaw({ ...page, inheritAttrs: false })
  loaded.set(route, component)
  return component
}
export const loadedPage = (route: string) => loaded.get(route)
/** Until the list of files has come, every page counts as built. */
export const isBuilt = (route: string) => !files || loaded.has(route) || fileOf(route) !== undefined

/** Fetches the code of pages that the user is likely to open next, after what the page itself needs. */
export function preloadPages(...routes: string[]) {
  setTimeout(() => routes.forEach((route) => void loadPage(route).catch(() => {})), 2000)
}

const tabPages = shallowReactive<Page[]>([])
const opened = shallowReactive<Page[]>([])
const tab = shallowRef<Page>()

/** Pages further down are taken out and drawn anew when they come near again: a long walk must not fill the memory. */
const MOUNTED = 20
export const pages = computed(() => [...tabPages, ...opened.slice(-MOUNTED)])
export const front = computed(() => opened[opened.length - 1] ?? tab.value)
export const currentTab = computed(() => tab.value?.route)
/** The tab on show and the pages opened on it, the front one last. */
export const stack = computed(() => [tab.value, ...opened])
/** The opened pages, for the address bar; change them by the functions below. */
export const openedPages: readonly Page[] = opened

/** What the app answers where a part of it isn't there yet. */
export const notOpen = () => void msg('该页面尚未开放')

let keys = 0
function makePage(path: string, query: Query = {}, glimpse?: Glimpse): Page | undefined {
  const [route = '', search] = path.replace(/^\//, '').split('?')
  const bar = barOf(route) ?? plugins[route]
  if (!bar) return undefined
  if (!isBuilt(route) && !isTab(route)) {
    notOpen()
    return undefined
  }
  const values = Object.fromEntries(new URLSearchParams(search))
  for (const [name, value] of Object.entries(query)) if (value != null) values[name] = String(value)
  return shallowReactive({ key: ++keys, route, query: values, glimpse, title: bar.title })
}

/** A route with its parameters, as chat cards and the server know a page: "/library/detail/index?id=1". */
export function pathTo(route: string, query: Query = {}): string {
  const values = new URLSearchParams()
  for (const [name, value] of Object.entries(query)) if (value != null) values.append(name, String(value))
  return `/${route}${[...values].length > 0 ? `?${values}` : ''}`
}

/** The address of a page, for links and for the address bar. */
export const linkTo = (route: string, query?: Query) => `#${pathTo(route, query)}`

/**
 * Opens a page on top of the current one. Values are encoded here, nowhere else. A path outside the page table opens
 * nothing; addresses of platform plugins ("plugin-private:…") open the plugin's page.
 */
export function openPage(path: string, query?: Query, glimpse?: Glimpse) {
  const page = makePage(path, query, glimpse)
  if (page && !isTab(page.route)) opened.push(page)
}

/** Opens a page in place of the current one. */
export function redirectTab(path: string, query?: Query) {
  const page = makePage(path, query)
  if (page && !isTab(page.route)) opened.splice(-1, 1, page)
}

export function goBack(count = 1) {
  opened.splice(-count, count)
}

/** Shows a tab, as the user left it, and closes all opened pages. */
export function switchTab(path: string, query?: Query) {
  const asked = makePage(path, query)
  if (!asked || !isTab(asked.route)) return
  const page = tabPages.find((it) => it.route === asked.route) ?? asked
  if (!tabPages.includes(page)) tabPages.push(page)
  tab.value = page
  opened.splice(0)
}

/** Closes every page, the tabs too, and opens one. Below a page that is no tab lies the home tab. */
export function reLaunchTo(path: string, query?: Query, glimpse?: Glimpse) {
  const page = makePage(path, query, glimpse)
  if (!page) return
  tabPages.splice(0)
  opened.splice(0)
  if (isTab(page.route)) return switchTab(path, query)
  switchTab(tabs[0].route)
  opened.push(page)
}

/** Remembers which page is in front now, and tells later whether it still is: only then may what its user waits for open. */
export function staysInFront(): () => boolean {
  const page = front.value
  return () => front.value === page
}

export const currentPage: InjectionKey<Page> = Symbol('page')

/** The page in which a component stands. */
export function usePage() {
  const page = inject(currentPage)
  if (!page) throw new Error('usePage() works inside a page only')
  /** Runs when the page is in front: now, or once the user has come back to it. Never after it has been closed. */
  function whenFront(run: () => void) {
    if (front.value === page) return run()
    const stop = watch(stack, (open) => {
      if (front.value !== page && open.includes(page)) return
      stop()
      if (front.value === page) run()
    })
  }
  const leave = (count = 1) => whenFront(() => goBack(count))
  return {
    page,
    isFront: computed(() => front.value === page),
    /** Words that the page before has handed over; nothing where a link has opened this page, as anybody may have written them. */
    handed: (words?: string) => (page.isLink ? undefined : words),
    whenFront,
    /** Goes back from this page; if others lie over it, as soon as the user comes back to it. */
    leave,
    /** The same, with another page in its place. */
    replace: (path: string, query?: Query) => whenFront(() => redirectTab(path, query)),
    /**
     * The same, once the user has read how it went; without a text they are reading it already. An action that waits for it
     * stays locked until the page is gone.
     */
    async leaveAfter(text?: string, timeToRead = 1500) {
      if (text) msg(text)
      await new Promise((resolve) => setTimeout(resolve, timeToRead))
      leave()
    },
  }
}

/** The fields that the page below offers: read them, or write the choice made here before going back. */
export function pageBelow<Fields extends object>(count = 1): Partial<Fields> | undefined {
  return stack.value[stack.value.indexOf(usePage().page) - count]?.fields as Partial<Fields> | undefined
}
