import type { Id } from './account'
import type { ShareChannel } from './payment'

/** Codes of user actions. */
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

/** Visit of a page. If a share link has opened the page, `uid`, `merchantId` and `shopId` are those of the link. */
export type Visit = {
  bindId: Id
  /** 2: article, 3: special topic, otherwise one of `ShareInfoType`. */
  type: number
  page?: string
  shareType?: ShareChannel
  uid?: Id
  merchantId?: Id
  shopId?: Id
}
