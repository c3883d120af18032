/** Bargains and teams: whoever gets friends to join in pays the price of the activity. */
import type { Flag, Id, Money } from './account'
import type { ActivityType } from './cart'

/** How far a team is. Once it has failed its members get their money back. */
export const TeamState = { forming: 0, succeeded: 1, failed: 3 } as const
export type TeamState = (typeof TeamState)[keyof typeof TeamState]

/** Somebody who has cut a price or joined a team. */
export interface Participant {
  userId: Id
  uavatar?: string
  unickName?: string
  /** When that was. */
  careatDate: string
  /** What the cut has taken off. */
  bargainingAmount?: Money
}

/** The record as it is seen through whoever has started it. */
export interface RecordHead {
  id: Id
  /** The activity's product. */
  acpId: Id
  productId: Id
  userId: Id
  uavatar?: string
  unickName?: string
  /** What a bargain still lacks to its lowest price; anything but a positive amount or 0 means all of it. */
  bargainingAmount?: Money
  state?: TeamState
  endDate?: string
}

export interface ActivityPurchaseRecord {
  id: Id
  groupMainP: RecordHead
  /** In teams the head comes first. */
  groupList?: Participant[]
  endDate?: string
}

/** Without its head nobody can tell whose a record is. */
export const hasHead = (record?: Partial<ActivityPurchaseRecord>) => record?.groupMainP !== undefined

/** Who looks at a record. */
export const Viewer = { other: 1, starter: 2 } as const
export type Viewer = (typeof Viewer)[keyof typeof Viewer]

/** Whether the viewer has started something of that kind, or has taken part in one record. */
export const Asking = { asStarter: 1, asParticipant: 2 } as const
export interface Participation {
  /** 1: yes. */
  state?: Flag
  /** The record. */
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

/** Starts a bargain or a team; with `superiorId` it cuts the price of that bargain. */
export type RecordRequest = { acpId: Id; type: ActivityType; superiorId?: Id }
export type RecordQuery = { id?: Id; merchantId?: Id }
