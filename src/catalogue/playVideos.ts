import { openPage, type Query } from '@/kit/pages'
import { removeStorage, setStorage } from '@/kit/storage'
import type { MaterialVideo } from '@/types/catalogue'

/**
 * `dataList` contains the tapped video and this many before and after it. The player shows them first, and then those
 * that follow in `List`, the whole list.
 */
const VIDEOS_BEFORE_TAPPED = 17
const VIDEOS_AFTER_TAPPED = 18

/**
 * Opens the player at the video `index` of a paginated list. `extraQuery` contains the player's other query parameters,
 * such as the list's filter, with which it loads further videos.
 */
export function swiperVideoPlay(videos: MaterialVideo[], index: number, pageSize: number, extraQuery: Query) {
  const start = Math.max(0, index - VIDEOS_BEFORE_TAPPED)
  // Free the storage of the previous list first, as long lists take up much of the quota.
  removeStoredVideos()
  setStorage('List', videos)
  setStorage('dataList', videos.slice(start, index + VIDEOS_AFTER_TAPPED + 1))
  openPage('library/swiperPlayVideo/swiperPlayVideo', {
    /** Position of the video in `dataList`. */
    option: index - start,
    /** Last page that the list has loaded. */
    page: Math.ceil(videos.length / pageSize),
    index,
    limit: pageSize,
    ...extraQuery,
  })
}

export function removeStoredVideos() {
  removeStorage('List')
  removeStorage('dataList')
}
