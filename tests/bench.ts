/**
 * Performance benchmark of the built app in Chromium, with CPU and network throttled to a low-end phone on a slow
 * connection. Run it with `npm run bench`.
 */
import { chromium, type CDPSession, type Page } from 'playwright-core'
import { preview } from 'vite'
import { findChromium } from '../tools/chromium'
import { measureFeed, measureCountdowns } from './benchScrolling'
import { swipeVideos } from './support/swipeVideos'

const CPU_SLOWDOWN = 4
const LATENCY_MS = 150
const BYTES_PER_SECOND = 1_600_000 / 8

/** Opens the app in a new browser that is as slow as a low-end phone. */
async function openPhone(siteUrl: string) {
  const browser = await chromium.launch({ executablePath: findChromium() })
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 2,
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
  })
  const page = await context.newPage()
  const devTools = await context.newCDPSession(page)
  await devTools.send('Network.enable')
  await devTools.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: LATENCY_MS,
    downloadThroughput: BYTES_PER_SECOND,
    uploadThroughput: BYTES_PER_SECOND,
  })
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: CPU_SLOWDOWN })
  // tsx wraps named functions in the helper `__name`, which doesn't exist in the page.
  await page.addInitScript('window.__name = (it) => it')
  await page.addInitScript(() => {
    performance.setResourceTimingBufferSize(10_000)
    // The time of the largest contentful paint is available to observers only. `measureFirstVisit` reads it from `window`.
    new PerformanceObserver((list) => {
      Object.assign(window, { largestPaintMs: list.getEntries().at(-1)!.startTime })
    }).observe({ type: 'largest-contentful-paint', buffered: true })
  })
  await page.goto(siteUrl)
  return { browser, page, devTools }
}

interface PaintMeasurement {
  action: 'tap' | 'scrollToEnd'
  /** Selector of the element that is tapped or scrolled. */
  target: string
  /** Selector of an element that appears as a result. */
  result: string
  /** Measures from the end of the last request whose URL contains this text, which excludes the network time. */
  requestUrl?: string
}

/** Returns the time from an action until the browser has painted its result, in milliseconds. */
const measurePaint = (page: Page, measurement: PaintMeasurement) =>
  page.evaluate(async ({ action, target, result, requestUrl }) => {
    const nextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve))
    const element = document.querySelector<HTMLElement>(target)!
    let startTime = performance.now()
    if (action === 'tap') element.click()
    else element.scrollTop = element.scrollHeight
    while (!document.querySelector(result)) await nextFrame()
    // Timers that start in a frame run after the browser has painted it.
    await nextFrame()
    await new Promise((resolve) => setTimeout(resolve))
    const endTime = performance.now()
    if (requestUrl) {
      const requests = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
      startTime = requests.filter(({ name }) => name.includes(requestUrl)).at(-1)!.responseEnd
    }
    return endTime - startTime
  }, measurement)

const median = (values: number[]) => [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)]!

/** Returns when the home tab was painted, and the size of the scripts and styles that were loaded until then. */
async function measureFirstVisit(page: Page) {
  await page.locator('.picks .tile .pic img').first().waitFor()
  await page.waitForTimeout(1500)
  return page.evaluate(() => {
    const { largestPaintMs } = window as unknown as { largestPaintMs: number }
    const codeFiles = (performance.getEntriesByType('resource') as PerformanceResourceTiming[]).filter(
      ({ name, startTime }) => /\.(js|css)$/.test(name) && startTime < largestPaintMs,
    )
    const codeKilobytes = codeFiles.reduce((sum, { encodedBodySize }) => sum + encodedBodySize, 0) / 1024
    const firstPaintMs = performance.getEntriesByName('first-contentful-paint')[0]!.startTime
    return { codeKilobytes, firstPaintMs, largestPaintMs }
  })
}

const ACTIVE_PAGE = '.page:not(.covered)'

/** Scrolls to the end of the record list several times. Returns how long the app needs to display the next ten rows. */
async function measureAppendedRows(page: Page) {
  const times: number[] = []
  for (let firstNewRow = 11; firstNewRow <= 51; firstNewRow += 10) {
    times.push(
      await measurePaint(page, {
        action: 'scrollToEnd',
        target: `${ACTIVE_PAGE} .scroll-box`,
        result: `${ACTIVE_PAGE} li:nth-child(${firstNewRow})`,
        requestUrl: '/recordLibrary/page',
      }),
    )
    await page.waitForTimeout(500)
  }
  return median(times)
}

/** Opens several records from the list and goes back each time. Returns the median times in milliseconds. */
async function measureOpenAndBack(page: Page) {
  const previewTimes: number[] = []
  const loadTimes: number[] = []
  const backTimes: number[] = []
  for (let index = 0; index < 5; index++) {
    const startTime = Date.now()
    // The opened page shows the name and the cover from the tapped row before its data has loaded.
    previewTimes.push(
      await measurePaint(page, {
        action: 'tap',
        target: `${ACTIVE_PAGE} li:nth-child(${index + 1}) a`,
        result: `${ACTIVE_PAGE} .has-preview ~ .sec .title`,
      }),
    )
    await page.locator(`${ACTIVE_PAGE} .facts li`).first().waitFor()
    loadTimes.push(Date.now() - startTime)
    await page.waitForTimeout(1500)
    backTimes.push(
      await measurePaint(page, {
        action: 'tap',
        target: `${ACTIVE_PAGE} .nav button`,
        result: `${ACTIVE_PAGE} .filters`,
      }),
    )
    await page.waitForTimeout(300)
  }
  return { previewMs: median(previewTimes), loadMs: median(loadTimes), backMs: median(backTimes) }
}

/** Returns the heap size in MB, after removing unused objects. */
async function readHeapSize(devTools: CDPSession) {
  await devTools.send('HeapProfiler.collectGarbage')
  const { usedSize } = await devTools.send('Runtime.getHeapUsage')
  return usedSize / 1024 / 1024
}

/**
 * Returns the heap size in MB with ten pages open above the tab. Opens them by going from a record to one of its
 * versions, from there to its record, and so on.
 */
async function measureHeapWithTenPages(page: Page, devTools: CDPSession) {
  await page.locator(`${ACTIVE_PAGE} li a`).first().click()
  while ((await page.locator('.page').count()) < 11) {
    const versionLink = page.locator(`${ACTIVE_PAGE} a[href^="#/library/version/index"]`)
    const recordButton = page.locator(ACTIVE_PAGE).getByRole('button', { name: '唱片', exact: true })
    await versionLink.or(recordButton).first().click()
    await page.waitForTimeout(1500)
  }
  return readHeapSize(devTools)
}

/**
 * Swipes through 60 videos. Returns the heap growth over the last 50, in MB, and the maximum number of `<video>`
 * elements at a time.
 */
async function measureVideos(page: Page, devTools: CDPSession) {
  await page.evaluate(() => (location.hash = '#/library/videos/index?id=1'))
  await page.locator(`${ACTIVE_PAGE} .tile-grid button`).first().click()
  let heapSizeAtTenth = 0
  const states = await swipeVideos(page, devTools, 60, async (shownCount) => {
    if (shownCount === 10) heapSizeAtTenth = await readHeapSize(devTools)
  })
  const heapGrowth = (await readHeapSize(devTools)) - heapSizeAtTenth
  return { heapGrowth, maxVideoElementCount: Math.max(...states.map((it) => it.videoElementCount)) }
}

/** Signs in and adds 50 lines to the cart: 6 products, each from several stores, which are separate lines. */
const fillCart = (page: Page) =>
  page.evaluate(async () => {
    const token = 'user-13800000050'
    localStorage.setItem('prd_AUTH_TOKEN', JSON.stringify(token))
    localStorage.setItem('prd_userInfo', JSON.stringify({ id: 1, token }))
    for (let index = 0; index < 50; index++) {
      const body = new URLSearchParams({
        productId: String(1 + (index % 6)),
        merchantId: String(1 + Math.floor(index / 6)),
        quantity: '1',
      })
      const response = await fetch('/api/purchase/cart', { method: 'POST', headers: { authorityToken: token }, body })
      const { code } = (await response.json()) as { code: number }
      if (code !== 0) throw new Error(`Cart line ${index} was rejected`)
    }
  })

/** Returns how long a cart with 50 lines needs to show that a line has been selected or deselected, in milliseconds. */
async function measureSelectionInCart(page: Page) {
  await fillCart(page)
  await page.evaluate(() => (location.hash = '#/pages/cart/cart'))
  await page.locator(`${ACTIVE_PAGE} li .tick`).nth(49).waitFor({ state: 'attached' })
  await page.waitForTimeout(2000)
  const checkbox = `${ACTIVE_PAGE} .sec:first-child li:first-child .tick`
  const times: number[] = []
  for (let index = 0; index < 9; index++) {
    // Every second tap deselects the line again.
    const result = index % 2 === 0 ? `${checkbox}.on` : `${checkbox}:not(.on)`
    times.push(await measurePaint(page, { action: 'tap', target: checkbox, result }))
    await page.waitForTimeout(300)
  }
  return median(times)
}

const server = await preview({ preview: { port: 0 }, logLevel: 'silent' })
const siteUrl = server.resolvedUrls!.local[0]!
const { browser, page, devTools } = await openPhone(siteUrl)
const results: [label: string, value: number, unit: string, upperLimit?: number][] = []

const firstVisit = await measureFirstVisit(page)
results.push(
  ['home tab: gzipped JS and CSS', firstVisit.codeKilobytes, 'KB', 110],
  ['home tab: first paint', firstVisit.firstPaintMs, 'ms'],
  ['home tab: largest paint', firstVisit.largestPaintMs, 'ms', 2500],
)

await page.evaluate(() => (location.hash = '#/library/list/index'))
await page.locator(`${ACTIVE_PAGE} li a`).first().waitFor()
await page.waitForTimeout(2000)
const { previewMs, loadMs, backMs } = await measureOpenAndBack(page)
results.push(
  ['open a record: name and cover', previewMs, 'ms', 100],
  ['open a record: all data', loadMs, 'ms'],
  ['go back to the record list', backMs, 'ms', 80],
)
results.push(['show ten more rows of the list', await measureAppendedRows(page), 'ms'])
results.push(['heap with ten pages open', await measureHeapWithTenPages(page, devTools), 'MB', 25])
results.push(['scroll 200 posts: dropped frames', await measureFeed(page, devTools), '%', 5])
results.push(['heap with 200 posts', await readHeapSize(devTools), 'MB', 40])
// Use a new browser: the first one is still cleaning up the pages and images opened above, which distorts the result.
const newPhone = await openPhone(siteUrl)
const countdowns = await measureCountdowns(newPhone.page, newPhone.devTools)
await newPhone.browser.close()
results.push(
  ['30 countdowns: main thread load', countdowns.cpuPercent, '%', 5],
  ['scroll 30 countdowns: dropped frames', countdowns.droppedFramesPercent, '%', 5],
)
const videos = await measureVideos(page, devTools)
results.push(
  ['heap growth from video 10 to 60', videos.heapGrowth, 'MB', 5],
  ['video elements at a time', videos.maxVideoElementCount, '', 4],
)
results.push(['select one of 50 lines in the cart', await measureSelectionInCart(page), 'ms', 100])

for (const [label, value, unit, upperLimit] of results) {
  const valueText = value.toFixed(unit === 'ms' ? 0 : 1).padStart(7)
  const goalText = upperLimit ? `   (goal: under ${upperLimit})` : ''
  console.info(`${label.padEnd(38)}${valueText} ${unit}${goalText}`)
}
await browser.close()
await server.close()
