import type { Id } from './account'
import type { ShareChannel } from './payment'

/** What a behaviour record says; `bindId` names what it is about. */
export const BehaviorCode = {
  followUser: { behavior: 1, type: 11 },
  followShop: { behavior: 1, type: 60 },
  collectVideo: { behavior: 2, type: 7 },
  likeRating: { behavior: 3, type: 47 },
  readArticle: { behavior: 4, type: 21 },
  acceptAgreement: { behavior: 5, type: 12 },
} as const

export type Behavior = (typeof BehaviorCode)[keyof typeof BehaviorCode] & { bindId: Id }

/** A page that somebody has opened, and whose share has led them there. */
export type Visit = {
  bindId: Id
  /** 2 is an article, 3 a special topic; of goods see ShareInfoType. */
  type: number
  page?: string
  shareType?: ShareChannel
  uid?: Id
  merchantId?: Id
  shopId?: Id
}
