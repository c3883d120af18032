import type { Id } from './account'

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
