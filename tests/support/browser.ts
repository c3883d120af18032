import { chromium, type Browser, type Locator, type Page, type Route } from 'playwright-core'
import { preview, type PreviewServer } from 'vite'
import { afterAll, afterEach, beforeAll, inject } from 'vitest'
import { smsCodeFor } from '../../server/users/accounts'
import type { StoredData } from '../../src/kit/storage'
import type { UserInfo } from '../../src/types/account'
import { api_account_login } from '../../src/types/endpoints'

/** Maximum time to wait for content. Long enough for a busy machine. */
const TIMEOUT_MS = 60_000

/**
 * Aborts all requests whose URL matches `urlPattern`, or answers them with `respond`. Returns a function that lets them
 * through again.
 *
 * Many browsers never retry a script that they failed to import. To simulate that in Chromium, imports of such a script
 * keep failing until the page is reloaded. It can still be loaded with `fetch`.
 */
export async function blockRequests(
  phone: Page,
  urlPattern: RegExp,
  respond = (route: Route): unknown => route.abort(),
) {
  const failedImports = new Set<string>()
  phone.on('domcontentloaded', () => failedImports.clear())
  let isBlocked = true
  await phone.route(urlPattern, (route) => {
    const url = route.request().url()
    const isImport = route.request().resourceType() === 'script'
    if (isBlocked) {
      if (isImport) failedImports.add(url)
      return void respond(route)
    }
    return isImport && failedImports.has(url) ? route.abort() : route.fallback()
  })
  return () => void (isBlocked = false)
}

/** From now on, requests whose URL matches the pattern reach the server, but the responses are dropped. */
export const dropResponses = (phone: Page, urlPattern: string, options?: { times: number }) =>
  phone.route(
    urlPattern,
    async (route) => {
      await route.fetch()
      await route.abort()
    },
    options,
  )

/** The page on top of the page stack. The pages below it stay in the document. */
export const activePage = (phone: Page) => phone.locator('.page:not(.covered)')

/**
 * Opens a link with a full page load. Changing only the hash would navigate asynchronously, so that a following reload
 * or read could still see the previous page.
 */
export async function visit(phone: Page, link: string) {
  await phone.goto('about:blank')
  await phone.goto(`/${link}`)
}

/**
 * Loads a page again and again until the element appears on it, for results that take a few seconds, such as the
 * operator's review. Waits longer after each attempt to allow for slow machines.
 */
export async function retryUntilVisible(loadPage: () => Promise<unknown>, element: Locator) {
  for (let timeout = 1000; ; timeout *= 1.5) {
    await loadPage()
    try {
      return await element.first().waitFor({ timeout })
    } catch (error) {
      if (timeout > TIMEOUT_MS) throw error
    }
  }
}

/** Signs in on the server and returns the storage entries that the app's sign-in page would write. */
async function signIn(siteUrl: string, mobile: string): Promise<Partial<StoredData>> {
  const response = await fetch(new URL(api_account_login, siteUrl), {
    method: 'POST',
    headers: { authorityToken: `user-${mobile}` },
    body: new URLSearchParams({ account: mobile, password: smsCodeFor(mobile) }),
  })
  const { data: userInfo } = (await response.json()) as { data: UserInfo }
  return { AUTH_TOKEN: userInfo.token, userInfo }
}

/**
 * The app ignores a second tap at the same place shortly after new content has appeared (see `src/kit/secondTaps.ts`).
 * Tests tap faster than users, so this script, which runs in the page, repeats ignored taps after 500 ms. Tests of
 * double taps switch it off with the attribute `data-keeps-taps-ignored` on the body.
 */
function repeatIgnoredTaps() {
  const acceptedTaps = new WeakSet<Event>()
  const repeatTap = (tap: Event) => {
    if (!acceptedTaps.has(tap) && !('keepsTapsIgnored' in document.body.dataset))
      tap.target!.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true }))
  }
  addEventListener('click', (tap) => setTimeout(repeatTap, 500, tap), true)
  // The app stops ignored taps at the window, so only accepted ones reach the document.
  document.addEventListener('click', (tap) => acceptedTaps.add(tap), true)
}

async function describeScreen(phone: Page): Promise<string> {
  const text = await phone.locator('body').innerText({ timeout: 1000 }).catch(String)
  return `Final content of ${phone.url()}: ${text.replace(/\s+/g, ' ')}`
}

/**
 * Starts a server with fresh sample data for the test file. Returns a function that opens the app at a link on a new
 * phone (browser context), for a visitor or for the user with this mobile number. Uncaught errors in the app fail the
 * test. `createCameraVideo` returns the path of the video that the phone's camera sees.
 */
export function usePhone(createCameraVideo?: () => Promise<string>) {
  let browser: Browser
  let server: PreviewServer
  const uncaughtErrors: Error[] = []
  beforeAll(async () => {
    server = await preview({ preview: { port: 0 }, logLevel: 'warn' })
    const cameraOptions = createCameraVideo && [
      '--use-fake-ui-for-media-stream',
      '--use-fake-device-for-media-stream',
      `--use-file-for-fake-video-capture=${await createCameraVideo()}`,
    ]
    browser = await chromium.launch({ executablePath: inject('chromium'), args: cameraOptions })
  })
  afterAll(async () => {
    await browser.close()
    await server.close()
  })
  afterEach(async ({ task }) => {
    const phones = browser.contexts().flatMap((it) => it.pages())
    if (task.result?.state === 'fail') for (const phone of phones) console.error(await describeScreen(phone))
    for (const context of browser.contexts()) await context.close()
    const [firstError] = uncaughtErrors.splice(0)
    if (firstError) throw firstError
  })

  return async (link = '', mobile?: string, storageEntries: Partial<StoredData> = {}): Promise<Page> => {
    const siteUrl = server.resolvedUrls!.local[0]!
    // `isAgreeXz`: the user has accepted the trading rules, so the checkout doesn't ask for that.
    const entries = { isAgreeXz: true, ...(mobile && (await signIn(siteUrl, mobile))), ...storageEntries }
    const localStorage = Object.entries(entries).map(([key, value]) => ({
      name: `prd_${key}`,
      value: JSON.stringify(value),
    }))
    const context = await browser.newContext({
      baseURL: siteUrl,
      storageState: { cookies: [], origins: [{ origin: new URL(siteUrl).origin, localStorage }] },
      viewport: { width: 390, height: 844 },
      hasTouch: true,
      isMobile: true,
      locale: 'zh-CN',
    })
    await context.addInitScript(repeatIgnoredTaps)
    const page = await context.newPage()
    page.on('pageerror', (error) => uncaughtErrors.push(error))
    page.setDefaultTimeout(TIMEOUT_MS)
    await page.goto(`/${link}`)
    return page
  }
}
