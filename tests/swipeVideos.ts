import type { CDPSession, Page } from 'playwright-core'

const FRONT = '.page:not(.covered)'

/** State of the video player at one moment. */
interface Glance {
  title: string
  elements: number
  playing: string[]
}

const glance = (page: Page) =>
  page.evaluate((front): Glance => {
    const slides = [...document.querySelectorAll(`${front} .slides > section`)]
    const titleOf = (slide?: Element) => slide?.querySelector('.name')?.textContent ?? ''
    const videos = [...document.querySelectorAll('video')]
    return {
      title: titleOf(slides.find((it) => Math.abs(it.getBoundingClientRect().top) < 1)),
      elements: videos.length,
      playing: videos.filter((it) => !it.paused).map((it) => titleOf(slides.find((slide) => slide.contains(it)))),
    }
  }, FRONT)

/** Waits until a video other than `before` is in place and playing. */
async function nextOne(page: Page, before?: string): Promise<Glance> {
  for (let tries = 0; tries < 200; tries++) {
    const now = await glance(page)
    if (now.title && now.title !== before && now.playing.length > 0) return now
    await page.waitForTimeout(50)
  }
  throw new Error(`No video follows on ${before}: ${JSON.stringify(await glance(page))}`)
}

async function swipeUp(page: Page, tools: CDPSession) {
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...ys: number[]) =>
    tools.send('Input.dispatchTouchEvent', { type, touchPoints: ys.map((y) => ({ x: 195, y })) })
  await touch('touchStart', 700)
  for (let y = 660; y >= 220; y -= 40) {
    await touch('touchMove', y)
    await page.waitForTimeout(16)
  }
  await touch('touchEnd')
}

/** Swipes through `count` videos and returns the player's state at each. */
export async function swipeVideos(page: Page, tools: CDPSession, count: number, at?: (seen: number) => Promise<void>) {
  const seen = [await nextOne(page)]
  while (seen.length < count) {
    await swipeUp(page, tools)
    seen.push(await nextOne(page, seen.at(-1)!.title))
    await at?.(seen.length)
  }
  return seen
}
