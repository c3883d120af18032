import { chromium, type Browser, type Locator, type Page, type Route } from 'playwright-core'
import { preview, type PreviewServer } from 'vite'
import { afterAll, afterEach, beforeAll, inject } from 'vitest'
import { smsCodeFor } from '../../server/users/accounts'
import type { StoredData } from '../../src/kit/storage'
import type { UserInfo } from '../../src/types/account'
import { api_account_login } from '../../src/types/endpoints'

/** Long enough for a busy machine. */
const TIMEOUT_MS = 60_000

/**
 * Aborts requests for some files, or answers them with `respond`, until the returned function is called. Many browsers
 * never retry a file that failed to import. To simulate that in Chromium, such a file can afterwards only be loaded
 * with `fetch`.
 */
export async function blockRequests(phone: Page, files: RegExp, respond = (route: Route): unknown => route.abort()) {
  const failedImports = new Set<string>()
  phone.on('domcontentloaded', () => failedImports.clear())
  let isBlocked = true
  await phone.route(files, (route) => {
    const [file, isImport] = [route.request().url(), route.request().resourceType() === 'script']
    if (isBlocked && isImport) failedImports.add(file)
    if (isBlocked) return void respond(route)
    return isImport && failedImports.has(file) ? route.abort() : route.fallback()
  })
  return () => void (isBlocked = false)
}

/** The active page. Covered pages stay in the document. */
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
 * Calls `open` until the element appears, for results that take a few seconds, such as a review. The timeout grows with
 * each attempt to allow for slow machines.
 */
export async function retryUntilVisible(open: () => Promise<unknown>, element: Locator) {
  for (let timeout = 1000; ; timeout *= 1.5) {
    await open()
    try {
      return await element.first().waitFor({ timeout })
    } catch (error) {
      if (timeout > TIMEOUT_MS) throw error
    }
  }
}

/** Signs in on the server and returns the storage entries that the sign-in page would write. */
async function signIn(site: string, mobile: string): Promise<Partial<StoredData>> {
  const response = await fetch(new URL(api_account_login, site), {
    method: 'POST',
    headers: { authorityToken: `user-${mobile}` },
    body: new URLSearchParams({ account: mobile, password: smsCodeFor(mobile) }),
  })
  const { data: userInfo } = (await response.json()) as { data: UserInfo }
  return { AUTH_TOKEN: userInfo.token, userInfo }
}

/**
 * The app ignores a second tap at the same place shortly after new content has appeared (see `src/kit/secondTaps.ts`).
 * Tests tap faster than users, so this script repeats ignored taps after 500 ms, unless the page is marked as `hasty`.
 */
function repeatIgnoredTaps() {
  const processedTaps = new WeakSet<Event>()
  const repeatTap = (tap: Event) => {
    if (!processedTaps.has(tap) && !('hasty' in document.body.dataset))
      tap.target!.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true }))
  }
  addEventListener('click', (tap) => setTimeout(repeatTap, 500, tap), true)
  document.addEventListener('click', (tap) => processedTaps.add(tap), true)
}

async function describeScreen(phone: Page): Promise<string> {
  const text = await phone.locator('body').innerText({ timeout: 1000 }).catch(String)
  return `Final content of ${phone.url()}: ${text.replace(/\s+/g, ' ')}`
}

/**
 * Starts a server with fresh sample data for the test file. Returns a function that opens a new phone (browser context)
 * at a link, optionally signed in. The trading rules are already accepted unless `storageEntries` says otherwise. Page
 * errors fail the test. `createCameraVideo` returns the path of the video for the fake camera.
 */
export function usePhone(createCameraVideo?: () => Promise<string>) {
  let browser: Browser
  let server: PreviewServer
  const errors: Error[] = []
  beforeAll(async () => {
    server = await preview({ preview: { port: 0 }, logLevel: 'warn' })
    const camera = createCameraVideo && [
      '--use-fake-ui-for-media-stream',
      '--use-fake-device-for-media-stream',
      `--use-file-for-fake-video-capture=${await createCameraVideo()}`,
    ]
    browser = await chromium.launch({ executablePath: inject('chromium'), args: camera })
  })
  afterAll(async () => {
    await browser.close()
    await server.close()
  })
  afterEach(async ({ task }) => {
    const phones = browser.contexts().flatMap((it) => it.pages())
    if (task.result?.state === 'fail') for (const phone of phones) console.error(await describeScreen(phone))
    for (const context of browser.contexts()) await context.close()
    const [firstError] = errors.splice(0)
    if (firstError) throw firstError
  })

  return async (link = '', mobile?: string, storageEntries: Partial<StoredData> = {}): Promise<Page> => {
    const siteUrl = server.resolvedUrls!.local[0]!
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
    page.on('pageerror', (error) => errors.push(error))
    page.setDefaultTimeout(TIMEOUT_MS)
    await page.goto(`/${link}`)
    return page
  }
}
