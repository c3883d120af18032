import { chromium, type Browser, type Locator, type Page, type Route } from 'playwright-core'
import { preview, type PreviewServer } from 'vite'
import { afterAll, afterEach, beforeAll, inject } from 'vitest'
import { codeFor } from '../../server/users/accounts'
import type { Stored } from '../../src/kit/storage'
import type { UserInfo } from '../../src/types/account'
import { api_account_login } from '../../src/types/endpoints'

/** Long enough for a machine that does ten other things; who waits in vain is told what for. */
const WAIT = 60_000

/**
 * Cuts the line for some files, or lets something else become of them, until the answer is called. Many browsers never ask
 * again for code that they could not import once, so whatever browser this one is, such files come by `fetch` only.
 */
export async function cutLine(phone: Page, files: RegExp, spoil = (route: Route): unknown => route.abort()) {
  const lost = new Set<string>()
  phone.on('domcontentloaded', () => lost.clear())
  let isCut = true
  await phone.route(files, (route) => {
    const [file, isImport] = [route.request().url(), route.request().resourceType() === 'script']
    if (isCut && isImport) lost.add(file)
    if (isCut) return void spoil(route)
    return isImport && lost.has(file) ? route.abort() : route.fallback()
  })
  return () => void (isCut = false)
}

/** The page in front; covered ones stay in the document. */
export const front = (phone: Page) => phone.locator('.page:not(.covered)')

/**
 * Loads the app anew at a link. The open app follows an address in steps: who reloads or reads while it does is still on the
 * page before.
 */
export async function visit(phone: Page, link: string) {
  await phone.goto('about:blank')
  await phone.goto(`/${link}`)
}

/**
 * Opens a page again and again until it shows this: what others do, such as a review, takes a few seconds. Each look is longer
 * than the one before, as nobody knows how long a busy machine needs for the page.
 */
export async function openUntil(open: () => Promise<unknown>, sought: Locator) {
  for (let timeout = 1000; ; timeout *= 1.5) {
    await open()
    try {
      return await sought.first().waitFor({ timeout })
    } catch (error) {
      if (timeout > WAIT) throw error
    }
  }
}

/** Signs in with the server, and gives what the sign-in page would leave on the device. */
async function signIn(site: string, mobile: string): Promise<Partial<Stored>> {
  const answer = await fetch(new URL(api_account_login, site), {
    method: 'POST',
    headers: { authorityToken: `user-${mobile}` },
    body: new URLSearchParams({ account: mobile, password: codeFor(mobile) }),
  })
  const { data: userInfo } = (await answer.json()) as { data: UserInfo }
  return { AUTH_TOKEN: userInfo.token, userInfo }
}

/**
 * A journey is faster than a hand, and the app ignores taps at the place of the tap before when something has just come
 * (src/kit/secondTaps.ts). Such a tap comes again when a hand would make it, unless the journey says that it is `hasty`.
 */
function tapLikeAHand() {
  const heard = new WeakSet<Event>()
  const repeat = (tap: Event) => {
    if (!heard.has(tap) && !('hasty' in document.body.dataset))
      tap.target!.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true }))
  }
  addEventListener('click', (tap) => setTimeout(repeat, 500, tap), true)
  document.addEventListener('click', (tap) => heard.add(tap), true)
}

async function whatIsThere(phone: Page): Promise<string> {
  const text = await phone.locator('body').innerText({ timeout: 1000 }).catch(String)
  return `In the end ${phone.url()} said: ${text.replace(/\s+/g, ' ')}`
}

/**
 * Gives a journey its own server with fresh sample data, and phones in a real browser. Each call opens a fresh one at a
 * link, signed in if wished. It has accepted the rules of trade, unless `stored` says otherwise. An error on a page fails
 * the journey. Whoever scans with it says which film its camera shows.
 */
export function usePhone(film?: () => Promise<string>) {
  let browser: Browser
  let server: PreviewServer
  const errors: Error[] = []
  beforeAll(async () => {
    server = await preview({ preview: { port: 0 }, logLevel: 'warn' })
    const camera = film && [
      '--use-fake-ui-for-media-stream',
      '--use-fake-device-for-media-stream',
      `--use-file-for-fake-video-capture=${await film()}`,
    ]
    browser = await chromium.launch({ executablePath: inject('chromium'), args: camera })
  })
  afterAll(async () => {
    await browser.close()
    await server.close()
  })
  afterEach(async ({ task }) => {
    const phones = browser.contexts().flatMap((it) => it.pages())
    if (task.result?.state === 'fail') for (const phone of phones) console.error(await whatIsThere(phone))
    for (const context of browser.contexts()) await context.close()
    const [first] = errors.splice(0)
    if (first) throw first
  })

  return async (link = '', mobile?: string, stored: Partial<Stored> = {}): Promise<Page> => {
    const site = server.resolvedUrls!.local[0]!
    const device = { isAgreeXz: true, ...(mobile && (await signIn(site, mobile))), ...stored }
    const localStorage = Object.entries(device).map(([key, value]) => ({
      name: `prd_${key}`,
      value: JSON.stringify(value),
    }))
    const context = await browser.newContext({
      baseURL: site,
      storageState: { cookies: [], origins: [{ origin: new URL(site).origin, localStorage }] },
      viewport: { width: 390, height: 844 },
      hasTouch: true,
      isMobile: true,
      locale: 'zh-CN',
    })
    await context.addInitScript(tapLikeAHand)
    const page = await context.newPage()
    page.on('pageerror', (error) => errors.push(error))
    page.setDefaultTimeout(WAIT)
    await page.goto(`/${link}`)
    return page
  }
}
