import { expect, test, vi } from 'vitest'
import { openPage } from '@/kit/pages'
import { getStorage } from '@/kit/storage'
import type { MaterialVideo } from '@/types/catalogue'
import { swiperVideoPlay } from './playVideos'

vi.mock('@/kit/pages', async (original) => ({ ...(await original<object>()), openPage: vi.fn() }))

const PAGE_SIZE = 4

test.each([
  { count: 4, index: 2, first: 0, last: 3, pageCount: 1 },
  { count: 40, index: 5, first: 0, last: 23, pageCount: 10 },
  { count: 40, index: 17, first: 0, last: 35, pageCount: 10 },
  { count: 40, index: 18, first: 1, last: 36, pageCount: 10 },
  { count: 41, index: 30, first: 13, last: 40, pageCount: 11 },
])(
  'opens the player for video $index of $count, and passes videos $first to $last as `dataList`',
  ({ count, index, first, last, pageCount }) => {
    const videos = Array.from({ length: count }, (_, id) => ({ id }) as MaterialVideo)
    swiperVideoPlay(videos, index, PAGE_SIZE, { recordLibraryId: 7 })
    expect(getStorage('List')).toEqual(videos)
    expect(getStorage('dataList')).toEqual(videos.slice(first, last + 1))
    const query = { option: index - first, page: pageCount, index, limit: PAGE_SIZE, recordLibraryId: 7 }
    expect(openPage).toHaveBeenLastCalledWith('library/swiperPlayVideo/swiperPlayVideo', query)
  },
)
