import type { CDPSession, Page } from 'playwright-core'

interface TraceEvent {
  name: string
  /** Phase of the event; "b" is its beginning. */
  ph: string
  args: { frame_reporter?: { state: string; has_missing_content?: boolean } }
}

/** Returns the browser's trace events for the time in which the function runs. */
async function recordTrace(devTools: CDPSession, run: () => Promise<unknown>): Promise<TraceEvent[]> {
  const events: TraceEvent[] = []
  devTools.on('Tracing.dataCollected', ({ value }) => void events.push(...(value as unknown as TraceEvent[])))
  await devTools.send('Tracing.start', {
    transferMode: 'ReportEvents',
    traceConfig: { includedCategories: ['benchmark', 'cc'] },
  })
  await run()
  const complete = new Promise((resolve) => devTools.once('Tracing.tracingComplete', resolve))
  await devTools.send('Tracing.end')
  await complete
  return events
}

/** Scrolls the active page by `distance` pixels and returns the percentage of dropped frames. */
async function measureDroppedFrames(devTools: CDPSession, distance: number): Promise<number> {
  const gesture = { x: 195, y: 600, yDistance: -distance, speed: 2000, gestureSourceType: 'mouse' } as const
  const events = await recordTrace(devTools, () => devTools.send('Input.synthesizeScrollGesture', gesture))
  const frameEvents = events.filter(({ name, ph }) => name === 'PipelineReporter' && ph === 'b')
  const frames = frameEvents.flatMap(({ args }) => args.frame_reporter ?? [])
  const expectedFrames = frames.filter(({ state }) => state !== 'STATE_NO_UPDATE_DESIRED')
  // Count frames with blank areas as dropped.
  const droppedFrames = expectedFrames.filter((it) => it.state === 'STATE_DROPPED' || it.has_missing_content)
  return (100 * droppedFrames.length) / expectedFrames.length
}

const POST_COUNT = 200
const SCROLLED_PX_PER_POST = 200

/** Loads 200 posts and scrolls through the feed. Returns the percentage of dropped frames. */
export async function measureFeed(page: Page, devTools: CDPSession) {
  await page.evaluate(() => (location.hash = '#/pages/interactive/index'))
  const posts = page.locator('.page:not(.covered) article')
  const scrollContainer = page.locator('.page:not(.covered) .scroll-box')
  await posts.first().waitFor()
  while ((await posts.count()) < POST_COUNT) {
    await scrollContainer.evaluate((it) => it.scrollTo(0, it.scrollHeight))
    await page.waitForTimeout(100)
  }
  await scrollContainer.evaluate((it) => it.scrollTo(0, 0))
  await page.waitForTimeout(1000)
  return measureDroppedFrames(devTools, POST_COUNT * SCROLLED_PX_PER_POST)
}

const SALE_COUNT = 30
const SCROLLED_PX_PER_SALE = 140
const IDLE_MS = 10_000

/**
 * Displays 30 flash sales with a countdown each. Returns the load of the main thread while the user does nothing, and
 * the dropped frames while scrolling, both in percent.
 */
export async function measureCountdowns(page: Page, devTools: CDPSession) {
  await page.evaluate(() => (location.hash = '#/activity/seckill/seckill'))
  const sales = page.locator('.page:not(.covered) article')
  const scrollContainer = page.locator('.page:not(.covered) .scroll-box')
  await sales.first().waitFor()
  while ((await sales.count()) < SALE_COUNT) {
    await scrollContainer.evaluate((it) => it.scrollTo(0, it.scrollHeight))
    await page.waitForTimeout(200)
  }
  await scrollContainer.evaluate((it) => it.scrollTo(0, 0))
  await page.waitForTimeout(3000)

  // Count only the CPU time of the thread, which doesn't depend on the load of the machine.
  await devTools.send('Performance.enable', { timeDomain: 'threadTicks' })
  const readCpuMs = async () => {
    const { metrics } = await devTools.send('Performance.getMetrics')
    return metrics.find(({ name }) => name === 'TaskDuration')!.value * 1000
  }
  const cpuMsBefore = await readCpuMs()
  await page.waitForTimeout(IDLE_MS)
  const cpuPercent = (100 * ((await readCpuMs()) - cpuMsBefore)) / IDLE_MS
  const droppedFramesPercent = await measureDroppedFrames(devTools, SALE_COUNT * SCROLLED_PX_PER_SALE)
  return { cpuPercent, droppedFramesPercent }
}
