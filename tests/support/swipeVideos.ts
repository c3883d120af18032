import type { CDPSession, Page } from 'playwright-core'

const ACTIVE_PAGE = '.page:not(.covered)'

/** What the video player shows at one moment. It contains one slide per video. */
interface PlayerState {
  /** Title of the video on the visible slide. */
  title: string
  /** Number of `<video>` elements in the document. */
  videoElementCount: number
  /** Titles of the videos that are playing. */
  playingTitles: string[]
}

const readPlayerState = (page: Page) =>
  page.evaluate((pageSelector): PlayerState => {
    const slides = [...document.querySelectorAll(`${pageSelector} .slides > section`)]
    const isVisible = (slide: Element) => Math.abs(slide.getBoundingClientRect().top) < 1
    const titleOf = (slide?: Element) => slide?.querySelector('.name')?.textContent ?? ''
    const videos = [...document.querySelectorAll('video')]
    return {
      title: titleOf(slides.find(isVisible)),
      videoElementCount: videos.length,
      playingTitles: videos
        .filter(({ paused }) => !paused)
        .map((video) => titleOf(slides.find((slide) => slide.contains(video)))),
    }
  }, ACTIVE_PAGE)

/** Waits until the player has moved on from the video with the title `previousTitle`, and a video is playing. */
async function waitForNextVideo(page: Page, previousTitle?: string): Promise<PlayerState> {
  for (let attempt = 0; attempt < 200; attempt++) {
    const state = await readPlayerState(page)
    if (state.title && state.title !== previousTitle && state.playingTitles.length > 0) return state
    await page.waitForTimeout(50)
  }
  throw new Error(`No video plays after "${previousTitle}": ${JSON.stringify(await readPlayerState(page))}`)
}

async function swipeUp(page: Page, tools: CDPSession) {
  const dispatchTouch = (type: 'touchStart' | 'touchMove', y: number) =>
    tools.send('Input.dispatchTouchEvent', { type, touchPoints: [{ x: 195, y }] })
  await dispatchTouch('touchStart', 700)
  for (let y = 660; y >= 220; y -= 40) {
    await dispatchTouch('touchMove', y)
    await page.waitForTimeout(16)
  }
  await tools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

/**
 * Swipes through `count` videos and returns the player's state at each of them. After each swipe, calls `onSwiped` with
 * the number of videos shown so far.
 */
export async function swipeVideos(
  page: Page,
  tools: CDPSession,
  count: number,
  onSwiped?: (shownCount: number) => Promise<void>,
) {
  const states = [await waitForNextVideo(page)]
  while (states.length < count) {
    await swipeUp(page, tools)
    states.push(await waitForNextVideo(page, states.at(-1)!.title))
    await onSwiped?.(states.length)
  }
  return states
}
