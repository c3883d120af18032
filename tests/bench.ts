/**
 * Performance benchmark of the built app in Chromium, with CPU and network throttled to a low-end phone on a slow
 * connection. Run it with `npm run bench`.
 */
import { chromium, type CDPSession, type Page } from 'playwright-core'
import { preview } from 'vite'
import { findChromium } from '../tools/chromium'
import { measureFeed, measureCountdowns } from './benchFeed'
import { swipeVideos } from './swipeVideos'

const CPU_SLOWDOWN = 4
const LATENCY_MS = 150
const BYTES_PER_SECOND = 1_600_000 / 8

async function openPhone(site: string) {
  const browser = await chromium.launch({ executablePath: findChromium() })
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 2,
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
  })
  const page = await context.newPage()
  const tools = await context.newCDPSession(page)
  await tools.send('Network.enable')
  await tools.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: LATENCY_MS,
    downloadThroughput: BYTES_PER_SECOND,
    uploadThroughput: BYTES_PER_SECOND,
  })
  await tools.send('Emulation.setCPUThrottlingRate', { rate: CPU_SLOWDOWN })
  // tsx wraps named functions in the helper `__name`, which doesn't exist in the page.
  await page.addInitScript('window.__name = (it) => it')
  await page.addInitScript(() => {
    performance.setResourceTimingBufferSize(10_000)
    const paints: { largest?: number } = {}
    Object.assign(window, { paints })
    new PerformanceObserver((list) => (paints.largest = list.getEntries().at(-1)!.startTime)).observe({
      type: 'largest-contentful-paint',
      buffered: true,
    })
  })
  await page.goto(site)
  return { browser, page, tools }
}

/**
 * Time from an action until the browser has painted the element `done`. With `answer`, measured from the end of the
 * last request whose URL contains it, which excludes the network time.
 */
const measurePaint = (page: Page, action: string, paintedSelector: string, requestUrl?: string) =>
  page.evaluate(
    ([act, until, request]) =>
      new Promise<number>((resolve) => {
        const start = performance.now()
        const from = () =>
          request
            ? (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
                .filter((it) => it.name.includes(request))
                .at(-1)!.responseEnd
            : start
        const look = () => {
          if (document.querySelector(until!))
            requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - from())))
          else requestAnimationFrame(look)
        }
        const [selector, event] = act!.split(' | ')
        const target = document.querySelector<HTMLElement>(selector!)!
        if (event === 'click') target.click()
        else target.scrollTop = target.scrollHeight
        look()
      }),
    [action, paintedSelector, requestUrl] as const,
  )

const median = (values: number[]) => [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)]!

async function measureFirstVisit(page: Page) {
  await page.locator('.picks .tile .pic img').first().waitFor()
  await page.waitForTimeout(1500)
  return page.evaluate(() => {
    const largest = (window as unknown as { paints: { largest: number } }).paints.largest
    const code = (performance.getEntriesByType('resource') as PerformanceResourceTiming[]).filter(
      (it) => /\.(js|css)$/.test(it.name) && it.startTime < largest,
    )
    const first = performance.getEntriesByName('first-contentful-paint')[0]!.startTime
    return { kilobytes: code.reduce((sum, it) => sum + it.encodedBodySize, 0) / 1024, first, largest }
  })
}

const ACTIVE_PAGE = '.page:not(.covered)'

async function measureAppendedRows(page: Page) {
  const times: number[] = []
  for (let rows = 11; rows <= 51; rows += 10) {
    times.push(
      await measurePaint(
        page,
        `${ACTIVE_PAGE} .scroll-box | scroll`,
        `${ACTIVE_PAGE} li:nth-child(${rows})`,
        '/recordLibrary/page',
      ),
    )
    await page.waitForTimeout(500)
  }
  return median(times)
}

async function measureOpenAndBack(page: Page) {
  const previewTimes: number[] = []
  const loadTimes: number[] = []
  const backTimes: number[] = []
  for (let index = 0; index < 5; index++) {
    const started = Date.now()
    // The opened page shows the name and the cover from the tapped row before its data has loaded.
    previewTimes.push(
      await measurePaint(
        page,
        `${ACTIVE_PAGE} li:nth-child(${index + 1}) a | click`,
        `${ACTIVE_PAGE} .has-preview ~ .sec .title`,
      ),
    )
    await page.locator(`${ACTIVE_PAGE} .facts li`).first().waitFor()
    loadTimes.push(Date.now() - started)
    await page.waitForTimeout(1500)
    backTimes.push(await measurePaint(page, `${ACTIVE_PAGE} .nav button | click`, `${ACTIVE_PAGE} .filters`))
    await page.waitForTimeout(300)
  }
  return { opened: median(previewTimes), complete: median(loadTimes), back: median(backTimes) }
}

/** Heap size in MB with ten pages on the stack: alternates between a record and one of its versions. */
async function measureHeapWithTenPages(page: Page, tools: CDPSession) {
  await page.locator(`${ACTIVE_PAGE} li a`).first().click()
  while ((await page.locator('.page').count()) < 11) {
    const version = page.locator(`${ACTIVE_PAGE} a[href^="#/library/version/index"]`).first()
    await version
      .or(page.locator(ACTIVE_PAGE).getByRole('button', { name: '唱片', exact: true }))
      .first()
      .click()
    await page.waitForTimeout(1500)
  }
  await tools.send('HeapProfiler.collectGarbage')
  const { usedSize } = await tools.send('Runtime.getHeapUsage')
  return usedSize / 1024 / 1024
}

/**
 * Swipes through 60 videos. Returns the heap growth over the last 50, in MB, and the maximum number of video elements.
 */
async function measureVideos(page: Page, tools: CDPSession) {
  await page.evaluate(() => (location.hash = '#/library/videos/index?id=1'))
  await page.locator(`${ACTIVE_PAGE} .tile-grid button`).first().click()
  const heaps: number[] = []
  const states = await swipeVideos(page, tools, 60, async (count) => {
    if (count !== 10 && count !== 60) return
    await tools.send('HeapProfiler.collectGarbage')
    heaps.push((await tools.send('Runtime.getHeapUsage')).usedSize / 1024 / 1024)
  })
  return { growth: heaps[1]! - heaps[0]!, elements: Math.max(...states.map((it) => it.videoElementCount)) }
}

/** Signs in and adds 50 lines to the cart. The same product from different stores gives separate lines. */
const fillCart = (page: Page) =>
  page.evaluate(async () => {
    const token = 'user-13800000050'
    localStorage.setItem('prd_AUTH_TOKEN', JSON.stringify(token))
    localStorage.setItem('prd_userInfo', JSON.stringify({ id: 1, token }))
    for (let at = 0; at < 50; at++) {
      const body = new URLSearchParams({
        productId: String(1 + (at % 6)),
        merchantId: String(1 + Math.floor(at / 6)),
        quantity: '1',
      })
      const answer = await fetch('/api/purchase/cart', { method: 'POST', headers: { authorityToken: token }, body })
      if (((await answer.json()) as { code: number }).code !== 0) throw new Error(`No line ${at} for the cart`)
    }
  })

async function measureTapsInCart(page: Page) {
  await fillCart(page)
  await page.evaluate(() => (location.hash = '#/pages/cart/cart'))
  await page.locator(`${ACTIVE_PAGE} li .tick`).nth(49).waitFor({ state: 'attached' })
  await page.waitForTimeout(2000)
  const tick = `${ACTIVE_PAGE} .sec:first-child li:first-child .tick`
  const times: number[] = []
  for (let taps = 0; taps < 9; taps++) {
    times.push(await measurePaint(page, `${tick} | click`, taps % 2 ? `${tick}:not(.on)` : `${tick}.on`))
    await page.waitForTimeout(300)
  }
  return median(times)
}

const server = await preview({ preview: { port: 0 }, logLevel: 'silent' })
const site = server.resolvedUrls!.local[0]!
const { browser, page, tools } = await openPhone(site)
const results: [what: string, value: number, unit: string, goal?: number][] = []

const firstVisit = await measureFirstVisit(page)
results.push(
  ['first route, JS and CSS gzipped', firstVisit.kilobytes, 'KB', 110],
  ['first paint of the home tab', firstVisit.first, 'ms'],
  ['largest paint of the home tab', firstVisit.largest, 'ms', 2500],
)

await page.evaluate(() => (location.hash = '#/library/list/index'))
await page.locator(`${ACTIVE_PAGE} li a`).first().waitFor()
await page.waitForTimeout(2000)
const { opened, complete, back } = await measureOpenAndBack(page)
results.push(
  ['name and cover of a tapped record', opened, 'ms', 100],
  ['the whole record', complete, 'ms'],
  ['back to the list', back, 'ms', 80],
)
results.push(['draw ten more rows', await measureAppendedRows(page), 'ms'])
results.push(['heap with ten pages open', await measureHeapWithTenPages(page, tools), 'MB', 25])
const feed = await measureFeed(page, tools)
results.push(
  ['frames dropped in two hundred posts', feed.dropped, '%', 5],
  ['heap with two hundred posts', feed.heap, 'MB', 40],
)
// Use a new browser: the old one would still be cleaning up the pages and images opened above, which distorts the
// result.
const freshBrowser = await openPhone(site)
const sales = await measureCountdowns(freshBrowser.page, freshBrowser.tools)
await freshBrowser.browser.close()
results.push(
  ['main thread under thirty countdowns', sales.cpuShare, '%', 5],
  ['frames dropped among them', sales.dropped, '%', 5],
)
const videos = await measureVideos(page, tools)
results.push(
  ['heap grown from the 10th video to the 60th', videos.growth, 'MB', 5],
  ['video elements at a time', videos.elements, '', 4],
)
results.push(['tick one of fifty lines in the cart', await measureTapsInCart(page), 'ms', 100])

for (const [what, value, unit, goal] of results)
  console.info(
    `${what.padEnd(36)}${value.toFixed(unit === 'ms' ? 0 : 1).padStart(7)} ${unit}${goal ? `   (goal: under ${goal})` : ''}`,
  )
await browser.close()
await server.close()
