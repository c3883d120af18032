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
 * The app ignores a second tap at the same place for half a second after something has come (src/kit/secondTaps.ts). A
 * journey is faster than a hand: a shield over that place makes Playwright wait. Without the style a tap goes through.
 */
function waitLikeAHand() {
  const shield = new CSSStyleSheet()
  shield.replaceSync(`.arriving::after {
    content: ''; position: fixed; z-index: 9999; left: var(--x); top: var(--y); width: 90px; height: 90px; margin: -45px;
  }`)
  document.adoptedStyleSheets = [shield]
  const keepPlace = ({ clientX, clientY }: PointerEvent) => {
    document.body.style.setProperty('--x', `${clientX}px`)
    document.body.style.setProperty('--y', `${clientY}px`)
  }
  addEventListener('pointerdown', keepPlace, true)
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
    await context.addInitScript(waitLikeAHand)
    const page = await context.newPage()
    page.setDefaultTimeout(10_000)
    await page.goto(inject('site') + link)
    return page
  }
}
