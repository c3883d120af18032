import type { CDPSession, Page } from 'playwright-core'

const POSTS = 200

interface TraceEvent {
  name: string
  ph: string
  args: { frame_reporter?: { state: string; has_missing_content?: boolean } }
}

/** Runs something and gives back what the browser has traced of it. */
async function traced(tools: CDPSession, run: () => Promise<unknown>): Promise<TraceEvent[]> {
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

/** Scrolls through two hundred loaded posts: how many frames in a hundred the eye misses, and what the page keeps in memory. */
export async function scrollFeed(page: Page, tools: CDPSession) {
  await page.evaluate(() => (location.hash = '#/pages/interactive/index'))
  const posts = page.locator('.page:not(.covered) article')
  const box = page.locator('.page:not(.covered) .scroll-box')
  await posts.first().waitFor()
  while ((await posts.count()) < POSTS) {
    await box.evaluate((it) => it.scrollTo(0, it.scrollHeight))
    await page.waitForTimeout(100)
  }
  await box.evaluate((it) => it.scrollTo(0, 0))
  await page.waitForTimeout(1000)

  const gesture = { x: 195, y: 600, yDistance: -POSTS * 200, speed: 2000, gestureSourceType: 'mouse' } as const
  const events = await traced(tools, () => tools.send('Input.synthesizeScrollGesture', gesture))
  const frames = events.flatMap(
    ({ name, ph, args }) => (name === 'PipelineReporter' && ph === 'b' && args.frame_reporter) || [],
  )
  const wanted = frames.filter(({ state }) => state !== 'STATE_NO_UPDATE_DESIRED')
  // A frame that came in time but with blank areas is no better than none.
  const missed = wanted.filter((it) => it.state === 'STATE_DROPPED' || it.has_missing_content)

  await tools.send('HeapProfiler.collectGarbage')
  const { usedSize } = await tools.send('Runtime.getHeapUsage')
  return { dropped: (100 * missed.length) / wanted.length, heap: usedSize / 1024 / 1024 }
}
