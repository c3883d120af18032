import { openPage, type Query } from '@/kit/pages'
import type { Banner } from '@/types/catalogue'

/** Page that opens for each banner type. `parameter` is the query parameter that receives the banner's `content`. */
const targetPages: Record<number, { to: string; parameter?: string }> = {
  2: { to: 'product/detail/detail', parameter: 'id' },
  5: { to: 'product/coupon/coupon' },
  6: { to: 'pages/live/live' },
  9: { to: 'product/list/list', parameter: 'id' },
  10: { to: 'plugin-private://live-player-plugin/room', parameter: 'room_id' },
  19: { to: 'topic/content/content', parameter: 'id' },
}

export function openBanner({ type, content }: Banner) {
  const target = targetPages[type]
  if (!target) return
  const query: Query = {}
  if (target.parameter) {
    if (!content) return
    query[target.parameter] = content
  }
  openPage(target.to, query)
}
