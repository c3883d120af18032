import { expect, test, vi } from 'vitest'
import { openPage } from '@/kit/pages'
import { getStorage } from '@/kit/storage'
import type { MaterialVideo } from '@/types/catalogue'
import { openVideoPlayer } from './playVideos'

vi.mock('@/kit/pages', async (original) => ({ ...(await original<object>()), openPage: vi.fn() }))

test.each([
  { count: 4, index: 2, first: 0, last: 3, page: 1 },
  { count: 40, index: 5, first: 0, last: 23, page: 10 },
  { count: 40, index: 17, first: 0, last: 35, page: 10 },
  { count: 40, index: 18, first: 1, last: 36, page: 10 },
  { count: 41, index: 30, first: 13, last: 40, page: 11 },
])(
  'for a tap on video $index of $count, stores videos $first to $last as `dataList` for the player',
  ({ count, index, first, last, page }) => {
    const videos = Array.from({ length: count }, (_, id) => ({ id }) as MaterialVideo)
    openVideoPlayer(videos, index, 4, { recordLibraryId: 7 })
    expect(getStorage('List')).toEqual(videos)
    expect(getStorage('dataList')).toEqual(videos.slice(first, last + 1))
    const query = { option: index - first, page, index, limit: 4, recordLibraryId: 7 }
    expect(openPage).toHaveBeenLastCalledWith('library/swiperPlayVideo/swiperPlayVideo', query)
  },
)
