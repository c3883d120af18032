/**
 * In some activities, users start a bargain or a team, and invite friends to cut the price or to join. Each bargain or
 * team that a user has started is an activity record.
 */
import type { Flag, Id, Money } from './account'
import type { ActivityType } from './cart'

/** A team fails if too few users join it in time. Its members are then refunded. */
export const TeamState = { forming: 0, succeeded: 1, failed: 3 } as const
export type TeamState = (typeof TeamState)[keyof typeof TeamState]

/** User who has cut the price of a bargain or joined a team. */
export interface Participant {
  userId: Id
  uavatar?: string
  unickName?: string
  /** When the user took part. The spelling is the server's. */
  careatDate: string
  /** Bargains only: the amount that this user took off the price. */
  bargainingAmount?: Money
}

/** Summary of an activity record, with the user who started it. */
export interface ActivityRecordHead {
  id: Id
  /** Id of the activity product. */
  acpId: Id
  productId: Id
  userId: Id
  uavatar?: string
  unickName?: string
  /**
   * Bargains only: amount by which the price can still be cut. If it is absent, empty or negative, nothing has been cut
   * yet.
   */
  bargainingAmount?: Money
  state?: TeamState
  endDate?: string
}

/** Bargain or team that a user has started. */
export interface ActivityPurchaseRecord {
  id: Id
  groupMainP: ActivityRecordHead
  /** In teams, the user who started the team comes first. */
  groupList?: Participant[]
  /** Some servers send it only in `groupMainP`. */
  endDate?: string
}

/** Activity records without the summary `groupMainP` can't be displayed. */
export const hasRecordHead = (record?: Partial<ActivityPurchaseRecord>) => record?.groupMainP !== undefined

/** Role of the signed-in user in a bargain or team: whether it is their own. Value of `whether` in responses. */
export const ViewerRole = { other: 1, starter: 2 } as const
export type ViewerRole = (typeof ViewerRole)[keyof typeof ViewerRole]

/**
 * Value of `initOrPart` in a `ParticipationQuery`. `starter`: has the user started a bargain or team in this activity?
 * `participant`: has the user taken part in the one with the id `superiorId`?
 */
export const ParticipationRole = { starter: 1, participant: 2 } as const
export interface Participation {
  /** 1: the user has the requested `ParticipationRole`. */
  state?: Flag
  /** For `starter` only: id of the user's current activity record. */
  id?: Id
}
export type ParticipationQuery = {
  acpId: Id
  actId: Id
  productId: Id
  type: ActivityType
  initOrPart: (typeof ParticipationRole)[keyof typeof ParticipationRole]
  superiorId?: Id
}

/**
 * Starts a bargain or a team. With `superiorId`, the id of a bargain record, cuts the price of that bargain instead.
 */
export type ActivityRecordRequest = { acpId: Id; type: ActivityType; superiorId?: Id }
export type ActivityRecordQuery = { id?: Id; merchantId?: Id }
