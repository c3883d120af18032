import {
  api_moments_newCount,
  fabulous_auditCount,
  fabulous_auditUpdateIsSee,
  fabulous_countComment,
} from '../../src/types/endpoints'
import type { Endpoints } from '../answer'
import { saleNotices } from '../selling/sales'
import { offerNews, seeOffers } from '../shop/offers'
import { type Comment, type Community, SEEN_COMMENT } from './community'

/** Whom a comment addresses: the author of the post, or whoever is answered. */
function addressee({ posts, comments }: Community, { postId, pid, toUserId }: Comment) {
  return pid ? (toUserId ?? comments.find(pid)?.userId) : posts.find(postId)?.userId
}

/** What users haven't seen yet. */
export function noticeRoutes({ get, post }: Endpoints) {
  get(fabulous_countComment, (asked) => {
    const { id } = asked.signedIn()
    const { community, marks } = asked.world
    const received = community.comments.all().filter((it) => it.userId !== id && addressee(community, it) === id)
    return received.filter((it) => !marks.has(SEEN_COMMENT, it.id, id)).length
  })
  get(fabulous_auditCount, (asked) => {
    const user = asked.signedIn()
    const news = { ...saleNotices(asked.world, user), ...offerNews(asked.world.offers, user.id) }
    return asked
      .text('types')
      .split(',')
      .map((type) => ({ type: Number(type), seeCount: news[Number(type)] ?? 0 }))
  })
  post(fabulous_auditUpdateIsSee, (asked) => {
    seeOffers(asked.world.offers, asked.signedIn().id, asked.json<number[]>('types')?.map(Number) ?? [])
    return null
  })
  get(api_moments_newCount, () => ({ isNews: 0, isProduct: 0 }))
}
