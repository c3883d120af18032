import { chromium, type Browser, type Page } from 'playwright-core'
import { afterAll, beforeAll, inject } from 'vitest'
import { Accounts } from '../../server/users/accounts'
import { addSamplePeople } from '../../server/users/samples/people'

/** What the sign-in page leaves on the device. */
function signInAs(mobile: string) {
  const accounts = new Accounts()
  addSamplePeople(accounts)
  const userInfo = accounts.userInfo(accounts.byMobile(mobile))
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

/** A phone in a real browser; each call gives a fresh one, signed in if wished. Errors on the page fail the journey. */
export function usePhone() {
  let browser: Browser
  beforeAll(async () => {
    browser = await chromium.launch({ executablePath: inject('chromium') })
  })
  afterAll(() => browser.close())

  return async (link = '', mobile?: string): Promise<Page> => {
    const context = await browser.newContext({
      viewport: { width: 390, height: 844 },
      hasTouch: true,
      isMobile: true,
      locale: 'zh-CN',
    })
    const stored = mobile ? signInAs(mobile) : {}
    await context.addInitScript((values) => {
      for (const [key, value] of Object.entries(values)) localStorage.setItem(`prd_${key}`, JSON.stringify(value))
    }, stored)
    await context.addInitScript(tapLikeAHand)
    const page = await context.newPage()
    page.setDefaultTimeout(10_000)
    await page.goto(inject('site') + link)
    return page
  }
}
