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
export interface RecordHead {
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
  groupMainP: RecordHead
  /** In teams, the user who started the team comes first. */
  groupList?: Participant[]
  endDate?: string
}

/** Whether the response contains the record's owner; without it the record can't be displayed. */
export const hasHead = (record?: Partial<ActivityPurchaseRecord>) => record?.groupMainP !== undefined

export const Viewer = { other: 1, starter: 2 } as const
export type Viewer = (typeof Viewer)[keyof typeof Viewer]

/**
 * `asStarter`: has the user started a record in this activity? `asParticipant`: has the user taken part in the record
 * `superiorId`?
 */
export const Asking = { asStarter: 1, asParticipant: 2 } as const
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
  initOrPart: (typeof Asking)[keyof typeof Asking]
  superiorId?: Id
}

/** Starts a bargain or a team. With `superiorId`, cuts the price of that bargain instead. */
export type RecordRequest = { acpId: Id; type: ActivityType; superiorId?: Id }
export type RecordQuery = { id?: Id; merchantId?: Id }
