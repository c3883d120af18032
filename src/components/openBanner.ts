import { openPage, type Query } from '@/kit/pages'
import type { Banner } from '@/types/catalogue'

/** Where the types of banners lead; the query names the page's parameter that takes the banner's content. */
const targets: Record<number, { page: string; parameter?: string }> = {
  2: { page: 'product/detail/detail', parameter: 'id' },
  5: { page: 'product/coupon/coupon' },
  6: { page: 'pages/live/live' },
  9: { page: 'product/list/list', parameter: 'id' },
  10: { page: 'plugin-private://live-player-plugin/room', parameter: 'room_id' },
  19: { page: 'topic/content/content', parameter: 'id' },
}

/** Opens what a banner shows; one of another type, or without its content, is a picture only. */
export function openBanner({ type, content }: Banner) {
  const target = targets[type]
  if (!target) return
  const query: Query = {}
  if (target.parameter) {
    if (!content) return
    query[target.parameter] = content
  }
  openPage(target.page, query)
}
