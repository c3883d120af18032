import { dateText } from '../time'

export interface Membership {
  /** Id of a `MemberLevel`. */
  level: number
  /** Local time: "2026-03-09 23:59:59". */
  expireTime: string
}

const endOf = ({ expireTime }: Membership) => new Date(expireTime.replace(' ', 'T'))
const isActive = (membership: Membership) => endOf(membership).getTime() > Date.now()

export class Members {
  private readonly memberships: Map<number, Membership>
  constructor(memberships: [userId: number, Membership][]) {
    this.memberships = new Map(memberships)
  }

  /** The user's latest membership, even if it has expired. */
  of = (userId: number) => this.memberships.get(userId)
  findActive(userId: number): Membership | undefined {
    const membership = this.of(userId)
    return membership && isActive(membership) ? membership : undefined
  }

  /** Adds a paid period. It extends an active membership of the same level; otherwise it starts today. */
  extend(userId: number, levelId: number, days: number) {
    const currentMembership = this.findActive(userId)
    const end = currentMembership?.level === levelId ? endOf(currentMembership) : new Date()
    end.setDate(end.getDate() + days)
    this.memberships.set(userId, { level: levelId, expireTime: `${dateText(end)} 23:59:59` })
  }
}
