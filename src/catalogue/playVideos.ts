import { openPage, type Query } from '@/kit/pages'
import { removeStorage, setStorage } from '@/kit/storage'
import type { MaterialVideo } from '@/types/catalogue'

/** The swiping player starts with a part of a long list: so many videos before the tapped one, and so many after it. */
const BEFORE = 17
const AFTER = 18

/**
 * Opens the player on a video of a list that was loaded `limit` at a time. `more` tells it which videos follow where the list
 * ends.
 */
export function swiperVideoPlay(videos: MaterialVideo[], index: number, limit: number, more: Query) {
  const start = Math.max(0, index - BEFORE)
  // A long list needs the room of the one before.
  closeVideos()
  setStorage('List', videos)
  setStorage('dataList', videos.slice(start, index + AFTER + 1))
  openPage('library/swiperPlayVideo/swiperPlayVideo', {
    option: index - start,
    page: Math.ceil(videos.length / limit),
    index,
    limit,
    ...more,
  })
}

/** Leaves nothing of a list on the device once it has been watched. */
export function closeVideos() {
  removeStorage('List')
  removeStorage('dataList')
}
