import { openPage, type Query } from '@/kit/pages'
import type { Banner } from '@/types/catalogue'

/** Where the types of banners lead; the query names the page's parameter that takes the banner's content. */
const targets: Record<number, { to: string; parameter?: string }> = {
  2: { to: 'product/detail/detail', parameter: 'id' },
  5: { to: 'product/coupon/coupon' },
  6: { to: 'pages/live/live' },
  9: { to: 'product/list/list', parameter: 'id' },
  10: { to: 'plugin-private://live-player-plugin/room', parameter: 'room_id' },
  19: { to: 'topic/content/content', parameter: 'id' },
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
  openPage(target.to, query)
}
