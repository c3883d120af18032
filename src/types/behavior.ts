import type { Id } from './account'
import type { ShareChannel } from './payment'

/** Codes of user actions. `behavior` is the action, `type` what the action is about. */
export const BehaviorCode = {
  followUser: { behavior: 1, type: 11 },
  followShop: { behavior: 1, type: 60 },
  collectVideo: { behavior: 2, type: 7 },
  likeRating: { behavior: 3, type: 47 },
  readArticle: { behavior: 4, type: 21 },
  acceptAgreement: { behavior: 5, type: 12 },
} as const

export type Behavior = (typeof BehaviorCode)[keyof typeof BehaviorCode] & {
  /** Id of the target, such as the followed user. */
  bindId: Id
}

/** Visit of a page. The fields from `shareType` on are sent only if a shared link has opened the page. */
export type Visit = {
  /** Id of the product, article or special topic. */
  bindId: Id
  /** 2: article, 3: special topic, otherwise one of `ShareInfoType`. */
  type: number
  /** Route with query. Left out for articles and special topics. */
  page?: string
  shareType?: ShareChannel
  /** Id of the user who shared the link. */
  uid?: Id
  /** Store in the link. */
  merchantId?: Id
  /** Small shop in the link. */
  shopId?: Id
}
