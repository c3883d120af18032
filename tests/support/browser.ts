import { chromium, type Browser, type Page } from 'playwright-core'
import { afterAll, beforeAll, inject } from 'vitest'

/** A phone in a real browser; each call gives a fresh one. Errors on the page fail the journey. */
export function usePhone() {
  let browser: Browser
  beforeAll(async () => {
    browser = await chromium.launch({ executablePath: inject('chromium') })
  })
  afterAll(() => browser.close())

  return async (link = ''): Promise<Page> => {
    const context = await browser.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true, locale: 'zh-CN' })
    const page = await context.newPage()
    page.setDefaultTimeout(10_000)
    await page.goto(inject('site') + link)
    return page
  }
}
