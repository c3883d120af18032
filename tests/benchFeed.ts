import type { CDPSession, Page } from 'playwright-core'

const POST_COUNT = 200

interface TraceEvent {
  name: string
  ph: string
  args: { frame_reporter?: { state: string; has_missing_content?: boolean } }
}

/** Runs a function and returns the browser's trace events for it. */
async function recordTrace(tools: CDPSession, run: () => Promise<unknown>): Promise<TraceEvent[]> {
  const events: TraceEvent[] = []
  tools.on('Tracing.dataCollected', ({ value }) => void events.push(...(value as unknown as TraceEvent[])))
  await tools.send('Tracing.start', {
    transferMode: 'ReportEvents',
    traceConfig: { includedCategories: ['benchmark', 'cc'] },
  })
  await run()
  const complete = new Promise((resolve) => tools.once('Tracing.tracingComplete', resolve))
  await tools.send('Tracing.end')
  await complete
  return events
}

/** Scrolls the active page by `distance` pixels and returns the percentage of dropped frames. */
async function measureDroppedFrames(tools: CDPSession, distance: number): Promise<number> {
  const gesture = { x: 195, y: 600, yDistance: -distance, speed: 2000, gestureSourceType: 'mouse' } as const
  const events = await recordTrace(tools, () => tools.send('Input.synthesizeScrollGesture', gesture))
  const frames = events.flatMap(
    ({ name, ph, args }) => (name === 'PipelineReporter' && ph === 'b' && args.frame_reporter) || [],
  )
  const expectedFrames = frames.filter(({ state }) => state !== 'STATE_NO_UPDATE_DESIRED')
  // Count frames with blank areas as dropped.
  const droppedFrames = expectedFrames.filter((it) => it.state === 'STATE_DROPPED' || it.has_missing_content)
  return (100 * droppedFrames.length) / expectedFrames.length
}

/** Loads 200 posts and scrolls through them. Returns the percentage of dropped frames and the heap size in MB. */
export async function measureFeed(page: Page, tools: CDPSession) {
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

  const dropped = await measureDroppedFrames(tools, POST_COUNT * 200)
  await tools.send('HeapProfiler.collectGarbage')
  const { usedSize } = await tools.send('Runtime.getHeapUsage')
  return { dropped, heap: usedSize / 1024 / 1024 }
}

const SALE_COUNT = 30
const IDLE_MS = 10_000

/**
 * Displays 30 countdowns in one list. Returns the main thread load while the page is idle and the dropped frames while
 * scrolling, both in percent.
 */
export async function measureCountdowns(page: Page, tools: CDPSession) {
  await page.evaluate(() => (location.hash = '#/activity/seckill/seckill'))
  const sales = page.locator('.page:not(.covered) article')
  const box = page.locator('.page:not(.covered) .scroll-box')
  await sales.first().waitFor()
  while ((await sales.count()) < SALE_COUNT) {
    await box.evaluate((it) => it.scrollTo(0, it.scrollHeight))
    await page.waitForTimeout(200)
  }
  await box.evaluate((it) => it.scrollTo(0, 0))
  await page.waitForTimeout(3000)

  // CPU time of the thread, independent of the load on the machine.
  await tools.send('Performance.enable', { timeDomain: 'threadTicks' })
  const readCpuTime = async () =>
    (await tools.send('Performance.getMetrics')).metrics.find(({ name }) => name === 'TaskDuration')!.value * 1000
  const cpuTimeBefore = await readCpuTime()
  await page.waitForTimeout(IDLE_MS)
  const cpuShare = (100 * ((await readCpuTime()) - cpuTimeBefore)) / IDLE_MS
  return { cpuShare, dropped: await measureDroppedFrames(tools, SALE_COUNT * 140) }
}
