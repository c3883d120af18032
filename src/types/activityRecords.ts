/** Bargains and teams: activities that users unlock by inviting friends. Each started bargain or team is a record. */
import type { Flag, Id, Money } from './account'
import type { ActivityType } from './cart'

/** State of a team. Members of a failed team are refunded. */
export const TeamState = { forming: 0, succeeded: 1, failed: 3 } as const
export type TeamState = (typeof TeamState)[keyof typeof TeamState]

/** User who has cut the price of a bargain or joined a team. */
export interface Participant {
  userId: Id
  uavatar?: string
  unickName?: string
  /** When the user took part. The server's spelling. */
  careatDate: string
  /** Bargains only: the amount that this user took off the price. */
  bargainingAmount?: Money
}

/** Summary of a record, with the user who started it. */
export interface ActivityRecordHead {
  id: Id
  /** Id of the activity product. */
  acpId: Id
  productId: Id
  userId: Id
  uavatar?: string
  unickName?: string
  /**
   * Bargains only: amount still to be cut to reach the lowest price. Absent, empty or negative means the full amount.
   */
  bargainingAmount?: Money
  state?: TeamState
  endDate?: string
}

export interface ActivityPurchaseRecord {
  id: Id
  groupMainP: ActivityRecordHead
  /** In teams, the user who started the team comes first. */
  groupList?: Participant[]
  endDate?: string
}

/** Whether the response contains the record's owner; without it the record can't be displayed. */
export const hasRecordHead = (record?: Partial<ActivityPurchaseRecord>) => record?.groupMainP !== undefined

export const ViewerRole = { other: 1, starter: 2 } as const
export type ViewerRole = (typeof ViewerRole)[keyof typeof ViewerRole]

/**
 * `asStarter`: has the user started a record in this activity? `asParticipant`: has the user taken part in the record
 * `superiorId`?
 */
export const ParticipationRole = { starter: 1, participant: 2 } as const
export interface Participation {
  /** 1: yes, see `Asking`. */
  state?: Flag
  /** Id of the record, if the user has started one. */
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

/** Starts a bargain or a team. With `superiorId`, cuts the price of that bargain instead. */
export type ActivityRecordRequest = { acpId: Id; type: ActivityType; superiorId?: Id }
export type ActivityRecordQuery = { id?: Id; merchantId?: Id }
