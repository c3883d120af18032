/** Requests that pages of many groups send: dictionaries and behaviour records. */
import type { Id } from '@/types/account'
import type { DictEntry, DictType } from '@/types/catalogue'
import { application_public, behavior_is, behavior_save, dict_list } from '@/types/endpoints'
import { getRequest, postRequest, type OnSuccess } from './wrappers'

export const getDictList = (dictType: DictType, then: OnSuccess<DictEntry[]>) =>
  getRequest(dict_list, { dictType, pidType: 1 }, then)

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

/** Whether the signed-in user has this record. */
export const getBehavior = (behavior: Behavior, then: OnSuccess<boolean>) => getRequest(behavior_is, behavior, then)
/** Makes the record; likes and follows are taken back by the same call. */
export const saveBehavior = (behavior: Behavior, then?: OnSuccess<null>) => postRequest(behavior_save, behavior, then)

/** Reaches the public behaviour service through the server, by the service's own address. */
export const publicRequest = (uri: string, body: Record<string, unknown>, then?: OnSuccess<unknown>) =>
  postRequest(application_public, { uri, code: 'sys.behavior.service', body }, then)
