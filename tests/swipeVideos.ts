import type { CDPSession, Page } from 'playwright-core'

const ACTIVE_PAGE = '.page:not(.covered)'

/** State of the video player at one moment. */
interface PlayerState {
  title: string
  videoElementCount: number
  playingTitles: string[]
}

const readPlayerState = (page: Page) =>
  page.evaluate((front): PlayerState => {
    const slides = [...document.querySelectorAll(`${front} .slides > section`)]
    const titleOf = (slide?: Element) => slide?.querySelector('.name')?.textContent ?? ''
    const videos = [...document.querySelectorAll('video')]
    return {
      title: titleOf(slides.find((it) => Math.abs(it.getBoundingClientRect().top) < 1)),
      videoElementCount: videos.length,
      playingTitles: videos.filter((it) => !it.paused).map((it) => titleOf(slides.find((slide) => slide.contains(it)))),
    }
  }, ACTIVE_PAGE)

/** Waits until a video with a title other than `previousTitle` is in place and a video is playing. */
async function waitForNextVideo(page: Page, previousTitle?: string): Promise<PlayerState> {
  for (let attempt = 0; attempt < 200; attempt++) {
    const now = await readPlayerState(page)
    if (now.title && now.title !== previousTitle && now.playingTitles.length > 0) return now
    await page.waitForTimeout(50)
  }
  throw new Error(`No video follows on ${previousTitle}: ${JSON.stringify(await readPlayerState(page))}`)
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
export async function swipeVideos(
  page: Page,
  tools: CDPSession,
  count: number,
  onSwiped?: (seen: number) => Promise<void>,
) {
  const states = [await waitForNextVideo(page)]
  while (states.length < count) {
    await swipeUp(page, tools)
    states.push(await waitForNextVideo(page, states.at(-1)!.title))
    await onSwiped?.(states.length)
  }
  return states
}
